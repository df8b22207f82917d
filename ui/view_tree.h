#pragma once
#include <list>

#include "engine/engine.h"

// What a screen waits for before it shows itself.
struct IWaitable {
  virtual ~IWaitable() = default;
  virtual bool IsDone() const = 0;
};

// The views that belong to a view, in lists by tag. V is their base class. Destroyed ones count as absent, but stand in
// the lists until UpdateRemovedViews.
template <class V>
class ViewTree {
 public:
  using List = std::vector<Ref<V>>;

  List& OpenList(const std::string& tag) {
    if (auto known = FindViews(tag)) return *known;
    return viewMap_.emplace_back(tag).views;
  }
  void AddView(const std::string& tag, Ref<V> view) {
    if (view) OpenList(tag).push_back(view);
  }
  void AddViews(const std::string& tag, const List& views) {  // opens the list even for none
    auto& list = OpenList(tag);
    std::ranges::copy_if(views, std::back_inserter(list), [](auto& view) { return bool(view); });
  }
  bool RemoveView(const std::string& tag, Ref<V>);  // its first entry; an emptied list goes with its tag
  bool RemoveViews(const std::string& tag) {
    return std::erase_if(viewMap_, [&](auto& tagged) { return tagged.tag == tag; }) > 0;
  }
  List* FindViews(const std::string& tag) {  // null when there is no such list
    auto found = std::ranges::find(viewMap_, tag, &Tagged::tag);
    return found == viewMap_.end() ? nullptr : &found->views;
  }
  int32_t UpdateRemovedViews(bool withHierarchy);  // how many were dropped

  // In the order in which tags and views were added; each view is followed by those below it. T may be an interface.
  template <class T = V>
  std::vector<Ref<T>> Views(bool withHierarchy = false) const {
    std::vector<Ref<T>> found;
    Collect(found, withHierarchy);
    return found;
  }
  template <class T = V>
  std::vector<Ref<T>> ViewsByTag(const std::string& tag, bool withHierarchy = false) const {
    std::vector<Ref<T>> found;
    CollectByTag(found, tag, withHierarchy);
    return found;
  }
  bool IsDoneHierarchy() const {  // every IWaitable below it is done
    return std::ranges::all_of(Views<IWaitable>(true), [](auto& view) { return view->IsDone(); });
  }

 private:
  struct Tagged {
    std::string tag;
    List views;
  };
  std::list<Tagged> viewMap_;  // callers keep a list while others are opened

  template <class T>
  void Collect(std::vector<Ref<T>>& into, bool withHierarchy) const;
  template <class T>
  void CollectByTag(std::vector<Ref<T>>& into, const std::string& tag, bool withHierarchy) const;
  template <class T>
  static void Add(std::vector<Ref<T>>& into, const Ref<V>& view) {
    if (auto same = view.template as<T>()) into.push_back(same);
  }
};

// What a view tells its owner, by number or by a value of the screen's own enumeration.
template <class Argument>
class ViewEvents {
 public:
  using EventAction = Delegate<void(int32_t key, Argument)>;

  template <class Key>
  void BindEvent(Key key, EventAction action) {  // throws std::invalid_argument when the key is bound already
    if (!events_.emplace(int32_t(key), std::move(action)).second)
      throw std::invalid_argument(fmt::format("event {} is bound already", int32_t(key)));
  }
  template <class Key>
  void DoEvent(Key key, Argument argument = std::remove_cvref_t<Argument>()) const {
    FindEvent(key)(int32_t(key), argument);
  }
  template <class Key>
  EventAction FindEvent(Key key) const {
    auto found = events_.find(int32_t(key));
    return found == events_.end() ? EventAction() : found->second;
  }
  template <class Key>
  bool RemoveEvent(Key key) {
    return events_.erase(int32_t(key)) > 0;
  }

 private:
  std::map<int32_t, EventAction> events_;
};

// --- How it works.

template <class V>
bool ViewTree<V>::RemoveView(const std::string& tag, Ref<V> view) {
  auto list = FindViews(tag);
  if (!list) return false;
  auto found = std::ranges::find(*list, view);
  if (found == list->end()) return false;
  list->erase(found);
  if (list->empty()) RemoveViews(tag);
  return true;
}

template <class V>
int32_t ViewTree<V>::UpdateRemovedViews(bool withHierarchy) {
  int32_t count = 0;
  std::erase_if(viewMap_, [&](Tagged& tagged) {
    auto removed = int32_t(std::erase(tagged.views, nullptr));
    count += removed;
    if (withHierarchy)
      for (auto& view : tagged.views) count += view->UpdateRemovedViews(true);
    return removed > 0 && tagged.views.empty();
  });
  return count;
}

template <class V>
template <class T>
void ViewTree<V>::Collect(std::vector<Ref<T>>& into, bool withHierarchy) const {
  for (auto& [tag, views] : viewMap_)
    for (auto& view : views) {
      if (!view) continue;
      Add(into, view);
      if (withHierarchy) view->Collect(into, true);
    }
}

template <class V>
template <class T>
void ViewTree<V>::CollectByTag(std::vector<Ref<T>>& into, const std::string& tag, bool withHierarchy) const {
  auto collect = [&](const Tagged& tagged) {
    for (auto& view : tagged.views) {
      if (!view) continue;
      if (tagged.tag == tag) Add(into, view);
      if (withHierarchy) view->CollectByTag(into, tag, true);
    }
  };
  for (auto& tagged : viewMap_)
    if (tagged.tag == tag) collect(tagged);
  for (auto& tagged : viewMap_)
    if (tagged.tag != tag) collect(tagged);
}
