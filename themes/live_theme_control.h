#pragma once
#include "themes/theme_card_item.h"

// The live themes that the player collects. Open from the sign-in on.
class LiveThemeControl {
 public:
  using ThemeCardItem = ::ThemeCardItem;
  using LiveThemeItem = ::LiveThemeItem;
  using Done = std::function<void(int32_t result)>;
  using CardMap = OrderedMap<int16_t, Shared<ThemeCardItem>>;

  static bool IsLiveThemeOpen();  // there are live themes in this game
  static bool IsNew();            // something came since the player last looked into the book

  static void GetList(Done);  // from the server; Open then takes them from there
  static void Open();
  static void Close();  // with the player
  static bool IsOpened();

  // --- Themes, in the order in which players see them.
  static const std::vector<Shared<LiveThemeItem>>& AllLiveThemeList();
  static const std::vector<Shared<LiveThemeItem>>& DisplayLiveThemeList();  // in the book
  static void UpdateDisplayLiveThemeList(bool isAll, int32_t groupID);      // those of the group, or all
  static Shared<LiveThemeItem> FindToLiveThemeItem(int16_t theme);          // null: there is none

  // --- What the player owns, by the codes of the tables.
  static const CardMap& LiveThemeCardMap();
  static Shared<ThemeCardItem> FindToThemeCardItem(int16_t code);  // null: not that card
  static bool CheckLiveThemeSound(int16_t code);
  static bool CheckLiveThemeLivePhoto(int16_t code);
  static std::vector<Shared<DownloadPath>> GetNeedResourceList();  // videos and sounds that the device lacks

  // --- What came with a reward. The item is that of its theme.
  static void AddLiveThemeCard(const Shared<ThemeCardItem>&, int64_t objectID);
  static void AddLiveThemeSound(int16_t code);
  static void AddLiveThemeVideo(int16_t code);
  static void HideNewMark();  // the player has seen all

  // --- Ask the server, then change what is known here.
  static void SetLeader(Done, int16_t theme, bool isSet);
  static void Equip(Done, int16_t card, bool isEquip);            // one for each artist
  static void ApplyBackground(Done, int16_t card, bool isApply);  // one for each group, behind its plays

  static int16_t LeaderCode();  // the theme that the player shows; -1: none
  static bool IsLiveThemeLeaderCode(int16_t theme) { return theme == LeaderCode(); }

  static inline int16_t SelectedLiveThemeCardCode = -1;  // the card that the player looks at
};
