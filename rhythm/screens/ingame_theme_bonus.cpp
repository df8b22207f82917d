#include "rhythm/screens/ingame_theme_bonus.h"

COMPONENT(IngameThemeBonus)

void IngameThemeBonus::Open(int32_t themeLevel) {
  State = STATE::Build;
  ThemeLevel = themeLevel;
  IsFirst = false;
  PopupPanelObj.Show(true);
  Base.Show(true);
}

void IngameThemeBonus::Close() {
  Base.Show(false);
  PopupPanelObj.Show(false);
}

void IngameThemeBonus::Play() {
  if (State == STATE::Build) Enter(STATE::Intro);
}

void IngameThemeBonus::Enter(STATE state) { State = state; }

void IngameThemeBonus::eachFrame() {
  Super::eachFrame();
  if (IsOpened() && State != STATE::Build) Close();
}
