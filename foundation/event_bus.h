#pragma once
#include "foundation/event_keys.h"
#include "foundation/main_thread.h"
#include "foundation/types.h"

// The event bus: controls announce what has changed, and whoever shows it listens. Receivers are called at once, in the
// order in which they were added. Each pair of key type and value type is a bus of its own.
//
//   BroadcastTunnel<std::string, NoArgs>::Add(EventKeys::Diamond, {this, &TopView::OnDiamond});
//   BroadcastTunnel<std::string, NoArgs>::Notify(EventKeys::Diamond);
//
// To remove a receiver, hand over an equal one: the same handler of the same object. A destroyed object hears nothing
// more. Main thread.
template <class K, class V>
struct EventTypes {
  using Key = std::conditional_t<std::same_as<K, std::string>, EventKey<V>, K>;
  // Handlers get small values as they are, texts and the like as const&, and nothing for NoArgs.
  using Argument = std::conditional_t<std::is_trivially_copy_constructible_v<V>, V, const V&>;
  using Receiver = std::conditional_t<std::same_as<V, NoArgs>, Action, Delegate<void(Argument)>>;

  static const auto& Plain(const Key& key) {
    if constexpr (std::same_as<K, std::string>)
      return key.text;
    else
      return key;
  }
  static void Call(const Receiver& receiver, Argument value) {
    if constexpr (std::same_as<V, NoArgs>)
      receiver();
    else
      receiver(value);
  }
};

// The buses with text keys, as many as there are kinds of values: a game that starts all over empties them at once.
// What listens to numbers hears on.
class TextKeyBuses {
 public:
  static void RemoveAll() {
    for (auto removeAll : all_) removeAll();
  }

 private:
  template <class K, class V>
  friend class BroadcastTunnel;
  static inline std::vector<void (*)()> all_;  // once they have had a receiver
};

template <class K, class V>
class BroadcastTunnel {
  using Types = EventTypes<K, V>;

 public:
  using Key = typename Types::Key;
  using Receiver = typename Types::Receiver;

  static void Add(const Key& key, Receiver receiver) { ListOf(key, 16).push_back(std::move(receiver)); }
  static void Adds(const Key& key, std::span<const Receiver> receivers) {
    auto& list = ListOf(key, receivers.size());
    list.insert(list.end(), receivers.begin(), receivers.end());
  }

  // All three answer or do what a receiver expects even while one of them runs: what is removed isn't called any more.
  static bool Remove(const Key& key, const Receiver& receiver) {  // the first equal one
    auto found = Find(key);
    if (found == map_.end() || !receiver) return false;
    auto equal = std::ranges::find(found->second, receiver);
    if (equal == found->second.end()) return false;
    *equal = nullptr;
    CloseUp();
    return true;
  }
  static bool RemoveAllByKey(const Key& key) {
    auto found = Find(key);
    if (found == map_.end()) return false;
    bool wasPresent = std::ranges::any_of(found->second, [](auto& receiver) { return bool(receiver); });
    std::ranges::fill(found->second, nullptr);
    CloseUp();
    return wasPresent;
  }
  static void RemoveAll() {
    AssertMainThread();
    for (auto& [key, list] : map_) std::ranges::fill(list, nullptr);
    CloseUp();
  }

  // Receivers added meanwhile aren't called. What a receiver throws comes to the sender; those after it aren't called.
  static void Notify(const Key& key)
    requires std::same_as<V, NoArgs>
  {
    Notify(key, NoArgs());
  }
  static void Notify(const Key& key, typename Types::Argument value) {
    auto found = Find(key);
    if (found == map_.end()) return;
    Running running;
    auto& list = found->second;
    for (size_t i = 0, count = list.size(); i < count; ++i) {
      Receiver receiver = list[i];  // it may remove itself
      if (receiver)
        Types::Call(receiver, value);
      else
        hasGaps_ = true;  // its object was destroyed
    }
  }

 private:
  using Map = std::map<K, std::vector<Receiver>, std::less<>>;
  static inline Map map_;
  static inline int running_ = 0;  // notifications, one inside the other
  static inline bool hasGaps_ = false;
  static inline bool isKnown_ = false;  // among the TextKeyBuses

  // The lists keep their places while a notification runs.
  struct Running {
    Running() { ++running_; }
    ~Running() {
      if (--running_ == 0 && hasGaps_) CloseUp();
    }
  };

  static auto Find(const Key& key) {
    AssertMainThread();
    return map_.find(Types::Plain(key));
  }
  static std::vector<Receiver>& ListOf(const Key& key, size_t room) {
    auto found = Find(key);
    if (found != map_.end()) return found->second;
    if constexpr (std::same_as<K, std::string>)
      if (!std::exchange(isKnown_, true)) TextKeyBuses::all_.push_back(&RemoveAll);
    auto& list = map_[K(Types::Plain(key))];
    list.reserve(room);
    return list;
  }
  static void CloseUp() {
    hasGaps_ = running_ > 0;
    if (hasGaps_) return;
    for (auto& [key, list] : map_) std::erase_if(list, [](auto& receiver) { return !receiver; });
    std::erase_if(map_, [](auto& entry) { return entry.second.empty(); });
  }
};

// The same with one receiver for each key.
template <class K, class V>
class EventTunnel {
  using Types = EventTypes<K, V>;

 public:
  using Key = typename Types::Key;
  using Receiver = typename Types::Receiver;

  static void Regist(const Key& key, Receiver receiver) {
    AssertMainThread();
    auto& place = map_[K(Types::Plain(key))];
    if (place) throw std::invalid_argument("ERROR: EventTunnel.Regist() failed. the key has a receiver");
    place = std::move(receiver);
  }
  static void Send(const Key& key, typename Types::Argument value) {
    AssertMainThread();
    auto found = map_.find(Types::Plain(key));
    if (found == map_.end()) return;
    Receiver receiver = found->second;  // it may remove itself
    Types::Call(receiver, value);
  }
  static bool Unregist(const Key& key) {
    AssertMainThread();
    auto found = map_.find(Types::Plain(key));
    if (found == map_.end()) return false;
    map_.erase(found);
    return true;
  }
  static void UnregistAll(const Key&, std::span<const Receiver> = {}) {  // of every key, whatever it is given
    AssertMainThread();
    map_.clear();
  }

 private:
  static inline std::map<K, Receiver, std::less<>> map_;
};
