#pragma once
#include "ui/view.h"

// That a song's release is celebrated, and what it gives.
class ReleaseView : public View {
 public:
  struct Params {
    bool isRelease = false;  // it is
    std::string title, nothingText, releaseTitle, releaseDate, bonusText, bonusPeriod;
  };

  Ref<Label> title, nothing, releaseTitle, releaseDate, bonusText, bonusPeriod;
  Ref<Object> releaseTexts;

  using View::Refresh;
  void Refresh(const Params&);
  FIELDS(ReleaseView, View, title, nothing, releaseTitle, releaseDate, bonusText, bonusPeriod, releaseTexts)
};
