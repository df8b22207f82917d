#pragma once
#include "music/song.h"

// How the player has the songs ordered. From 100 on only some are shown, too.
enum class MusicSortType : int32_t {
  NEW_SONG,
  DIFFICULTY_ASC,
  DIFFICULTY_DESC,
  RELEASE_DATE,
  MUSIC_TYPE,
  ALPHABET,
  FILTER_SOLO = 100,
  FILTER_GROUP,
  FILTER_MY_OFTEN_PLAY,
  FILTER_BONUS,
  FILTER_ACHIEVEMENT,
  FILTER_WITHOUT_ACHIEVEMENT,
  FILTER_WORLD_OFTEN_PLAY = 150,
  FILTER_WORLD_FAVORITE_PLAY,
};

// All songs that there are, and those of them that the player chooses from. Open with the master tables.
class MusicControl {
 public:
  using Data = Song;
  using Songs = std::vector<Shared<Data>>;

  static void Open();
  static void SetBuiltIn();  // the songs that came with the game, for what is played before the first download
  static void Close();
  static bool IsOpened();

  static Shared<Data> GetData(int16_t code);  // null: there is no such song
  static const Songs& Map();                  // all of them, in the order of the table
  static std::vector<int16_t> GetCodeList();
  static const std::vector<int16_t>& FindPriorMusicTarget(int16_t code);  // the songs that want this one cleared first

  // --- The list of the selection: sorted and filtered as the player wants it.
  static const Songs& DisplayList();
  static void UpdateDisplayList();           // which songs there are now
  static void SortDisplayList();             // the same songs, after the player's wishes have changed
  static int32_t MusicCount();               // before the filter
  static bool IsDisplayMusic(int16_t code);  // among those of the list

  // --- The player's marks, and how often songs are played.
  static int32_t FavoriteCount();
  static void AddFavoriteMusic(int16_t code, bool isUserSet);  // isUserSet: the server is to be told
  static void RemoveFavoriteMusic(int16_t code);

  // What the server says of them: first forget, then set all, then update.
  static void InitFavoriteLocalData();
  static void SetFavoriteList(const std::vector<int16_t>& codes);
  using Counts = std::vector<MusicCountInfo>;
  static void SetMusicPlayCount(const Counts&);
  static void SetOftenPlayList(const Counts&), SetWorldOftenPlayCountList(const Counts&);
  static void SetWorldFavoriteCountList(const Counts&);
  static void UpdateFavorite(), UpdatePlayCount();
};
