#pragma once
#include "app/popups/popup.h"
#include "data/records/league.h"
#include "ui/sprites.h"
#include "ui/widgets/symbol_label_item.h"

// "Custom/Popup_Arena_Join": the player's last week, and what it takes to enter the arena.

class ArenaJoinMyResultView : public View {
 public:
  void SetMyResult(LeagueWeeklyClass, int32_t rank, int64_t score);

  Ref<SpritesComponent> leagueClassSprites;  // by class
  Ref<SymbolLabelItem> leagueTrophy;
  Ref<Label> titleText, rankText, scoreText;
  FIELDS(ArenaJoinMyResultView, View, leagueClassSprites, leagueTrophy, titleText, rankText, scoreText)
};

class ArenaJoinConditionView : public View {
 public:
  void SetJoinCondition(LeagueWeeklyClass);

  Ref<SpritesComponent> arenaClassSprites;  // by ArenaWeeklyClass
  Ref<SymbolLabelItem> trophy;
  Ref<Label> titleText, infoTitleText, infoConditionText, joinCostTitleText, joinGiftTitleText;
  Ref<SymbolLabelItem> joinCostItem1, joinCostItem2, joinGiftItem1, joinGifttem2;
  Ref<Object> joinCostPlusObj, joinGiftPlusObj;
  FIELDS(ArenaJoinConditionView, View, arenaClassSprites, trophy, titleText, infoTitleText, infoConditionText,
         joinCostTitleText, joinGiftTitleText, joinCostItem1, joinCostItem2, joinGiftItem1, joinGifttem2,
         joinCostPlusObj, joinGiftPlusObj)
};

class ArenaJoinPopup : public Popup {
 public:
  struct Params : PopupParams {
    LeagueWeeklyClass myClass{}, lastClass{};  // now, and last week
    int32_t myRankNum = 0;
    int64_t myScore = 0;
  };
  void OnBuild() override;
  void OnHelp();

  Ref<ArenaJoinMyResultView> myResultView;
  Ref<ArenaJoinConditionView> arenaJoinConditionView;
  Ref<Label> explanationMessage;
  FIELDS(ArenaJoinPopup, Popup, myResultView, arenaJoinConditionView, explanationMessage, OnHelp)
};
