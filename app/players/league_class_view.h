#pragma once
#include "app/players/emblem.h"
#include "ui/sprites.h"

// The badge of a league's class.
class LeagueClassView : public View {
 public:
  void SetIndex(int32_t index);                            // of the class; -1: none
  int32_t Index() const { return index_; }                 // the last one that there was
  static bool IsLit(int32_t index) { return index > 11; }  // the highest classes
  void SetUseLight(bool);
  bool UseLight() const { return light && light->activeSelf(); }
  void ResetLeaguePosition(bool isArena, const std::string& enterText);
  void RefreshEmblem(const Shared<DownloadPath>&);  // of the player's group
  void ShowClass(int32_t index, bool useLight, const std::string& name);

  void whenCreated() override;
  Ref<Image> trophy;
  Ref<SpritesComponent> trophySprites;
  Ref<Label> className, classNameHeader;
  Ref<Object> light, arenaTrophy;
  Ref<Emblem> emblem;
  FIELDS(LeagueClassView, View, trophy, trophySprites, className, classNameHeader, light, arenaTrophy, emblem)

 private:
  int32_t index_ = -1;
  Shared<DownloadPath> emblemPath_;
};
