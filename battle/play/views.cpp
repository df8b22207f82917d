#include "battle/play/views.h"

#include "app/texts/locale.h"

COMPONENT(IngameMusicBattleItemCycleView)
COMPONENT(IngameMusicBattleItemEffectCenterView)
COMPONENT(IngameMusicBattleUseEffectView)
COMPONENT(IngameMusicBattleStatusView)
COMPONENT(IngameMusicBattleSyncView)
COMPONENT(IngameMusicBattleShieldView)

namespace {

const std::array<Name, 10>& Digits() {
  static const std::array<Name, 10> names{"s0", "s1", "s2", "s3", "s4", "s5", "s6", "s7", "s8", "s9"};
  return names;
}

// A caption is a picture for each of two languages.
void ShowCaption(const Ref<Object>& korean, const Ref<Object>& english) {
  bool isKorean = LocaleControl::LanguageCode() == Language::koKR;
  korean->setActive(isKorean);
  english->setActive(!isKorean);
}

}  // namespace

Name ItemSpriteName(Note::ITEM_TYPE type, int32_t level) {
  static const std::array<std::array<Name, 2>, 6> names{
      {{"item_0_0", "item_0"},
       {"item_1_0", "item_1"},
       {"item_3_0", "item_3"},
       {"item_2_0", "item_2"},
       {"item_4_0", "item_4"},
       {"item_5", "item_5"}}
  };
  return names.at(size_t(type)).at(size_t(std::clamp(level, 0, 1)));
}

void ItemPicture::Show(Note::ITEM_TYPE type, int32_t level) const {
  bool isShown = type != Note::ITEM_TYPE::None;
  sprite->object()->setActive(isShown);
  if (isShown) sprite->SetSpriteName(ItemSpriteName(type, level));
  step2->setActive(isShown && level == 1);
}

// --- Gauge and slots

void IngameMusicBattleItemCycleView::Init() {
  for (auto& part : hidden)
    if (part) part->setActive(false);
  if (cards) {
    constexpr Vec2 offset{-16, -120};
    cards->offset = offset;
    auto& left = *cards->object();
    left.setLocalScale({0.8, 0.8, 1});
    left.setLocalPosition(left.localPosition() + Vec3(offset.x, offset.y, 0));
    if (cardBonus) cardBonus->setLocalPosition({290, -104, 0});
  }
  for (auto& slot : slots) slot.Show(Note::ITEM_TYPE::None, 0);
  center.Show(Note::ITEM_TYPE::None, 0);
  uiFilledGauge->fillAmount = 0;
  for (auto& light : animItemLevelUp) light.Show(false);
  TopNetworkFailed.Show(false);
  ShowCaption(TopNetworkFailedKr, TopNetworkFailedEn);
}
void IngameMusicBattleItemCycleView::OnItemLevelUp(size_t slot) {
  if (slot < animItemLevelUp.size()) animItemLevelUp[slot].AnimationPlayAndShow(true, true);
}
void IngameMusicBattleItemCycleView::eachFrame() {
  for (auto& light : animItemLevelUp) light.AnimationAutoHide();
}

// --- What takes effect

size_t IngameMusicBattleItemEffectCenterView::IndexOf(Note::ITEM_TYPE type) {
  return size_t(type) - (type > Note::ITEM_TYPE::SpeedDown ? 1 : 0);
}
void IngameMusicBattleItemEffectCenterView::SetItemEnable(size_t index, bool isEnabled, int32_t level) {
  if (index >= animItemIndex.size()) return;
  animItemIndex[index].AnimationPlayAndShow(isEnabled, true);
  for (int32_t i = 0; i < 2; ++i) {
    auto mark = 2 * index + size_t(i);
    if (mark < uiSpriteItemLevel.size()) uiSpriteItemLevel[mark]->setActive(isEnabled && i == level);
  }
}
void IngameMusicBattleItemEffectCenterView::whenCreated() {
  Super::whenCreated();
  for (size_t i = 0; i < animItemIndex.size(); ++i) SetItemEnable(i, false, -1);
}
void IngameMusicBattleItemEffectCenterView::eachFrame() {
  for (auto& effect : animItemIndex) effect.AnimationAutoHide();
}

