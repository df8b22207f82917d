#include "leagues/weekly/screens/league_reward_info_popup.h"

#include "foundation/format.h"
#include "foundation/string.h"
#include "ui/ports.h"

COMPONENT(WeeklyRewardItem)
COMPONENT(WeeklyRewardItems)
COMPONENT(LeagueRewardInfoPopup)
static const Layouts::For<LeagueRewardInfoPopup> popup{"Prefabs/Popup/Custom/Popup_League_Reward_Info"};

namespace {

constexpr int32_t classesOfTier = 3;

// As many lines as there are records. Those of an opening before are used again.
template <class Record>
void ShowLines(std::vector<Ref<WeeklyRewardItems>>& lines, const LeagueRewardInfoPopup::List& list,
               const std::vector<Record>& records) {
  list.originItem->object()->setActive(false);
  while (lines.size() < records.size()) {
    auto copy = list.originItem->object()->clone(list.content);
    copy->name = std::to_string(lines.size());
    lines.push_back(copy->get<WeeklyRewardItems>());
  }
  for (size_t i = 0; i < lines.size(); i++) {
    lines[i]->object()->setActive(i < records.size());
    if (i < records.size()) lines[i]->Refresh(records[i]);
  }
}

}  // namespace

// --- A line

void WeeklyRewardItems::Refresh(const Total& line) {
  leagueClass->ShowClass(line.leagueClass, false, line.leagueName);
  lightImage->sprite = lightSprites->GetSprite(line.leagueClass / classesOfTier);
  averageText->text = Grouped(line.averageScore);
  bonusIcon->setActive(TextLength(line.bonusText) > 1);
  bonusText->text = line.bonusText;
  selected->setActive(line.selected);
}
void WeeklyRewardItems::Refresh(const Detail& line) {
  for (size_t i = 0; i < rankIcon.size(); i++) rankIcon[i]->setActive(int32_t(i) == line.grade);
  rankText->text = size_t(line.grade) < rankIcon.size() ? "" : std::to_string(line.grade + 1);
  for (size_t i = 0; i < std::min(items.size(), line.items.size()); i++) {
    auto& [type, quantity, isSelected] = line.items[i];
    auto& item = *items[i];
    for (size_t icon = 0; icon < item.rewardIcons.size(); icon++)
      item.rewardIcons[icon]->setActive(icon == size_t(type));
    item.quantityText->text = "X " + Grouped(quantity);
    item.selected->setActive(isSelected);
  }
}

// --- The popup

void LeagueRewardInfoPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  for (size_t i = 0; i < tabButtons.size(); i++) {
    tabButtons[i]->object()->setActive(int32_t(i) <= params->totalTierCount);
    if (i < tabTexts.size() && i < params->tabNames.size()) tabTexts[i]->text = params->tabNames[i];
  }
  if (!tabButtons.empty()) tabButtons[0]->set(true, false);
  ShowLines(classLines_, total, params->classes);
  const std::string* headers[] = {&params->innerHeader1, &params->innerHeader2, &params->innerHeader3};
  for (size_t i = 0; i < total.headers.size(); i++) total.headers[i]->text = *headers[i];
  ShowTab(0);
}

void LeagueRewardInfoPopup::ShowTab(int32_t tab) {
  currentTab_ = tab;
  total.base->setActive(tab == 0);
  detail.base->setActive(tab != 0);
  if (tab != 0) {
    auto params = GetParam<Params>();
    int32_t first = (tab - 1) * classesOfTier;
    for (int32_t i = 0; i < int32_t(headerClasses.size()); i++)
      headerClasses[size_t(i)]->ShowClass(first + i, false, params->nameOf(first + i));
    ShowLines(rankLines_, detail, params->ranksOf(tab - 1));
  }
  auto& shown = tab == 0 ? total : detail;
  shown.content->setAnchoredPosition({shown.content->anchoredPosition().x, 0});
}

void LeagueRewardInfoPopup::OnClickTabButton(Ref<Object> button) {
  for (size_t i = 0; i < tabButtons.size(); i++) {
    if (tabButtons[i]->object() != button || !tabButtons[i]->isOn()) continue;
    UIPorts::PlaySound(SelectSound);
    if (int32_t(i) != currentTab_) ShowTab(int32_t(i));
  }
}
