#include "store/points/point_reward_item_view.h"

#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "foundation/format.h"
#include "foundation/time.h"
#include "net/time_control.h"
#include "ui/ports.h"

COMPONENT(PointReward)
COMPONENT(PointRewardItemView)

std::string PointRewardGagueTimeSetting(int32_t index) {
  using namespace std::chrono;
  auto reward = PointRewardControl::FindDisplayIndex(index);
  if (!reward) return "";
  auto left = TimeExtension::MsToDateTime(reward->EndAt()) - TimeControl::CurrentTime();
  if (left <= TimeSpan::zero()) return "";
  auto seconds = duration_cast<std::chrono::seconds>(left).count();
  constexpr int64_t day = 86'400;
  return Text::Format(LocaleControl::GetString(181470005), seconds / day,
                      fmt::format("{:02}:{:02}:{:02}", seconds % day / 3600, seconds % 3600 / 60, seconds % 60));
}

PointRewardItemView::Params PointRewardGagueParamsSetting() {
  PointRewardItemView::Params params{LocaleControl::GetString(181470001), LocaleControl::GetString(181470004), {}};
  auto& points = PointRewardControl::CurrentPoint();
  for (auto& reward : PointRewardControl::DisplayList_CurrentMenu()) {
    auto held = points.find(reward->Code());
    params.gauges.push_back({
        .rewardDec = fmt::format("<color=#{}>{}</color>", reward->model->pointColor,
                                 LocaleControl::GetString(reward->RewardName())),
        .gagueColor = reward->PointColor,
        .timeText = PointRewardGagueTimeSetting(int32_t(params.gauges.size())),
        .currentPoint = held == points.end() ? 0 : held->second,
        .maxPoint = reward->PointMaximum(),
    });
  }
  return params;
}

void PointRewardItemView::Tell(EVENT event) const {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  DoEvent(event);
}

Ref<PointReward> PointRewardItemView::SlotOf(size_t gauge) const {
  auto count = paramBuffer.gauges.size();
  auto slot = gauge + count - 1;
  return count <= 2 && gauge < count && slot < slots.size() ? slots[slot] : nullptr;
}

void PointRewardItemView::Refresh() {
  title->text = paramBuffer.title;
  rewardTitle->text = paramBuffer.rewardTitle;
  auto& gauges = paramBuffer.gauges;
  if (gauges.empty() || gauges.size() > 2) return;
  for (auto& slot : slots) slot->object()->setActive(false);
  rewardDec->text = gauges[0].rewardDec;
  if (gauges.size() == 2) rewardDec->text += "\n" + gauges[1].rewardDec;
  for (size_t i = 0; i < gauges.size(); i++) {
    auto slot = SlotOf(i);
    auto& gauge = gauges[i];
    if (!slot) continue;
    slot->object()->setActive(true);
    slot->timeText->text = gauge.timeText;
    slot->currentPoint->text = std::to_string(gauge.currentPoint);
    slot->maxPoint->text = fmt::format("/{}", gauge.maxPoint);
    slot->maxPoint->color = slot->fill->color = gauge.gagueColor;
    slot->bar->set(gauge.maxPoint > 0 ? float(gauge.currentPoint) / float(gauge.maxPoint) : 1, false);
  }
}

void PointRewardItemView::eachFrame() {
  constexpr double interval = 0.5;
  if (Time::unscaledNow() - checked_ < interval) return;
  checked_ = Time::unscaledNow();
  auto& shown = PointRewardControl::DisplayList_CurrentMenu();
  if (shown.empty()) return object()->setActive(false);
  if (paramBuffer.gauges.empty()) return;
  if (PointRewardControl::IsUpdateDisplayList()) {
    PointRewardControl::UpdateDisplayList();
    return DoEvent(EVENT::REFRESH);
  }
  for (size_t i = 0; i < shown.size(); i++) {
    auto slot = SlotOf(i);
    if (!slot) continue;
    slot->timeText->text = PointRewardGagueTimeSetting(int32_t(i));
    // Each fetch stops the player for a moment: one for a reward that has ended, or never does, is enough.
    if (slot->timeText->text.empty() && refreshedFor_.insert(shown[i]->Code()).second) return DoEvent(EVENT::REFRESH);
  }
}
