#pragma once
#include "data/records/theme.h"

// What is sold of live themes together: cards, sounds and live photos, by their codes.
class LiveThemePackageDataControl {
 public:
  struct Data {
    Shared<LiveThemePackageData> model;
    std::vector<int16_t> LiveThemeCardList, LiveThemeSoundList, LiveThemeLivePhotoList;
  };

  static Shared<Data> Find(int16_t code);  // null: there is no such package
};
