#pragma once
#include "app/popups/popup.h"

// "Custom/Popup_FavoriteMusic": the player chooses how songs or groups stand in the list, or which of them. A choice
// closes it.
class FavoriteMusicPopup : public Popup {
 public:
  struct Params : PopupParams {
    std::vector<std::string> tabNames;  // groups, songs
    int32_t sortType = 0;               // what is chosen now
    bool isSameType = false;            // false: any choice counts as a change
    std::string filterText, descText;
    std::function<void()> closing;  // with a choice
  };
  struct Result : PopupResult {
    bool isChanged = false;
    int32_t sortType = -1;
    void Clear() override { *this = {}; }
  };

  struct Menu {
    Ref<Button> button;
    std::vector<Ref<Label>> texts;  // of both looks
    Ref<Object> selected;
    GROUP_FIELDS(Menu, button, texts, selected)
  };
  std::vector<Menu> albumMenus, musicMenus;
  Ref<Object> albumContents, musicContents;
  struct TabButton {
    Ref<Object> selected;
    Ref<Label> title;
    GROUP_FIELDS(TabButton, selected, title)
  };
  std::vector<TabButton> tabButtons;  // groups, songs
  Ref<Label> filterText, descText;

  // What a choice is called, also on the screen; empty: the player can't choose it here.
  static std::string TextOf(int32_t sortType);

  void OnBuild() override;
  Shared<PopupResult> AllocResultType() override { return std::make_shared<Result>(); }

  void OnChangeTab(int32_t index);
  void OnAlbumMenus(int32_t place), OnMusicMenus(int32_t place);  // the place within the page
  FIELDS(FavoriteMusicPopup, Popup, albumMenus, musicMenus, albumContents, musicContents, tabButtons, filterText,
         descText, OnChangeTab, OnAlbumMenus, OnMusicMenus)

 private:
  void ChangeTab(int32_t index);
  void Confirm(int32_t sortType);
};
