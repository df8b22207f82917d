#pragma once
#include "app/popups/popup.h"
#include "content/types.h"
#include "ui/list/recycling_list.h"

class MusicBattleRewardIconView : public View {
 public:
  struct Params {
    Shared<DownloadPath> icon;
    std::string quantity;
  };
  Ref<RawImage> iconImage;
  Ref<Label> quantity;
  using View::Refresh;
  void Refresh(const Params&);  // without an icon it is hidden
  FIELDS(MusicBattleRewardIconView, View, iconImage, quantity)
};

class MusicBattleRewardItemView : public View {
 public:
  struct Params {
    std::array<MusicBattleRewardIconView::Params, 3> icons;
    std::string winText;
  };
  std::vector<Ref<MusicBattleRewardIconView>> items;
  Ref<Label> winText;
  using View::Refresh;
  void Refresh(const Params*);  // null: the place is empty
  FIELDS(MusicBattleRewardItemView, View, items, winText)
};

class MusicBattleRewardCellView : public ListCell {
 public:
  Ref<MusicBattleRewardItemView> leftItem, rightItem;
  FIELDS(MusicBattleRewardCellView, ListCell, leftItem, rightItem)
};

// "Custom/Popup_MusicBattle_Reward": what the season gives for its wins, in two columns.
class MusicBattleRewardPopup : public Popup, public ListSource {
 public:
  enum class EVENT : int32_t { Help };
  struct Params : PopupParams {
    std::string rankingRewardText;
    std::vector<MusicBattleRewardItemView::Params> rows;  // the most wins first
  };
  Ref<Label> tapText;
  Ref<RecyclingList> scroller;
  Ref<MusicBattleRewardCellView> cell;

  void OnBuild() override;
  void OnHelp() { DoEvent(EVENT::Help); }
  int GetNumberOfCells(RecyclingList&) override;
  double GetCellViewSize(RecyclingList&, int) override { return cell->object()->rect().height; }
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;
  FIELDS(MusicBattleRewardPopup, Popup, tapText, scroller, cell, OnHelp)
};
