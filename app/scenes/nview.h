#pragma once
#include "ui/view_tree.h"

// Base of the views that are drawn with the widgets of the play screen. It has the tree and the events of a View.
class NView : public Component, public ViewTree<NView>, public ViewEvents<Ref<Object>> {
 public:
  template <class Key>
  void AddEvent(Key key, EventAction action) {  // throws std::invalid_argument when the key is bound already
    BindEvent(key, std::move(action));
  }
  Ref<Object> CachedTransform() const { return object(); }

  FIELDS(NView, Component)
};
