#pragma once
#include "engine/delegate.h"
#include "net/guarded.h"

// Listeners, called in the order in which they came. Two are equal when they call the same function on the same object.
template <class T>
class ClientObserverSimple {
 public:
  using Listener = engine::Delegate<void(const T&)>;

  void regist(Listener listener) { list_.push_back(std::move(listener)); }
  bool unregist(const Listener& listener) {  // the first equal one
    auto found = std::ranges::find(list_, listener);
    if (found == list_.end()) return false;
    list_.erase(found);
    return true;
  }
  void unregistAll() { list_.clear(); }
  void notifyAll(const T& value, std::string_view whose = "a listener") const {  // `whose`: for the log
    for (auto& listener : std::vector(list_))                                    // one of them may remove itself
      Guarded(whose, [&] { listener(value); });
  }
  bool empty() const { return list_.empty(); }

 private:
  std::vector<Listener> list_;
};

// The same under keys.
template <class K, class T>
class ClientObserver {
 public:
  using Listener = typename ClientObserverSimple<T>::Listener;

  void regist(const K& key, Listener listener) { lists_[key].regist(std::move(listener)); }
  bool unregist(const K& key, const Listener& listener) {
    auto found = lists_.find(key);
    if (found == lists_.end() || !found->second.unregist(listener)) return false;
    if (found->second.empty()) lists_.erase(found);
    return true;
  }
  bool unregistAllByKey(const K& key) { return lists_.erase(key) > 0; }
  void unregistAll() { lists_.clear(); }
  void notify(const K& key, const T& value, std::string_view whose = "a listener") const {
    auto found = lists_.find(key);
    if (found != lists_.end()) found->second.notifyAll(value, whose);
  }
  void notifyAll(const T& value) const {
    for (auto& [key, list] : std::map(lists_)) list.notifyAll(value);
  }

 private:
  std::map<K, ClientObserverSimple<T>> lists_;
};
