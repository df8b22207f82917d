#include "themes/theme_card_item.h"

#include "app/viewdata/make_params.h"
#include "cards/inventory_control.h"
#include "content/preload.h"

Shared<GroupItem> ThemeCardItem::GetGroupItem() const {
  return LiveThemeCard ? InventoryControl::FindToGroupItem(LiveThemeCard->GroupCode()) : nullptr;
}

LiveThemeFacts ThemeCardItem::Facts() const {
  LiveThemeFacts facts;
  facts.isHave = isHave;
  facts.isNew = isNew;
  if (!LiveThemeCard) return facts;
  auto& card = *LiveThemeCard;
  facts.imageSmall = card.LiveThemeImageSmall();
  facts.imageLarge = card.LiveThemeImageLarge();
  facts.removeBGImageLarge = card.RemoveBGImageLarge();
  facts.emptySmall = card.EmptyImageSmall();
  facts.emptyLarge = card.EmptyImageLarge();
  if (card.ArtistData) {
    facts.memberEmpty = card.ArtistData->SmallEmptyImagePath();
    facts.artistName = card.ArtistData->ArtistNameImagePath();
  }
  if (card.IsLiveThemeSign()) {
    facts.signSmall = card.LiveThemeSignSmallImage();
    facts.signLarge = card.LiveThemeSignLargeImage();
  }
  if (card.LiveTheme) facts.backgroundVideo = card.LiveTheme->VideoDownloadPath;
  return facts;
}

void ThemeCardItem::PreloadSmall(std::vector<Shared<DownloadPath>>& list) const {
  AssetControl::AddPathSafe(&list, isHave ? LiveThemeCard->LiveThemeImageSmall() : LiveThemeCard->EmptyImageSmall());
  if (LiveThemeCard->IsLiveThemeSign()) AssetControl::AddPathSafe(&list, LiveThemeCard->LiveThemeSignSmallImage());
}

void ThemeCardItem::PreloadLarge(std::vector<Shared<DownloadPath>>& list) const {
  auto& card = *LiveThemeCard;
  if (!isHave) return AssetControl::AddPathSafe(&list, card.EmptyImageLarge());
  bool hasVideo = card.LiveTheme && card.LiveTheme->IsLiveThemeBackgroundVideo();
  AssetControl::AddPathSafe(&list, hasVideo ? card.RemoveBGImageLarge() : card.LiveThemeImageLarge());
  if (card.ArtistData) AssetControl::AddPathSafe(&list, card.ArtistData->ArtistNameImagePath());
  if (card.IsLiveThemeSign()) AssetControl::AddPathSafe(&list, card.LiveThemeSignLargeImage());
}

Shared<ThemeCardItem> LiveThemeItem::GetLiveThemeCard(int32_t artistIndex) const {
  bool isPlace = artistIndex >= 0 && size_t(artistIndex) < ThemeCardItemList.size();
  return isPlace ? ThemeCardItemList[size_t(artistIndex)] : nullptr;
}

void LiveThemeItem::PreloadSmall(std::vector<Shared<DownloadPath>>& list) const {
  for (auto& card : ThemeCardItemList)
    if (card) card->PreloadSmall(list);
}

bool LiveThemeItem::IsHaveAny() const {
  return std::ranges::any_of(ThemeCardItemList, [](auto& card) { return card && card->isHave; });
}

std::vector<std::optional<LiveThemeCardSmallViewParams>> LiveThemeItem::SmallViewData() const {
  auto& hidden = CardControl::GetUnExposeArtistList(LiveTheme->GroupID());
  std::vector<std::optional<LiveThemeCardSmallViewParams>> views(ThemeCardItemList.size());
  for (size_t i = 0; i < views.size(); ++i) {
    auto& card = ThemeCardItemList[i];
    if (card && std::ranges::count(hidden, card->LiveThemeCard->ArtistID()) == 0)
      views[i] = ViewControl::GetSmallLiveThemeViewData(card->Facts());
  }
  return views;
}
