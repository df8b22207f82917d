#include "leagues/reward_items.h"

#include "content/managed.h"
#include "foundation/format.h"

COMPONENT(RewardItems)

namespace {

constexpr int32_t badges = 3;

std::string Range(int32_t from, int32_t to, std::string_view unit) {
  if (from == to) return fmt::format("{}{}", to, unit);
  return fmt::format("{0}<size=18>{2} ~ </size>{1}<size=18>{2}</size>", from, to, unit);
}

// Places begin after the lower bound; equal bounds are one place.
std::string RankText(const RewardItems::Params& p) {
  if (p.rankGradeMax < 1) return p.rankRangeMax > 0 ? Range(p.rankRangeMin, p.rankRangeMax, "%") : "";
  if (p.rankGradeMin == p.rankGradeMax) return std::to_string(p.rankGradeMax);
  return fmt::format("{}<size=18> ~ </size>{}", p.rankGradeMin + 1, p.rankGradeMax);
}

}  // namespace

void RewardItems::Refresh(const Params& p) {
  bool isTop = p.rankGradeMax >= 1 && p.rankGradeMax <= badges;
  rankTop->setActive(isTop);
  rankOther->setActive(!isTop);
  if (isTop) {
    rankImage->sprite = rankSprites->GetSprite(p.rankGradeMax - 1);
    lightImage->sprite = lightSprites->GetSprite(p.rankGradeMax - 1);
    rankNumber->text = std::to_string(p.rankGradeMax);
  } else {
    rankText->text = RankText(p);
  }

  itemCount_ = p.itemCount;
  itemDoneCount_ = 0;
  for (size_t i = 0; i < rewardItem.size(); ++i) {
    bool isUsed = int32_t(i) < itemCount_ && i < rewardIcons.size() && i < rewardValues.size();
    rewardItem[i]->setActive(isUsed);
    if (isUsed) ShowItem(i, p.rewardIconPath.at(i), p.rewardValue.at(i));
  }
}

// Icon and amount stand side by side in the middle of their place.
void RewardItems::ShowItem(size_t index, const Shared<DownloadPath>& path, int32_t value) {
  auto shown = [self = Ref<RewardItems>(this), index, value](bool isOk, auto) {
    if (!self) return;
    auto icon = self->rewardIcons[index];
    auto text = self->rewardValues[index];
    icon->object()->setActive(isOk);
    text->object()->setActive(isOk && value >= 1);
    if (!isOk) return;
    text->text = Text::Format("X {0:N0}", value);
    double textWidth = value >= 1 ? text->preferredWidth() : 0, iconWidth = icon->object()->rect().width;
    icon->object()->setAnchoredPosition({-textWidth / 2, 0});
    if (textWidth > 0) text->object()->setAnchoredPosition({iconWidth / 2, 0});
    ++self->itemDoneCount_;
  };
  WWWManaged::SetCdnTexture(rewardIcons[index], path, nullptr, shown, false);
}

bool RewardItems::IsDone() const { return !object()->activeInHierarchy() || itemDoneCount_ == itemCount_; }
