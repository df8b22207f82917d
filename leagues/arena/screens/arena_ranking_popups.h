#pragma once
#include "data/records/league.h"
#include "leagues/league_popups.h"
#include "ui/sprites.h"
#include "ui/widgets/symbol_label_item.h"

// Places in the arena.

class ArenaRankingPopup : public Popup {  // "Custom/Popup_Arena_League_Ranking": how it ended
 public:
  struct Params : PopupParams {
    ArenaWeeklyClass arenaType{};
    std::function<void(Ref<ArenaRankingPopup>)> onClickedItemHandler;  // at each touch of a button
    int32_t myRank = -1, slotIndex = -1;                               // the player's rank, and his row
    std::vector<RankingItemParams> topRankingParams, rankingItemParams;
  };
  void OnBuild() override;
  bool OnClickOverride(Ref<Object>) override;
  void OnBack() override;
  void TouchLock(bool isLocked);

  Ref<SpritesComponent> trophySprits;  // by ArenaWeeklyClass
  Ref<SymbolLabelItem> trophy;
  Ref<Object> rankedTopEffect, touchLock;
  std::vector<Ref<RankingItem>> topRankingItems, rankingItems;
  FIELDS(ArenaRankingPopup, Popup, trophySprits, trophy, rankedTopEffect, touchLock, topRankingItems, rankingItems)

 private:
  void JumpToDataIndex(int32_t dataIndex);
  void CelebrateFirstPlace();
};

class ArenaRankingReversalPopup : public LeagueMomentPopup {  // "Custom/Popup_Arena_Ranking_Reversal": the player has
 public:                                                      // overtaken somebody
  struct Params : PopupParams {
    RankingItemParams highItemParams, lowItemParams;
    std::string detail;
  };
  void OnBuild() override;
  void WhenShown() override { upArrowObj->setActive(true); }

  Ref<RankingItem> highItem, lowItem;
  Ref<Object> upArrowObj;
  Ref<Label> detail;
  FIELDS(ArenaRankingReversalPopup, LeagueMomentPopup, highItem, lowItem, upArrowObj, detail)
};

class ArenaSelectMusicPopup : public Popup {  // "Custom/Popup_Arena_SelectMusic": for which league the next play counts
 public:
  struct Params : PopupParams {
    std::vector<std::string> buttonNames;
  };
  void OnBuild() override;
  bool OnClickOverride(Ref<Object>) override;
  void OnBack() override;
  void OnSelect(Ref<Object>);  // "ArenaSelect" or "StandardSelect"

  struct SelectButtons {
    Ref<Object> normal, selected;
    std::vector<Ref<Label>> title;
    GROUP_FIELDS(SelectButtons, normal, selected, title)
  };
  std::vector<SelectButtons> selectButton;  // arena, standard
  FIELDS(ArenaSelectMusicPopup, Popup, selectButton, OnSelect)
};
