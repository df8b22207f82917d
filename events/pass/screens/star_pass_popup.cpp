/*
 * Runs the window of one season pass, with its header, gauge and two tabs for rewards and
 * missions. OnBuild sets the starting state and hands over to PopupSettingRefresh, which can later
 * bring new values without changing the tab. While the window is seen, each frame moves the gauge
 * toward its target, and every half second the countdown is renewed and a Tick is sent. Button
 * presses leave by the same event callback.
 */
#include "events/pass/screens/star_pass_popup.h"

#include "content/local_paths.h"
#include "events/missions/event_item.h"
#include "net/time_control.h"
#include "ui/ports.h"

COMPONENT(StarPassPopup)
static Layouts::For<StarPassPopup> popup{"Prefabs/Popup/Custom/Popup_StarPass"};

void StarPassPopup::OnBuild() {
  Popup::OnBuild();
  auto p = GetParam<Params>();
  if (!p) return;
  isHidden_ = false;
  nextTick_ = 0;
  // Set before PopupSettingRefresh, so that the first display isn't taken for a change of tier,
  // which would empty the gauge and play the animation.
  tier_ = p->tierLevel;
  SetGauge(p->tierGauge);
  tabType_ = p->openTabType;
  // menuTitle and menuNewMark have two entries each, so tabMenu must not hold more than two.
  for (size_t i = 0; i < tabMenu.size(); i++)
    for (auto& label : tabMenu[i].title) label->text = p->menuTitle[i];
  tierBuyBtn.SetText(p->tierBuyBtnText);
  PopupSettingRefresh(*p, true);
}

void StarPassPopup::PopupSettingRefresh(const Params& p, bool begins) {
  seasonEndTime->text = p.seasonEndTime;
  pointTitle->text = p.pointTitle;
  pointText->text = p.pointText;
  tierLevel->text = std::to_string(p.tierLevel);
  fullGauge_ = p.tierGauge;
  // Stores the new tier while comparing the old one: from 3 to 4 the gauge drops to 0, and
  // FillGauge then raises it to the new target.
  if (std::exchange(tier_, p.tierLevel) != p.tierLevel) {
    SetGauge(0);
    auto grows = tierLevel->object()->get<Animation>();
    grows->stop();
    grows->play();
  }
  for (size_t i = 0; i < tabMenu.size(); i++) tabMenu[i].newMark->setActive(p.menuNewMark[i]);
  ShowTab();
  rewardView->SetParam(p.tierRewardParams);
  // SetSlot reads the params that SetParam has just stored, so it has to follow it.
  if (begins) rewardView->SetSlot();
  missionView->RefreshView(p.missionParams);
}

void StarPassPopup::FillGauge(double sec) {
  float now = tierGauge->fillAmount, step = float(sec) * 2;  // the whole of it in half a second
  // A frame of 0.1 s gives a step of 0.2, so a gauge at 0.5 with target 0.9 moves to 0.7. The
  // clamp works both ways and keeps the last step from passing the target.
  if (now != fullGauge_) SetGauge(now + std::clamp(fullGauge_ - now, -step, step));
}

// A light rides on the edge of what is filled.
void StarPassPopup::SetGauge(float gauge) {
  tierGauge->fillAmount = gauge;
  tierGaugeTail->object()->setActive(gauge > 0 && gauge < 1);
  // A bar 400 wide at 0.5 with a tail 20 wide puts the tail at 200 - 10 = 190; near the start it
  // is held at 0.
  double edge = tierGauge->object()->rect().width * double(gauge), half = tierGaugeTail->object()->rect().width / 2;
  tierGaugeTail->object()->setAnchoredPosition({std::max(edge - half, 0.), 0});
}

void StarPassPopup::ShowTab() {
  for (size_t i = 0; i < tabMenu.size(); i++) {
    tabMenu[i].on->setActive(i == size_t(tabType_));
    tabMenu[i].off->setActive(i != size_t(tabType_));
  }
  rewardView->object()->setActive(tabType_ == TAB_TYPE::TIER_REWARD_VIEW);
  missionView->object()->setActive(tabType_ == TAB_TYPE::MISSION_VIEW);
}

void StarPassPopup::OnClickTabMenu(Ref<Object> tab) {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  auto chosen = tab->name == "0" ? TAB_TYPE::TIER_REWARD_VIEW : TAB_TYPE::MISSION_VIEW;
  // A touch of the open tab ends here, so its contents don't come in again.
  if (std::exchange(tabType_, chosen) == chosen) return;
  ShowTab();
  if (chosen == TAB_TYPE::TIER_REWARD_VIEW) rewardView->scroller->RefreshVisible();
  tabContents->stop();
  tabContents->play();
}

void StarPassPopup::Tell(EVENT event) {
  auto p = GetParam<Params>();
  if (!p) return;
  if (event != EVENT::Tick) UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  p->eventCallback(event);
}

void StarPassPopup::Show() {
  Popup::Show();
  isHidden_ = false;
  nextTick_ = 0;
}
void StarPassPopup::Hide() {
  Popup::Hide();
  isHidden_ = true;
}

void StarPassPopup::eachFrame() {
  auto p = GetParam<Params>();
  if (!p || !IsOpened() || isHidden_) return;
  FillGauge(Time::delta());
  // The gauge has to move at every frame, so it is handled before this half-second gate.
  if (Time::now() < nextTick_) return;
  nextTick_ = Time::now() + 0.5;
  auto remaining = p->endAt - TimeControl::CurrentTime();
  if (remaining > TimeSpan::zero()) remainTime->text = RemainedText(p->remainString, remaining);
  Tell(EVENT::Tick);
}
