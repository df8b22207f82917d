#pragma once
#include "ui/sprites.h"
#include "ui/view.h"

// The badge of a league's class.
class LeagueClassView : public View {
 public:
  void SetIndex(int32_t index);  // of the class; -1: none
  Ref<Image> trophy;
  Ref<SpritesComponent> trophySprites;
  Ref<Label> className;
  FIELDS(LeagueClassView, View, trophy, trophySprites, className)
};
