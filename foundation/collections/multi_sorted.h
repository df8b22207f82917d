#pragma once
#include <ranges>

#include "engine/std.h"

namespace Ext::Collection {

// Keys in sorted order, each with its values in the order in which they were added.
template <class Key, class Value, class Compare = std::less<Key>>
class MultiSortedDictionary {
  using Map = std::map<Key, std::vector<Value>, Compare>;

 public:
  MultiSortedDictionary() = default;
  explicit MultiSortedDictionary(Compare comparer) : dict_(std::move(comparer)) {}

  void Add(const Key& key, Value value) { dict_[key].push_back(std::move(value)); }
  bool Remove(const Key& key) { return dict_.erase(key) > 0; }  // with all its values
  void Clear() { dict_.clear(); }
  int32_t Count() const { return int32_t(dict_.size()); }  // of keys

  bool ContainsKey(const Key& key) const { return dict_.contains(key); }
  bool ContainsValue(const Value& value) const {
    for (auto& [key, values] : dict_)
      if (std::ranges::find(values, value) != values.end()) return true;
    return false;
  }
  std::vector<Value>& operator[](const Key& key) { return dict_[key]; }  // adds an absent key, without values

  auto Keys() const { return std::views::keys(dict_); }
  std::vector<Value> Values() const {
    std::vector<Value> values;
    for (auto [key, value] : *this) values.push_back(value);
    return values;
  }
  const Map& Elements() const { return dict_; }  // (key, list) pairs

  // (key, value) pairs. Values added to a key while its own are visited are left out.
  class Iterator {
   public:
    Iterator(typename Map::const_iterator at, typename Map::const_iterator end) : at_(at), end_(end) { Enter(); }
    std::pair<const Key&, const Value&> operator*() const { return {at_->first, at_->second.at(index_)}; }
    Iterator& operator++() {
      if (++index_ == length_) ++at_, Enter();
      return *this;
    }
    bool operator==(const Iterator& o) const { return at_ == o.at_ && index_ == o.index_; }

   private:
    typename Map::const_iterator at_, end_;
    size_t index_ = 0, length_ = 0;
    void Enter() {
      while (at_ != end_ && at_->second.empty()) ++at_;
      index_ = 0;
      length_ = at_ == end_ ? 0 : at_->second.size();
    }
  };
  Iterator begin() const { return {dict_.begin(), dict_.end()}; }
  Iterator end() const { return {dict_.end(), dict_.end()}; }

 private:
  Map dict_;
};

struct ExtentionDictionary {
  // Whether HTTP response headers announce a gzip file; "CONTENT-TYPE" is looked up as the map compares its keys.
  template <class Headers>
  static bool HasGZIPHeader(const Headers& headers) {
    auto type = headers.find("CONTENT-TYPE");
    return type != headers.end() && type->second == "application/x-gzip";
  }
};

}  // namespace Ext::Collection

using Ext::Collection::ExtentionDictionary;
using Ext::Collection::MultiSortedDictionary;

// Two to four values that belong together.
template <class... T>
struct Tuple;
template <class T1, class T2>
struct Tuple<T1, T2> {
  T1 _1;
  T2 _2;
};
template <class T1, class T2, class T3>
struct Tuple<T1, T2, T3> {
  T1 _1;
  T2 _2;
  T3 _3;
};
template <class T1, class T2, class T3, class T4>
struct Tuple<T1, T2, T3, T4> {
  T1 _1;
  T2 _2;
  T3 _3;
  T4 _4;
};
template <class... T>
Tuple(T...) -> Tuple<T...>;
