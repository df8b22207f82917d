/*
 * Fills the parts of a league badge: trophy, light, class name and group emblem. Parts that a
 * layout lacks are skipped.
 */
#include "app/players/league_class_view.h"

COMPONENT(LeagueClassView)

void LeagueClassView::SetIndex(int32_t index) {
  if (!trophy || !trophySprites) return;
  auto sprite = index < 0 ? nullptr : trophySprites->GetSprite(index);
  // An index without a sprite hides the trophy, and index_ keeps its former value.
  trophy->object()->setActive(sprite != nullptr);
  if (!sprite) return;
  trophy->sprite = sprite;
  index_ = index;
}
void LeagueClassView::SetUseLight(bool isOn) {
  if (light) light->setActive(isOn);
}
void LeagueClassView::ResetLeaguePosition(bool, const std::string&) {
  if (arenaTrophy) arenaTrophy->setActive(false);
}
void LeagueClassView::RefreshEmblem(const Shared<DownloadPath>& path) {
  // An inactive view does not remember the path, so the same call works once it is active.
  if (!active() || !emblem || path == emblemPath_) return;
  emblemPath_ = path;
  emblem->UpdateEmblem(path, Emblem::DIRECTION::Right);
}
void LeagueClassView::ShowClass(int32_t index, bool useLight, const std::string& name) {
  SetIndex(index);
  SetUseLight(useLight);
  if (className) className->text = name;
}
void LeagueClassView::whenCreated() {
  Super::whenCreated();
  SetUseLight(false);
}
