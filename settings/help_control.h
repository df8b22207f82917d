#pragma once
#include "content/types.h"
#include "net/enums.h"

// The pictures that explain the game: sets for each part of it. The texts of the tables hold their addresses.
class HelpControl {
 public:
  enum class STATE : int32_t {  // a part of the game
    League,
    Music,
    Card,
    CardBook,
    Message,
    Store,
    Etc,
    Probability,
    StarLeague,
    StarMusic,
    LiveTheme,
    Store_LobbyBG,
    MusicBattle
  };
  using Pictures = std::vector<Shared<DownloadPath>>;

  static void Open();  // with the texts
  static void Close();

  static Pictures FindFullImages(STATE, Language);    // what a screen shows when somebody enters it first
  static Pictures FindImages(size_t page, Language);  // a page of the help scene
  static size_t PageCount();

  static inline bool IsEnableHelp = true;  // screens have help buttons
};
