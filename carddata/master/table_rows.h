#pragma once
#include "data/ports.h"
#include "data/storage.h"
#include "foundation/collections/ordered_map.h"
#include "foundation/record.h"

// The rows of a master table as a control gives them out: each wrapped in its Data, in the order of the table.
template <class K, class Row, class Data>
class TableRows {
 public:
  using Map = OrderedMap<K, Shared<Data>>;

  // A table that isn't open counts as empty. A faulty row ends the opening with an error that names it; the rows before
  // it stay.
  void Open(const std::function<Shared<Data>(const Shared<Row>&)>& wrap = &std::make_shared<Data, const Shared<Row>&>) {
    map_ = {};
    isOpened_ = true;
    for (auto [code, row] : Storage<K, Row>::KeyValues()) {
      try {
        map_.Add(code, wrap(row));
      } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format("{} {}: {}", kinds::nameOf<Row>(), code, error.what()));
      }
    }
  }
  void Close() {
    map_ = {};
    isOpened_ = false;
  }
  bool IsOpened() const { return isOpened_; }
  Shared<Data> Find(K code) const {
    auto found = map_.Find(code);
    return found ? *found : nullptr;
  }
  const Map& All() const { return map_; }

 private:
  bool isOpened_ = false;
  Map map_;
};

// What is made when somebody asks for it first, and kept.
template <class T, class Make>
const Shared<T>& Kept(Shared<T>& place, const Make& make) {
  if (!place) place = make();
  return place;
}
