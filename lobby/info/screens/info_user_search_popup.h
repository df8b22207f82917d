#pragma once
#include "app/players/nick_name.h"
#include "app/players/profile.h"
#include "app/popups/input_popup.h"
#include "ui/list/recycling_list.h"

// A player who was found.
class UserSearchItemView : public ListCell {
 public:
  struct Params {
    Shared<DownloadPath> profilePath;
    std::string nickname;
    std::function<void()> onClickSlot;
  };
  void Refresh(const Params&);
  void OnClick();

  Ref<Profile> profile;
  Ref<NickName> nickname;
  FIELDS(UserSearchItemView, ListCell, profile, nickname, OnClick)

 private:
  Params paramBuffer_;
};

// "Custom/Popup_Info_UserSearch": a name to look for, and who has one like it.
class InfoUserSearchPopup : public InputPopup, public ListSource {
 public:
  struct Params : InputPopupParams {
    std::string searchViewDefaultText;  // while nobody is listed
  };

  void RefreshScroller(std::vector<UserSearchItemView::Params>);

  void Show() override;  // all of it
  void Hide() override;
  void OnBuild() override;
  int GetNumberOfCells(RecyclingList&) override { return int(itemParamList_.size()); }
  double GetCellViewSize(RecyclingList&, int) override { return cellSpace; }
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;

  Ref<RecyclingList> list;
  Ref<UserSearchItemView> cell;
  float cellSpace = 0;
  Ref<Label> searchViewDefaultText;
  Ref<Object> nobody;  // holds that text
  FIELDS(InfoUserSearchPopup, InputPopup, list, cell, cellSpace, searchViewDefaultText, nobody)

 private:
  std::vector<UserSearchItemView::Params> itemParamList_;
};
