#include "leagues/arena/screens/arena_help_popup.h"

#include "ui/ports.h"

COMPONENT(ArenaRewardInfoItem)
COMPONENT(ArenaHelpPopup)
static const Layouts::For<ArenaHelpPopup> popup{"Prefabs/Popup/Custom/Popup_Arena_Help"};

void ArenaRewardInfoItem::Refresh(const Params& p) {
  bool hasMedal = p.gradeMin + 1 == p.gradeMax && p.gradeMax <= int32_t(medals.size());
  for (size_t i = 0; i < medals.size(); i++) medals[i]->setActive(hasMedal && int32_t(i) == p.gradeMin);
  tx->text = hasMedal ? "" : p.rankLocale;
  quantity->text = fmt::format("x {}", p.rewardQuantity);
}

void ArenaHelpPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  for (size_t i = 0; i < tabTexts.size(); i++) tabTexts[i]->text = params->tabNames.at(i);
  ShowSummary(*params);
  SetContent(TabType::Union);
  if (!tabButtons.empty()) tabButtons[0]->set(true, false);
}

void ArenaHelpPopup::ShowSummary(const Params& p) {
  for (size_t i = 0; i < sectionTitles.size(); i++) {
    sectionTitles[i]->text = p.union_.at(i).title;
    sectionContents.at(i)->text = p.union_[i].content;
  }
  rewardTitleText->text = p.rewardTitle;
  rewardIconText->text = p.coin;
  originListItem->object()->setActive(false);
  while (rewards_.size() < p.rewards.size()) {
    auto copy = originListItem->object()->clone(originListItem->object()->parent());
    copy->name = std::to_string(rewards_.size());
    rewards_.push_back(copy->get<ArenaRewardInfoItem>());
  }
  for (size_t i = 0; i < rewards_.size(); i++) {
    rewards_[i]->object()->setActive(i < p.rewards.size());
    if (i < p.rewards.size()) rewards_[i]->Refresh(p.rewards[i]);
  }
}

void ArenaHelpPopup::SetContent(TabType tab) {
  currentTab_ = tab;
  bool isSummary = tab == TabType::Union;
  itemType1->setActive(isSummary);
  itemType2->setActive(!isSummary);
  if (auto params = GetParam<Params>(); !isSummary) {
    contentText->text = params->contents.at(size_t(tab) - 1);
    iconText->text = tab == TabType::Reward ? params->coin : "";
  }
  if (scroller) scroller->setNormalized({0, 1});
}

void ArenaHelpPopup::OnClickTabButton(Ref<Object> button) {
  for (size_t i = 0; i < tabButtons.size(); i++) {
    if (tabButtons[i]->object() != button || !tabButtons[i]->isOn()) continue;
    UIPorts::PlaySound(SelectSound);
    if (TabType(i) != currentTab_) SetContent(TabType(i));
  }
}
