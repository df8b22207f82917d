#pragma once
#include <list>

#include "engine/std.h"

// A map that keeps the order in which its elements came. References stay good until their element is removed.
template <class K, class V>
class OrderedMap {
  using List = std::list<std::pair<const K, V>>;

 public:
  OrderedMap() = default;
  OrderedMap(OrderedMap&&) = default;
  OrderedMap& operator=(OrderedMap&&) = default;

  bool Add(const K& key, V value) {  // false: the key is there already, and keeps its value
    if (places_.contains(key)) return false;
    places_.emplace(key, list_.emplace(list_.end(), key, std::move(value)));
    return true;
  }
  V* Find(const K& key) {  // null: there is none
    auto found = places_.find(key);
    return found == places_.end() ? nullptr : &found->second->second;
  }
  const V* Find(const K& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
  bool Remove(const K& key) {
    auto found = places_.find(key);
    if (found == places_.end()) return false;
    list_.erase(found->second);
    places_.erase(found);
    return true;
  }

  size_t size() const { return list_.size(); }
  bool empty() const { return list_.empty(); }
  auto begin() const { return list_.begin(); }
  auto end() const { return list_.end(); }
  auto begin() { return list_.begin(); }
  auto end() { return list_.end(); }

 private:
  List list_;
  std::unordered_map<K, typename List::iterator> places_;
};
