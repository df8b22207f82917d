// The fingers on the lanes: from the screen, and from the keyboard.
#include "rhythm/ingame_view.h"
#include "rhythm/ports.h"
#include "rhythm/screens/key_fingers.h"
#include "widgets/widget_position.h"

void IngameView::UpdateInput(bool trackEnabled, float sec) {
  Tracks.Rest(trackEnabled);
  if (!trackEnabled) {
    keys_->Forget();
    Walk.ForgetTouches();
    return;
  }

  if (screen_ != std::pair(Screen::width(), Screen::height())) PlaceLanes();
  fingers_.clear();
  for (auto& touch : Input::touches())
    fingers_.push_back({touch.id, WidgetPosition::TouchPosToWidgetLocalPos(touch.position), touch.phase, touch.timeUs});
  keys_->Collect(Tracks.Mode, Effects(), fingers_);
  Tracks.Refresh(fingers_, sec, prev_.sec, Time::microseconds());

  for (auto& touch : Tracks.Touches) {
    bool isOnLanes = Tracks.Update(*touch, sec, Walk.BottomNotes(), Walk.Timing);
    if (!isOnLanes || RhythmPorts::IsMusicBattle()) ContainsGUI(*touch);
  }
  if (IsAutoPlay) Tracks.LiftByItself();
  if (RhythmPorts::IsMusicBattle() && Tracks.Touches.Count() == 0) Tracks.LoseAll();
}

void IngameView::ContainsGUI(const IngameTouch& touch) {
  if (touch.Phase != TouchPhase::Began || touch.IsWaiting) return;
  auto isOn = [&](const Ref<UIButtonColor>& button) {
    if (!button || !button->object()->activeInHierarchy()) return false;
    auto collider = button->object()->get<BoxCollider>();
    if (!collider || !collider->enabled()) return false;
    Vec3 at = button->object()->toLocal().point(object()->toWorld().point(touch.Pos)) - collider->center;
    return std::abs(at.x) <= collider->boxSize.x / 2 && std::abs(at.y) <= collider->boxSize.y / 2;
  };
  if (isOn(BtnPause)) {
    BtnPause->PressColor(true);
    OnPauseButton();
  } else if (isOn(BtnShield)) {
    RhythmPorts::BattleOnPlayerShieldUse();
  }
}
