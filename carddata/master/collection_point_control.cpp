/*
 * Loads the point rows and, while doing so, gathers those for themes into a map from grade to
 * points and a running total. Both are ready once Open returns and are emptied by Close.
 */
#include "carddata/master/collection_point_control.h"

#include "carddata/master/table_rows.h"

namespace {

TableRows<int16_t, CollectionPointData, CollectionPointDataControl::Data> rows;
std::map<CardGrade, int32_t> gradePoints;
int32_t totalPoint = 0;

ContentControl control{"CollectionPointDataControl", &CollectionPointDataControl::Open,
                       &CollectionPointDataControl::Close};

}  // namespace

void CollectionPointDataControl::Open() {
  constexpr int16_t ofThemes = 1;
  // The total is added up row by row, so without this reset a second opening would turn 60 into
  // 120.
  Close();
  rows.Open([](auto& row) {
    auto points = std::make_shared<Data>(row);
    // Rows of other types stay out of the sums but still go into the table.
    if (points->CollectionPointType() != ofThemes) return points;
    gradePoints[points->CardGrade()] = points->PointValue();
    totalPoint += points->PointValue();
    return points;
  });
}
void CollectionPointDataControl::Close() {
  rows.Close();
  gradePoints.clear();
  totalPoint = 0;
}

Shared<CollectionPointDataControl::Data> CollectionPointDataControl::Find(int16_t code) { return rows.Find(code); }
const std::map<CardGrade, int32_t>& CollectionPointDataControl::BasicGradePoint() { return gradePoints; }
int32_t CollectionPointDataControl::ThemeTotalPoint() { return totalPoint; }
