#include "carddata/master/artist_type_control.h"

#include "carddata/master/table_rows.h"

namespace {

TableRows<int16_t, ArtistTypeData, ArtistTypeControl::Data> types;
ContentControl control{"ArtistTypeControl", &ArtistTypeControl::Open, &ArtistTypeControl::Close};

// What isn't known allows everything.
template <class Kind>
void Limit(Kind& value) {
  if (int32_t(value) < 0 || int32_t(value) > 2) value = Kind{};
}

}  // namespace

ArtistTypeControl::Data::Data(Shared<ArtistTypeData> row) : model(std::move(row)) {
  Limit(model->viewType);
  Limit(model->cardBookScoreType);
  Limit(model->cardAppearType);
}

void ArtistTypeControl::Open() { types.Open(); }
void ArtistTypeControl::Close() { types.Close(); }
Shared<ArtistTypeControl::Data> ArtistTypeControl::Find(int16_t code) { return types.Find(code); }
