#pragma once
#include "app/players/emblem.h"
#include "app/players/nick_name.h"
#include "app/players/profile.h"
#include "app/viewdata/params.h"
#include "carddata/widgets/card_view.h"
#include "wallet/currencies.h"

// One of the looks of a row: a usual one, the player's own, and those of the places that rise or fall.
class RankingLook : public View {
 public:
  std::vector<Ref<Object>> laurel;  // of the first three
  Ref<Label> count, noRanking;      // the place, or that there is none
  Ref<Emblem> emblem;
  Ref<NickName> nickname;
  Ref<Label> score, noRecord;
  Ref<Object> effect1stObj, myBackground, promoteBackground;
  FIELDS(RankingLook, View, laurel, count, noRanking, emblem, nickname, score, noRecord, effect1stObj, myBackground,
         promoteBackground)
};

// A player in a ranking, wherever one is shown. Whoever has a rank to reward fills `reward`.
class RankingItem : public View {
 public:
  using PLACE = RankingPlace;
  using TYPE = RankingType;
  using Params = RankingItemParams;
  enum class EVENT : int32_t { PRESS };  // with the rank

  struct RewardObj {
    Ref<Object> parentObj;
    std::vector<Ref<Object>> rewardObj;  // pictures of diamond, rhythm point, headphone and coin
    Ref<Label> quantityText;
    void SetReward(PaymentCash::TYPE, int32_t quantity) const;
    void SetReward(PaymentCategory, int32_t quantity) const;
    GROUP_FIELDS(RewardObj, parentObj, rewardObj, quantityText)
  };

  Params& GetParam();  // its record, to be filled for the next Refresh
  using View::Refresh;
  void Refresh(const Params&);
  void OnPress();

  void whenCreated() override;
  std::vector<Ref<RankingLook>> typeList;  // by TYPE; several may be the same one
  Ref<Profile> profile;
  Ref<CardSmallView> card;
  RewardObj reward;
  FIELDS(RankingItem, View, typeList, profile, card, reward, OnPress)

 private:
  Params param_;
  Vec2 originOffsetMin_, originOffsetMax_;

  void ShowRank(RankingLook&) const;
  void ShowReward() const;
};
