#pragma once
#include "app/nview.h"
#include "widgets/widget_ui_cache.h"

// Before the first play of a chart, the player's cards show themselves. A theme among them begins the play in a fever.
class IngameThemeBonus : public NView {
 public:
  enum class STATE : int32_t {
    Build,
    Intro,
    ThemeCardScale,
    ThemeCardLoop1,
    ThemeCardLoop2,
    ThemeCardLoop3,
    Outro,
    OutroNoTheme,
    Done
  };

  void Open(int32_t themeLevel);  // 0 to 3; 0: no theme
  void Close();
  void Play();  // when it has been opened and doesn't run yet
  bool IsOpened() const { return Base && Base.gameObject->activeSelf(); }

  bool IsFirst = true;  // until it was opened once
  STATE State = STATE::Build;
  int32_t ThemeLevel = 0;

  WidgetUICache PopupPanelObj;
  WidgetUICache Base;  // its clips: "intro", "outro" and "outro_no_theme"
  void eachFrame() override;
  FIELDS(IngameThemeBonus, NView, PopupPanelObj, Base)

 private:
  void Enter(STATE);
};
