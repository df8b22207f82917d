#pragma once
#include "app/scenes/nview.h"
#include "rhythm/screens/ingame_card_object.h"

class IngameRenderer;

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

  // --- What the layout binds.
  Ref<IngameRenderer> Renderer;
  WidgetUICache PopupPanelObj;
  WidgetUICache Base;
  Shared<Clip> AnimIntro, AnimOutro, AnimOutroNoTheme;  // of the base
  Shared<Clip> AnimThemeCardScale, AnimThemeCardLoop;   // of a card that belongs to the theme
  std::vector<Ref<IngameCardObject>> CardBuffer;        // room for the largest group
  WidgetUICache NoTheme, Theme;
  std::vector<WidgetUICache> Levels, Raves;  // by the theme's level, from 1
  void eachFrame() override;
  FIELDS(IngameThemeBonus, NView, Renderer, PopupPanelObj, Base, AnimIntro, AnimOutro, AnimOutroNoTheme,
         AnimThemeCardScale, AnimThemeCardLoop, CardBuffer, NoTheme, Theme, Levels, Raves)

 private:
  std::vector<WidgetUICache> ThemeFxs;  // the cards that belong to the theme
  void BuildLayout();
  void Enter(STATE);
  void PlayBase(const Shared<Clip>&);
  void PlayCards(const Shared<Clip>&);
  bool IsStepOver() const;
  void SetFever() const;
};
