#include "events/pass/pass_params.h"

#include "app/texts/date_text.h"
#include "app/texts/locale.h"
#include "events/hub/event_management_control.h"
#include "foundation/format.h"
#include "net/time_control.h"

namespace {

using PassParams::Pass;
using SLOT_TYPE = StarPassTierRewardItemView::SLOT_TYPE;

SLOT_TYPE SlotOf(const StarPassControl::DataInfo& pass, int16_t tier, bool premium) {
  using enum StarPassControl::STARPASS_REWARD_STATE_TYPE;
  switch (pass.GetRewardState(premium, tier)) {
    case Lock:
      return SLOT_TYPE::LOCK;
    case Complete:
      return SLOT_TYPE::CLREAR;
    case ActiveReward:
      return SLOT_TYPE::NEW;
    default:
      return SLOT_TYPE::EMPTY;
  }
}

StarPassTierRewardItemView::Params ItemOf(const StarPassControl::DataInfo& pass, int16_t tier, bool premium) {
  StarPassTierRewardItemView::Params item;
  item.isOpen = premium || pass.CurrentStarPassTier() >= tier;
  auto* reward = pass.GetReward(tier);
  if (premium && reward && reward->premiumData) {
    item.rewardPath = reward->premiumData->PremiumPassitemIcon();
    item.rewardText = reward->premiumData->PremiumPassQuantity().value_or(0);
    item.slotType = pass.IsPremium() ? SlotOf(pass, tier, true) : SLOT_TYPE::LOCK;
    if (!pass.IsPremium()) item.toastMessage = T(181450046);
  }
  if (!premium && reward && reward->freeData && reward->freeData->FreePassRewardQuantity()) {
    item.rewardPath = reward->freeData->FreePassitemIcon();
    item.rewardText = *reward->freeData->FreePassRewardQuantity();
    item.slotType = SlotOf(pass, tier, false);
  }
  return item;
}

StarPassTierRewardView::Params TiersOf(const Pass& pass, const PassParams::Handlers& handlers) {
  StarPassTierRewardView::Params tiers;
  tiers.maxTierCount = pass->PassMaxTier();
  tiers.currentTier = pass->CurrentStarPassTier();
  tiers.tierTitle = T(181450018);
  tiers.tierRewardAllText = T(181450006);
  tiers.premiumPassText = T(181450008);
  tiers.freePassText = T(181450009);
  tiers.isBought = pass->IsPremium();
  tiers.buyPassText = T(tiers.isBought ? 181450012 : 181450011);
  tiers.isNew = pass->IsStarPassReward();
  tiers.highlightGoodsTitle = Text::Format(T(tiers.isBought ? 181450045 : 181450010), pass->HighlightLevel());
  auto* highlight = pass->GetReward(pass->HighlightLevel());
  if (highlight && highlight->premiumData) tiers.highlightGoodsPath = highlight->premiumData->PreviewImagPath();
  tiers.getItem = [pass](int16_t tier, bool premium) { return ItemOf(*pass, tier, premium); };
  tiers.take = handlers.take;
  return tiers;
}

MissionItem::Params RowOf(const PassMissionControl::MissionInfoData& mission, const PassParams::Handlers& handlers) {
  auto data = mission.GetData();
  MissionItem::Params row;
  row.title = data->Name();
  row.detail = data->Description();
  row.progress = mission.info.progress;
  row.max = data->ClearValue();
  row.iconPath = data->ItemIcon();
  row.itemName = data->ItemName();
  row.itemValue = data->RewardQuantity();
  row.status = mission.info.status;
  if (data->detailData) row.missionIcon = data->detailData->Type();
  row.inCompleteLocale = T(40103089);
  row.receiptLocale = T(40103090);
  row.clickedCallback = [click = handlers.clickMission, id = mission.info.progressId](auto button) {
    click(id, button);
  };
  return row;
}

StarPassMissionView::Params MissionsOf(const StarPassControl::DataInfo& pass, int16_t tab,
                                       const PassParams::Handlers& handlers) {
  StarPassMissionView::Params view;
  view.selectToggle = tab;
  for (auto& [key, list] : pass.MissionData)
    view.tabs.push_back({key == 0 ? T(181450013) : Text::Format(T(181450014), key), pass.GetMissionNewCheck(key),
                         key > 0 && list.empty()});
  for (auto& mission : pass.MissionData.at(tab)) view.missions.push_back(RowOf(mission, handlers));
  view.ClickWeeklyCallBack = handlers.clickTab;
  return view;
}

}  // namespace

std::string PassParams::TermOf(const StarPassControl::AssetData& pass) {
  auto term = pass.DisplayPassEventTerm();
  auto start = DateText(term.StartAt(), T(21705010));
  return term.EndAt() == DateLast ? start : start + " " + TimeControl::EndTimeFormat(term.EndAt(), false, true);
}
std::string PassParams::RemainFormatOf(const StarPassControl::AssetData& pass) {
  return T(pass.DisplayPassEventTerm().EndAt() == DateLast ? 40405009 : 40405001);
}

Shared<StarPassPopup::Params> PassParams::Of(const Pass& pass, int16_t missionTab, const Handlers& handlers) {
  if (!pass || !pass->MissionData.contains(missionTab)) return nullptr;
  auto params = std::make_shared<StarPassPopup::Params>();
  auto event = EventManagementControl::Find(EventManagementType::STARPASS, int16_t(pass->StarPassID()));
  params->title = event ? event->EventName() : "";
  params->seasonEndTime = TermOf(*pass->GetData());
  params->remainString = RemainFormatOf(*pass->GetData());
  params->endAt = pass->GetData()->DisplayPassEventTerm().EndAt();
  params->tierLevel = pass->CurrentStarPassTier();
  params->tierGauge = pass->StarPassExperienceGaugeValue();
  params->pointTitle = T(181450001);
  params->pointText = Text::Format(T(181450002), pass->CurretnPoint(), pass->NextPoint());
  params->tierBuyBtnText = T(181450003);
  params->menuTitle = {T(181450004), T(181450005)};
  params->menuNewMark = {StarPassControl::StarPassRewardNewMark(pass->StarPassID()),
                         StarPassControl::IsTotalMissionNewCheck(pass->StarPassID())};
  params->tierRewardParams = TiersOf(pass, handlers);
  params->missionParams = MissionsOf(*pass, missionTab, handlers);
  return params;
}
