/*
 * Fills six league popups from their parameters at the moment they are built. Each OnBuild lets
 * its base class build first, then reads its own Params and, if there are none, leaves the layout
 * as it is. The leader card and the reversal also start an animation and lock the popup while it
 * plays.
 */
#include "leagues/league_popups.h"

#include "foundation/format.h"
#include "foundation/string.h"
#include "wallet/special_user_control.h"

COMPONENT(LeagueLeaderCardPopup)
COMPONENT(LeagueRankingReversalPopup)
COMPONENT(StarLeagueRankingPopup)
COMPONENT(StarLeagueFeePlayPopup)
COMPONENT(GiveHeadphonePopup)
COMPONENT(TakeHeadphonePopup)

namespace {

const Layouts::For<LeagueLeaderCardPopup> leaderCard{"Prefabs/Popup/Custom/Popup_League_LeaderCard"};
const Layouts::For<LeagueRankingReversalPopup> reversal{"Prefabs/Popup/Custom/Popup_League_Ranking_Reversal"};
const Layouts::For<StarLeagueRankingPopup> result{"Prefabs/Popup/Custom/Popup_StarLeague_Ranking"};
const Layouts::For<StarLeagueFeePlayPopup> fee{"Prefabs/Popup/Custom/Popup_StarLeague_FeePlay"};
const Layouts::For<GiveHeadphonePopup> given{"Prefabs/Popup/Custom/Popup_Give_Headphone"};
const Layouts::For<TakeHeadphonePopup> taken{"Prefabs/Popup/Custom/Popup_Take_Headphone"};

}  // namespace

void LeagueLeaderCardPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  profile->UpdateFace(params->profilePath, false);
  nickname->SetNickName(SpecialUserControl::GetNickNameParam(params->nickname, params->specialUserCode));
  // Either the score or the text for no record is visible, never both; a score of 0 counts as no
  // record.
  bool hasScore = params->score >= 1;
  score->object()->setActive(hasScore);
  noRecord->object()->setActive(!hasScore);
  score->text = Grouped(params->score);
  noRecord->text = params->noRecord;
  prevCard->Refresh(params->prevCardParams);
  nextCard->Refresh(params->nextCardParams);
  Play(0);
  LockWhilePlaying();
}

void LeagueRankingReversalPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  highItem->Refresh(params->highItemParams);
  lowItem->Refresh(params->lowItemParams);
  Play(0);
  LockWhilePlaying();
}

void StarLeagueRankingPopup::OnBuild() {
  Super::OnBuild();
  if (auto params = GetParam<Params>()) rankingItem->Refresh(params->itemParams);
}

void StarLeagueFeePlayPopup::OnBuild() {
  constexpr int32_t rhythmPoint = 3;
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  if (cashTypeSprites && cashTypeImage) {
    // Sprite 1 is the one for rhythm points, sprite 0 serves any other way of paying.
    auto picture = cashTypeSprites->GetSprite(params->paymentCat == rhythmPoint ? 1 : 0);
    if (!picture) return;
    cashTypeImage->sprite = picture;
  }
  priceText->text = std::to_string(params->price);
}

void GiveHeadphonePopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  scrollHeader->text = params->scrollHeader;
  auto& places = params->itemParams;
  int32_t mine = 0;
  // The layout has a fixed number of rows. Those without a place are hidden by their parent, and
  // places beyond the last row aren't shown.
  for (size_t i = 0; i < items.size(); i++) {
    bool isUsed = i < places.size();
    items[i]->object()->parent()->setActive(isUsed);
    if (!isUsed) continue;
    // Here the type Degrade marks somebody whom the player has overtaken, and My the player. Just
    // these two get an arrow, turned opposite ways, and only the overtaken get the headphone and
    // its plus.
    bool isOvertaken = places[i].type == RankingType::Degrade, isMine = places[i].type == RankingType::My;
    // The lists of parts run parallel to `items`; at() throws if a layout gives fewer of them.
    status.at(i)->setActive(isOvertaken || isMine);
    status[i]->setLocalRotation(Quat::degrees({0, 0, isOvertaken ? -90. : 90.}));  // the arrow lies on its side
    headphoneIcons.at(i)->setActive(isOvertaken);
    plus.at(i)->setActive(isOvertaken);
    items[i]->Refresh(places[i]);
    if (isMine) mine = int32_t(i);
  }
  // 1 is the top of the list and 0 its end. With five places and the player at index 1 it scrolls
  // to 1 - 1/4 = 0.75. A single place is left out, as it would divide by zero; without a row of
  // the player's, the list stays at the top.
  if (places.size() > 1) rankingScroller->setNormalized({0, 1 - float(mine) / float(places.size() - 1)});
}

void TakeHeadphonePopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  profile->UpdateFace(params->profilePath, false);
  nickname->text = params->nickname;
  headphone->text = "+" + Grouped(params->headphone);
}
