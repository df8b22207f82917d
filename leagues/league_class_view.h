#pragma once
#include "ui/sprites.h"
#include "ui/view.h"

// The badge of a league's class.
class LeagueClassView : public View {
 public:
  void SetIndex(int32_t index);  // of the class; -1: none
  void SetUseLight(bool);        // for the highest classes
  void ResetLeaguePosition(bool isArena, const std::string& enterText);

  void whenCreated() override;
  Ref<Image> trophy;
  Ref<SpritesComponent> trophySprites;
  Ref<Label> className;
  Ref<Object> light, arenaTrophy;
  FIELDS(LeagueClassView, View, trophy, trophySprites, className, light, arenaTrophy)
};
