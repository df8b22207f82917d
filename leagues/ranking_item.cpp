#include "leagues/ranking_item.h"

#include "foundation/format.h"
#include "foundation/log.h"
#include "foundation/string.h"
#include "leagues/arena/arena_tables.h"
#include "leagues/vimbrel/vimbrel_league_control.h"
#include "leagues/weekly/league_tables.h"
#include "wallet/rewards/providable_item_control.h"
#include "wallet/special_user_control.h"

COMPONENT(RankingLook)
COMPONENT(RankingItem)

namespace {

constexpr int32_t laurels = 3;

void SetActive(const Ref<Object>& object, bool isActive) {
  if (object) object->setActive(isActive);
}
void ShowText(const Ref<Label>& label, bool isShown, const std::string& text) {
  if (!label) return;
  label->object()->setActive(isShown);
  if (isShown) label->text = text;
}

}  // namespace

// --- The reward

void RankingItem::RewardObj::SetReward(PaymentCash::TYPE kind, int32_t quantity) const {
  for (size_t i = 0; i < rewardObj.size(); i++) rewardObj[i]->setActive(i == size_t(kind));
  if (!quantityText) return;
  quantityText->object()->setActive(true);
  quantityText->text = quantity < 1 ? "" : "X " + Grouped(quantity);
}
void RankingItem::RewardObj::SetReward(PaymentCategory category, int32_t quantity) const {
  SetReward(PaymentCash::GetPaymentCashType(category), quantity);
}

void RankingItem::ShowReward() const {
  if (param_.place == PLACE::WORLD_RECORD) return;
  bool isOfWeek = param_.place == PLACE::LOBBY_RANK && param_.rewardInfo;
  bool isOfArena = param_.place == PLACE::LOBBY_RANK_ARENA && param_.rewardArenaInfo;
  SetActive(reward.parentObj, isOfWeek || isOfArena);
  if (isOfWeek) {
    using namespace ProvidableItemControl::ProvidableCash;
    reward.SetReward(GetProvidableCashType(param_.rewardInfo->ItemType()), param_.rewardInfo->Quantity());
  } else if (isOfArena) {
    reward.SetReward(param_.rewardArenaInfo->ItemCategory(), param_.rewardArenaInfo->RewardValue());
  }
}

// --- The row

void RankingItem::whenCreated() {
  Super::whenCreated();
  originOffsetMin_ = object()->offsetMin();
  originOffsetMax_ = object()->offsetMax();
}

RankingItem::Params& RankingItem::GetParam() {
  Params kept;
  kept.place = param_.place;
  kept.leagueType = param_.leagueType;
  kept.isTransformRefresh = param_.isTransformRefresh;
  kept.rewardInfo = param_.rewardInfo;
  kept.rewardVimbrelLeagueInfo = param_.rewardVimbrelLeagueInfo;
  kept.rewardArenaInfo = param_.rewardArenaInfo;
  kept.rate = param_.rate;
  kept.isMy = param_.isMy;
  kept.isPromote = param_.isPromote;
  return param_ = std::move(kept);
}

void RankingItem::ShowRank(RankingLook& look) const {
  int32_t rank = param_.rank;
  double rate = param_.rate;
  bool isTop = rank >= 0 && rank < laurels;
  if (look.noRanking) look.noRanking->object()->setActive(rank < 0);
  for (size_t i = 0; i < look.laurel.size(); i++) look.laurel[i]->setActive(int32_t(i) == rank);
  bool isInPercent = rate > 0 && rank > VimbrelLeagueControl::RankingSeparate;
  ShowText(look.count, rank >= laurels || (isTop && param_.place == PLACE::WORLD_RECORD),
           isInPercent ? fmt::format("{:.1f}<size=20>%</size>", rate) : Grouped(int64_t(rank) + 1));
  SetActive(look.effect1stObj, rank == 0 && param_.is1stEffect);
  if (rank == 0) SetActive(look.myBackground, param_.isMy);
  if (isTop && param_.isPromote) SetActive(look.promoteBackground, true);
}

void RankingItem::Refresh(const Params& params) {
  if (&params != &param_) param_ = params;
  constexpr size_t types = 4;
  auto type = size_t(param_.type);
  if (typeList.size() == types && type < types) {
    for (auto& look : typeList) look->object()->setActive(false);
    auto& look = *typeList[type];
    look.object()->setActive(true);
    ShowRank(look);
    if (look.emblem) {
      look.emblem->object()->setActive(param_.emblemPath != nullptr);  // whoever shows no card has none
      look.emblem->UpdateEmblem(param_.emblemPath, Emblem::DIRECTION::Center);
    }
    if (look.nickname)
      look.nickname->SetNickName(SpecialUserControl::GetNickNameParam(param_.nickname, param_.specialUserCode));
    bool hasScore = param_.score > 0 || param_.noRecord.empty();
    ShowText(look.score, hasScore, Grouped(param_.score));
    ShowText(look.noRecord, !hasScore, param_.noRecord);
  } else if (param_.place != PLACE::WORLD_RECORD) {
    DebugX::LogError("Ranking Item 인스펙터 할당이 맞지 않습니다. 확인해주세요.");
  }

  if (profile) profile->UpdateFace(param_.profilePath, false);
  if (card) {
    ShowReward();
    card->object()->setActive(param_.cardParams.photoPath != nullptr);
    if (param_.cardParams.photoPath) card->Refresh(param_.cardParams);
  }
  if (!param_.isTransformRefresh) return;
  object()->setOffsetMin(originOffsetMin_);
  object()->setOffsetMax(originOffsetMax_);
}

void RankingItem::OnPress() { DoEvent(EVENT::PRESS, int64_t(param_.rank)); }