// --- What is thrown

void IngameMusicBattleUseEffectView::whenCreated() {
  Super::whenCreated();
  for (auto* hidden : {&attack.group, &recieve.group, &aniFinish, &aniUseShield}) hidden->Show(false);
}
void IngameMusicBattleUseEffectView::Begin(Strike& strike, Note::ITEM_TYPE type, int32_t level) {
  strike.group.AnimationPlayAndShow(true, true);
  strike.item.Show(type, level);
  strike.left = warning;
  Count(strike);
}
void IngameMusicBattleUseEffectView::Count(Strike& strike) {
  auto digit = std::clamp(int(std::ceil(strike.left)), 1, 3);
  strike.number->SetSpriteName(Digits()[size_t(digit)]);
  strike.fill->fillAmount = strike.left / warning;
}
void IngameMusicBattleUseEffectView::eachFrame() {
  for (auto* strike : {&attack, &recieve}) {
    if (strike->left <= 0) continue;
    strike->left -= float(Time::delta());
    if (strike->left > 0)
      Count(*strike);
    else
      strike->group.Show(false);
  }
}

// --- The players

void IngameMusicBattleStatusView::whenCreated() {
  Super::whenCreated();
  effects_.Clear();
  aniOnMiss.Show(false);
  SetScore(0);
}
void IngameMusicBattleStatusView::SetScore(int32_t score) {
  if (uiNumberScore) uiNumberScore->SetValue(uint32_t(std::max(score, 0)));
}
void IngameMusicBattleStatusView::eachFrame() {
  effects_.Pass(float(Time::delta()));
  aniOnMiss.AnimationAutoHide();
  auto& running = effects_.List();
  for (size_t i = 0; i < slots.size(); ++i) {
    bool isUsed = i < running.size();
    slots[i].root->setActive(isUsed);
    if (!isUsed) continue;
    slots[i].item.Show(running[i].Type, running[i].Level);
    slots[i].fill->fillAmount = std::clamp(running[i].FillAmount(), 0.f, 1.f);
  }
}

// --- The start

void IngameMusicBattleSyncView::SetSync(float seconds) {
  objects->setActive(false);
  leftSeconds_ = seconds;
  nextSecond_ = std::numeric_limits<int32_t>::max();
  isOn_ = true;
}

bool IngameMusicBattleSyncView::ShowSyncScreen() {
  if (isOn_ && !objects->activeSelf()) {
    objects->setActive(true);
    ShowCaption(objTextKr, objTextEn);
    ShowSecond();
  }
  return IsSyncEnd();
}

void IngameMusicBattleSyncView::eachFrame() {
  if (!isOn_) return;
  leftSeconds_ -= float(Time::delta());
  if (leftSeconds_ >= 0) return ShowSecond();
  isOn_ = false;
  objects->setActive(false);
}

// Each whole second once. The server's clock corrects what slow frames have lost.
void IngameMusicBattleSyncView::ShowSecond() {
  auto now = int32_t(leftSeconds_);
  if (nextSecond_ < now) return;
  if (objects->activeInHierarchy()) counted();
  if (secondsLeft) leftSeconds_ = secondsLeft();
  ani.AnimationPlayAndShow(true, true);
  uIText->SetSpriteName(Digits()[size_t(std::clamp(now, 0, 9))]);
  nextSecond_ = now - 1;
}

void IngameMusicBattleShieldView::Refresh(int32_t usable) {
  for (size_t i = 0; i < objShieldIcon.size(); ++i) objShieldIcon[i]->setActive(usable > int32_t(i));
}
