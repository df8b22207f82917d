#pragma once
#include "app/popups/popup.h"
#include "carddata/widgets/artist_items.h"
#include "carddata/widgets/card_view.h"
#include "foundation/types.h"

// "Custom/Popup_SelectCard_Artist": cards under the names of their artists. Whoever opens it fills the items.
class SelectCardPopup : public Popup {
 public:
  struct Params : PopupParams {
    int32_t itemCount = 0;
    std::function<bool(int32_t index)> continuesArtist;  // whether the card shows the same artist as the one before
    std::function<void(Ref<Popup>, int32_t index, Ref<Object> item)> createItemCallback, profileClickedCallback;
    std::function<void(Ref<Popup>, int32_t index, Ref<EachArtist>)> createArtistCallback;
  };

  void Show() override;  // all of it; it keeps its result
  void Hide() override;
  void OnBuild() override;
  void OnClose() override;
  void OnClickItem(Ref<Object> item);

  Ref<Object> itemBase, itemType;
  Ref<EachArtist> eachArtist;
  Ref<Object> contents;  // what scrolls
  int32_t itemColumnCount = 0;
  Vec2 itemInterval;
  float artistIntervalY = 234;  // from one artist to the next
  float defaultContentsHeight = 0, defaultItemBasePosY = 0, defaultArtistBasePosY = 0;
  FIELDS(SelectCardPopup, Popup, itemBase, itemType, eachArtist, contents, itemColumnCount, itemInterval,
         artistIntervalY, defaultContentsHeight, defaultItemBasePosY, defaultArtistBasePosY, OnClickItem)

 private:
  ArtistItems items_;
};

// One of its items. A card that opens later is locked until then, and says how long.
class SelectCardItem : public View {
 public:
  void UpdateCard(const CardSmallViewParams&);
  void UpdateLock(DateTime openingDate, const std::string& localeRemain);  // {0}: days, {1}: the time beside them

  void eachFrame() override;
  Ref<Button> baseButton;
  Ref<CardSmallView> cardView;
  Ref<Object> lockObject;
  Ref<Label> remainText;
  FIELDS(SelectCardItem, View, baseButton, cardView, lockObject, remainText)

 private:
  std::optional<DateTime> openingDate_;
  std::string localeRemain_;
  int64_t shownSeconds_ = -1;

  void Refresh() override;
};
