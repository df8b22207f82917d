#pragma once
#include "app/popups/popup.h"
#include "app/popups/popup_items.h"
#include "carddata/widgets/artist_items.h"

// "Custom/Popup_Info_ChangeProfileNew": pictures under the names of their artists, and for new players backgrounds.
// Whoever opens it fills the items.
class ChangeProfileNewPopup : public Popup {
 public:
  enum class TYPE : int32_t { ProfileSelect, BGSelect };

  struct Params : PopupParams {
    using OnItem = std::function<void(Ref<ChangeProfileNewPopup>, int32_t index, Ref<Object> item)>;

    int32_t profileItemCount = 0, bgItemCount = 0;
    int32_t selectedIndex = -1;
    std::string bgSelectText, bgTitle, profileTitle;
    std::function<bool(int32_t index)> artistChangeCheck;  // whether it shows the same artist as the one before
    OnItem createProfileItemCallback, createBGItemCallback, selectItemCallback, deselectItemCallback;
    OnItem profileClickedCallback, bgClickedCallback;
    std::function<void(Ref<ChangeProfileNewPopup>, int32_t index, Ref<EachArtist>)> createArtistCallback;
  };

  void SetState(TYPE);
  void SetSelectedIndex(int32_t, bool sound);
  int32_t SelectedProfileIndex() const { return selectedProfileIndex_; }  // -1: none
  Ref<Object> ProfileItem(int32_t index) const { return profiles_.Items().at(size_t(index)); }

  void Show() override;  // all of it; it keeps its result
  void Hide() override;
  void OnBack() override;
  void OnBuild() override;
  void OnClose() override;
  void OnClickProfile(Ref<Object> item);
  void OnClickBG(Ref<Object> item);

  Ref<Object> itemBase, bgItemBase;  // hold the items
  Ref<Object> profileItemType, bgItemType;
  Ref<EachArtist> eachArtist;
  std::vector<Ref<Object>> contentsItems;  // what scrolls: pictures, backgrounds
  std::vector<Ref<Object>> innerContents;  // the same two with all around them
  int32_t itemColumnCount = 0, bgColumnCount = 0;
  Vec2 itemInterval, bgItemInterval;
  float artistIntervalY = 234;  // from one artist to the next
  float defaultContentsHeight = 0, defaultItemBasePosY = 0, defaultArtistBasePosY = 0;
  Ref<Label> bgSelectText;
  FIELDS(ChangeProfileNewPopup, Popup, itemBase, bgItemBase, profileItemType, bgItemType, eachArtist, contentsItems,
         innerContents, itemColumnCount, bgColumnCount, itemInterval, bgItemInterval, artistIntervalY,
         defaultContentsHeight, defaultItemBasePosY, defaultArtistBasePosY, bgSelectText, OnClickProfile, OnClickBG)

 private:
  ArtistItems profiles_;
  PopupItems backgrounds_;
  int32_t selectedProfileIndex_ = -1;

  void Clear();
  void BuildProfiles(const Params&);
  void BuildBackgrounds(const Params&);
};
