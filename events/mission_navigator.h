#pragma once
#include "ui/view.h"

// A strip in the lobby with one mission of a special event.
class MissionNavigator : public View {
 public:
  struct Params {
    std::string title, subTitle;
    bool isRewardOn = false;  // its reward waits
    std::function<void()> clickedCallback;
  };
  using View::Refresh;
  void Refresh(const Params&);
  FIELDS(MissionNavigator, View)
};
