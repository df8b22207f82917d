#pragma once
#include "app/viewdata/facts.h"
#include "net/records.h"
#include "themes/live_theme_data.h"

class GroupItem;

enum class LiveThemeItemState : int32_t { NONE, OFF, ON };  // a card has no such sound or video; it isn't the player's

// A card of a live theme as the player collects it, owned or not. All who show the same card share one item.
struct ThemeCardItem {
  Shared<LiveThemeCardDataControl::Data> LiveThemeCard;
  Shared<struct ::LiveThemeCard> Raw;  // as the server has it; of a missing card only its code
  bool isNew = false, isHave = false;
  LiveThemeItemState soundState{}, videoState{};

  int64_t ObjectID() const { return Raw ? Raw->objectID : 0; }
  int16_t CardID() const { return LiveThemeCard->Code(); }
  bool IsEquip() const { return Raw && Raw->isEquip; }
  bool IsBackground() const { return Raw && Raw->isBackground; }
  int32_t GetArtistIndex() const { return LiveThemeCard->ArtistIndex(); }
  Shared<GroupItem> GetGroupItem() const;  // the deck of its group; null: the player sees none

  LiveThemeFacts Facts() const;  // for its view
  // What its views load first.
  void PreloadSmall(std::vector<Shared<DownloadPath>>&) const;
  void PreloadLarge(std::vector<Shared<DownloadPath>>&) const;
};

struct LiveThemeItem {
  Shared<LiveThemeDataControl::Data> LiveTheme;
  Shared<GroupControl::Data> Group;
  std::vector<Shared<ThemeCardItem>> ThemeCardItemList;  // one for each artist of the group, by index; some null

  Shared<ThemeCardItem> GetLiveThemeCard(int32_t artistIndex) const;  // null: no card stands there
  void PreloadSmall(std::vector<Shared<DownloadPath>>&) const;
  bool IsHaveAny() const;                                                          // the player owns a card of it
  std::vector<std::optional<LiveThemeCardSmallViewParams>> SmallViewData() const;  // none: nobody is shown there
};
