#pragma once
#include "themes/live_theme_card_data_control.h"

// The live themes that the player collects.
class LiveThemeControl {
 public:
  struct ThemeCardItem {
    Shared<LiveThemeCardDataControl::Data> LiveThemeCard;
    bool isHave = false;                 // the player owns it
    Shared<struct ::LiveThemeCard> Raw;  // as the server has it; null: the player doesn't own it

    LiveThemeFacts Facts() const;  // for its view
  };
  struct LiveThemeItem {
    std::vector<Shared<ThemeCardItem>> ThemeCardItemList;  // one for each artist of the group, by index; some null
    Shared<LiveThemeData> LiveTheme;
  };

  // The server's list goes into the table of cards; Open takes them from there.
  static void GetList(std::function<void(int32_t result)>);
  static bool IsLiveThemeOpen();  // there are live themes in this game
  static bool IsNew();            // cards that the player hasn't seen
  static void Open();
  static bool IsOpened();
  static const std::vector<Shared<ThemeCardItem>>& LiveThemeCards();    // that the player owns
  static const std::vector<Shared<LiveThemeItem>>& AllLiveThemeList();  // that the player has

  static int16_t LeaderCode();                 // the theme that the player shows; -1: none
  static void SetSelectedTheme(int16_t code);  // the one that the next screen begins with

  static void Close();                                              // with the player
  static Shared<LiveThemeItem> FindToLiveThemeItem(int16_t theme);  // null: there is none, or nobody collects

  // --- What the player owns, by the codes of the tables.
  static Shared<ThemeCardItem> FindToThemeCardItem(int16_t code);  // null: not that card
  static bool CheckLiveThemeSound(int16_t code);
  static bool CheckLiveThemeLivePhoto(int16_t code);

  static void AddLiveThemeCard(const Shared<ThemeCardItem>&, int64_t objectID);
  static void AddLiveThemeSound(int16_t code);
  static void AddLiveThemeVideo(int16_t code);
};
