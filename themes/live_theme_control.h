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
  static void Open();
  static bool IsOpened();
  static const std::vector<Shared<ThemeCardItem>>& LiveThemeCards();    // that the player owns
  static const std::vector<Shared<LiveThemeItem>>& AllLiveThemeList();  // that the player has

  static void Close();                                              // with the player
  static Shared<LiveThemeItem> FindToLiveThemeItem(int16_t theme);  // null: there is none, or nobody collects

  static void AddLiveThemeCard(const Shared<ThemeCardItem>&, int64_t objectID);
  static void AddLiveThemeSound(int16_t code);
  static void AddLiveThemeVideo(int16_t code);
};
