#include "leagues/arena/screens/arena_view.h"

COMPONENT(ArenaView)

void ArenaView::Refresh(const Params& p) {
  param_ = p;
  bool isIn = p.isArenaMyEnterState;
  for (size_t i = 0; i < enableRanking.size(); i++) enableRanking[i]->setActive((i == 1) == isIn);
  if (isIn) {
    const std::pair<Ref<Label>, const std::string*> texts[] = {
        {myRankHeader,      &p.myRankHeader      },
        {myRank,            &p.myRank            },
        {micHeader,         &p.micHeader         },
        {micReceive,        &p.micReceive        },
        {micGiftBtnText,    &p.micGiftBtnText    },
        {totalScoreHeader,  &p.totalScoreHeader  },
        {totalScore,        &p.totalScore        },
        {rewardInfoBtnText, &p.rewardInfoBtnText },
        {rankingHeader,     &p.arenaRankingHeader}
    };
    for (auto& [label, text] : texts) label->text = *text;
    SetData(p);
    arenaRecord->Refresh(p.recordParam);
    if (p.ranking1stParam) topItem->Refresh(*p.ranking1stParam);
  } else {
    infoMessage->text = p.infoMessage;
    infoBtnText->text = p.infoBtnText;
    noRankingMessage->text = p.noRankingMessage;
    btnOKText->text = p.btnOKText;
    btnOk->setInteractable(p.isArenaJoin);
  }
  ShowMic(p.isArenaMicRefresh);
  SetRemainingTime(p);
}

void ArenaView::ShowMic(bool canBeTaken) {
  param_.isArenaMicRefresh = canBeTaken;
  btnMic->setInteractable(canBeTaken);
  newMarkMic->setActive(canBeTaken);
  DoEvent(EVENT::UseReceiveMic, canBeTaken);
}

void ArenaView::EachSecond(DateTime now) {
  if (!param_.isArenaMyEnterState || !param_.micRefreshTimeFunc || now >= param_.leagueEndTime) return;
  bool waits = IsMicWaiting(now, param_.micRefreshTimeFunc(), param_.Impossible_micRefreshTime);
  if (waits != param_.isArenaMicRefresh) ShowMic(waits);
}
