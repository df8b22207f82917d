#pragma once
#include "cards/group_item.h"
#include "music/music_control.h"

// The list that the selection scrolls through: all songs of MusicControl::DisplayList, or a folder for each group with
// its songs below it when it is open. Each change builds it anew, so an index is worth nothing afterwards.
class SelectMusicControl {
 public:
  enum class OPTION : int32_t { Music, Group };
  enum class CATEGORY : int32_t { Default, Team, Locked };  // of the plain list, of a group, or not playable yet
  enum class TYPE : int32_t { Header, Music };

  struct FoldableData {  // a folder
    int32_t GroupCode = -1;
    bool IsOpened = false;
    int32_t SubSlotCount = 0;              // its songs
    int32_t StarCurrent = 0, StarMax = 0;  // at the difficulty
    int32_t AllSuperPerfectStarCount = 0;  // songs without another judgement
    Shared<::GroupItem> GroupItem;         // null: that of the locked songs
  };

  struct Slot {
    CATEGORY Category{};
    TYPE Type{};
    Shared<const FoldableData> Folder;  // itself, or where the song lies; null in the plain list
    Shared<MusicControl::Data> Music;   // null: a folder
  };

  // Folders whose group is named are open. The one of the locked songs comes last and has a code of its own.
  static constexpr int32_t LOCKED_FOLDER_GROUP_CODE = INT32_MAX;
  static void Open(OPTION, Difficult, const std::vector<int32_t>& openFolders = {});
  static void Close();
  static bool IsOpened();
  static const std::vector<Slot>& DisplayList();

  // --- Where something stands; -1: nowhere. A song in a closed folder has no place.
  static int32_t FindHeaderIndex(int32_t groupCode);
  static int32_t FindMusicIndex(int16_t musicCode);
  static int32_t FindFirstOpenedHeaderIndex(int32_t start, int32_t count);
  enum SEARCH : int32_t {
    SEARCH_TYP_HEADER = 1,
    SEARCH_TYP_MUSIC = 2,
    SEARCH_OPENED = 256,
    SEARCH_CLOSED = 512,
    SEARCH_OPENCLOSE = SEARCH_OPENED | SEARCH_CLOSED,
  };
  static int32_t SearchIndex(int32_t start, int32_t count, int32_t flags);  // the first that the flags admit

  static bool FolderGroupIsLocked(int32_t groupCode) { return groupCode == LOCKED_FOLDER_GROUP_CODE; }

  // --- The warning before a rehearsal, which the player may close for the rest of the day.
  static bool RehearsalCautionSameTodayCheck();
  static void RehearsalCautionTodayCheckSave();
};
