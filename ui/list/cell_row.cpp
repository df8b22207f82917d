#include "ui/list/cell_row.h"

void CellRow::Begin(double before, double after, double spacing, bool repeats) {
  cells_.clear();
  after_ = after;
  spacing_ = spacing;
  next_ = before;
  repeats_ = repeats;
}

void CellRow::Add(double size) {
  cells_.push_back({next_, size});
  next_ += size + spacing_;
}

// Entries without any length would stand in the view without end.
bool CellRow::Repeats() const { return repeats_ && next_ >= 1; }

double CellRow::Length() const {
  if (Repeats()) return next_;
  return cells_.empty() ? next_ + after_ : cells_.back().start + cells_.back().size + after_;
}

int CellRow::Entry(int cell) const {
  int entry = cell % Count();
  return entry < 0 ? entry + Count() : entry;
}

double CellRow::Start(int cell) const {
  int entry = Entry(cell);
  return cells_[size_t(entry)].start + (cell - entry) / Count() * next_;
}

int CellRow::FirstBehind(double place) const {
  int round = Repeats() ? int(std::floor(place / next_)) : 0;
  auto found = std::upper_bound(cells_.begin(), cells_.end(), place - round * next_,
                                [](double p, const Cell& cell) { return p < cell.start + cell.size; });
  return int(found - cells_.begin()) + round * Count();
}
