#pragma once
#include "engine/engine.h"

// Where the cells of a list lie: one after the other, counted from the list's start. A row that repeats goes on in both
// directions: before its first entry stands the last one once more.
class CellRow {
 public:
  void Begin(double before, double after, double spacing, bool repeats);  // without any cells
  void Add(double size);

  int Count() const { return int(cells_.size()); }  // of entries
  double Spacing() const { return spacing_; }
  bool Repeats() const;
  double Length() const;  // of all entries once
  bool Has(int cell) const { return (cell >= 0 && cell < Count()) || Repeats(); }
  int Entry(int cell) const;  // that the cell shows
  double Start(int cell) const;
  double Size(int cell) const { return cells_[size_t(Entry(cell))].size; }
  int FirstBehind(double place) const;  // the first cell that ends behind it; Count() when there is none

 private:
  struct Cell {
    double start, size;
  };
  std::vector<Cell> cells_;
  double after_ = 0, spacing_ = 0;
  double next_ = 0;  // where another cell would begin
  bool repeats_ = false;
};
