#pragma once
#include <list>

#include "ui/managed_component.h"

// What a screen waits for before it shows itself.
struct IWaitable {
  virtual ~IWaitable() = default;
  virtual bool IsDone() const = 0;
};

// Base of every part of a screen that is more than a widget: scenes, popups, bars, cells. It knows the views that
// belong to it, in lists by tag, and tells its owner what happens through events.
class View : public ManagedComponent {
 public:
  using List = std::vector<Ref<View>>;
  using EventAction = Delegate<void(int32_t key, const Value& argument)>;

  virtual void Refresh();                                   // shows anew what has changed
  virtual void OnEventAnimation(const std::string& param);  // from a clip; the base ignores it

  // --- Child views. Destroyed ones count as absent, but stand in the lists until UpdateRemovedViews.
  List& OpenList(const std::string& tag);
  void AddView(const std::string& tag, Ref<View>);
  void AddViews(const std::string& tag, const List&);  // opens the list even for none
  bool RemoveView(const std::string& tag, Ref<View>);  // its first entry; an emptied list goes with its tag
  bool RemoveViews(const std::string& tag);
  List* FindViews(const std::string& tag);         // null when there is no such list
  int32_t UpdateRemovedViews(bool withHierarchy);  // how many were dropped

  // In the order in which tags and views were added; each view is followed by those below it. T may be an interface.
  template <class T = View>
  std::vector<Ref<T>> Views(bool withHierarchy = false) const;
  template <class T = View>
  std::vector<Ref<T>> ViewsByTag(const std::string& tag, bool withHierarchy = false) const;
  bool IsDoneHierarchy() const;  // every IWaitable below it is done

  // --- Events, by number or by a value of the screen's own enumeration.
  template <class Key>
  void BindEvent(Key key, EventAction action) {  // throws std::invalid_argument when the key is bound already
    Bind(int32_t(key), std::move(action));
  }
  template <class Key>
  void DoEvent(Key key, const Value& argument = {}) const {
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

  FIELDS(View, ManagedComponent)

 private:
  struct Tagged {
    std::string tag;
    List views;
  };
  std::list<Tagged> viewMap_;  // callers keep a list while others are opened
  std::map<int32_t, EventAction> events_;

  void Bind(int32_t key, EventAction);
  void Collect(List& into, bool withHierarchy) const;
  void CollectByTag(List& into, const std::string& tag, bool withHierarchy) const;
  template <class T>
  static std::vector<Ref<T>> OfType(const List&);
};

// Makes the inactive views below it create themselves, so that code can use them before they are first shown.
class ForceAwakeView : public Component {
 public:
  virtual void OnAwake() {}

  void whenCreated() override;
  FIELDS(ForceAwakeView, Component)
};

// --- How it works.

template <class T>
std::vector<Ref<T>> View::OfType(const List& views) {
  std::vector<Ref<T>> found;
  for (auto& view : views)
    if (auto same = view.template as<T>()) found.push_back(same);
  return found;
}
template <class T>
std::vector<Ref<T>> View::Views(bool withHierarchy) const {
  List all;
  Collect(all, withHierarchy);
  return OfType<T>(all);
}
template <class T>
std::vector<Ref<T>> View::ViewsByTag(const std::string& tag, bool withHierarchy) const {
  List all;
  CollectByTag(all, tag, withHierarchy);
  return OfType<T>(all);
}
