#pragma once
#include "ui/view.h"

// The tab of some missions that belong together.
class MissionTab : public View {
 public:
  struct Params {
    std::string title;
    bool isNew = false, isLocked = false;
  };
  using View::Refresh;
  void Refresh(const Params&);
  void ShowOn(bool);

  Ref<Toggle> toggle;
  std::vector<Ref<Label>> Text;  // off, on
  Ref<Object> BoxOn, Badge, Locked;
  FIELDS(MissionTab, View, toggle, Text, BoxOn, Badge, Locked)
};
