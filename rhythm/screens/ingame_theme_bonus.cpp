#include "rhythm/screens/ingame_theme_bonus.h"

#include "rhythm/ingame_renderer.h"
#include "rhythm/ingame_view.h"
#include "rhythm/ports.h"

COMPONENT(IngameThemeBonus)

namespace {

// The cards stand in rows around the middle.
Vec2 PlaceOfCard(int32_t card, int32_t count) {
  constexpr int32_t mostInRow = 8;
  constexpr double width = 116, height = 158;
  int32_t rows = (count + mostInRow - 1) / mostInRow, inRow = (count + rows - 1) / rows;
  int32_t row = card / inRow, inThisRow = std::min(inRow, count - row * inRow);
  return {(card % inRow - (inThisRow - 1) / 2.0) * width, ((rows - 1) / 2.0 - row) * height};
}

}  // namespace

void IngameThemeBonus::Open(int32_t themeLevel) {
  State = STATE::Build;
  ThemeLevel = themeLevel;
  IsFirst = false;
  BuildLayout();
  PopupPanelObj.Show(true);
  Base.Show(true);
  Base.ChangeAnimByClip(AnimIntro);
  Base.animation->sample();  // no card shows before the intro
}

void IngameThemeBonus::Close() {
  Base.Show(false);
  PopupPanelObj.Show(false);
}

void IngameThemeBonus::BuildLayout() {
  auto view = IngameView::Instance;
  if (!view) return;
  NoTheme.Show(ThemeLevel == 0);
  Theme.Show(ThemeLevel != 0);
  for (size_t i = 0; i < Levels.size(); ++i) Levels[i].Show(int32_t(i) == ThemeLevel - 1);
  for (size_t i = 0; i < Raves.size(); ++i)
    Raves[i].Show(int32_t(i) == ThemeLevel - 1 && !RhythmPorts::IsMusicBattle());

  ThemeFxs.clear();
  auto& order = view->Cards.Order();
  for (size_t i = 0; i < CardBuffer.size(); ++i) {
    auto& shown = *CardBuffer[i];
    shown.object()->setActive(i < order.size());
    if (i >= order.size()) continue;
    auto place = PlaceOfCard(int32_t(i), int32_t(order.size()));
    shown.object()->setLocalPosition({place.x, place.y, shown.object()->localPosition().z});
    shown.object()->setLocalScale({0.9, 0.9, 1});
    shown.Rebuild();
    shown.Refresh(*Renderer, view->Cards.ImageOf(order[i]));
    auto* card = view->Cards.Find(order[i]);
    if (card && card->IsRaveBonusEffect) ThemeFxs.emplace_back(shown.object());
  }
}

// --- It goes from state to state by itself.

void IngameThemeBonus::Play() {
  if (State == STATE::Build) Enter(STATE::Intro);
}

void IngameThemeBonus::Enter(STATE state) {
  State = state;
  switch (state) {
    case STATE::Intro:
      return PlayBase(AnimIntro);
    case STATE::ThemeCardScale:
      return PlayCards(AnimThemeCardScale);
    case STATE::ThemeCardLoop1:
    case STATE::ThemeCardLoop2:
    case STATE::ThemeCardLoop3:
      return PlayCards(AnimThemeCardLoop);
    case STATE::Outro:
      PlayBase(AnimOutro);
      return SetFever();
    case STATE::OutroNoTheme:
      return PlayBase(AnimOutroNoTheme);
    default:
      return;
  }
}

void IngameThemeBonus::eachFrame() {
  Super::eachFrame();
  if (!IsOpened() || State == STATE::Build || !IsStepOver()) return;
  if (State == STATE::Outro || State == STATE::OutroNoTheme)
    Close();
  else if (State == STATE::Intro && ThemeLevel < 1)
    Enter(STATE::OutroNoTheme);
  else
    Enter(STATE(int32_t(State) + 1));
}

void IngameThemeBonus::PlayBase(const Shared<Clip>& clip) {
  Base.ChangeAnimByClip(clip);
  Base.AnimationPlayAndShow(true, true);
}

void IngameThemeBonus::PlayCards(const Shared<Clip>& clip) {
  for (auto& card : ThemeFxs) {
    card.ChangeAnimByClip(clip);
    card.AnimationPlayAndShow(true, true);
  }
}

bool IngameThemeBonus::IsStepOver() const {
  bool isOfCards = State >= STATE::ThemeCardScale && State <= STATE::ThemeCardLoop3;
  if (isOfCards && ThemeFxs.empty()) return true;
  auto& animation = isOfCards ? ThemeFxs.front().animation : Base.animation;
  return !animation || !animation->isPlaying();
}

void IngameThemeBonus::SetFever() const {
  constexpr IngameView::FEVER fevers[] = {IngameView::FEVER::FeverEx, IngameView::FEVER::FeverEx2,
                                          IngameView::FEVER::FeverFinal};
  if (auto view = IngameView::Instance; view && ThemeLevel >= 1)
    view->SetFeverState(fevers[size_t(std::min(ThemeLevel, 3)) - 1]);
}
