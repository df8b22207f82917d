/*
 * Decides for one song at a time whether it can be listed at all, and whether the chosen filter
 * keeps it. Both only read the song.
 */
#include "music/rules/display_list.h"

#include "foundation/log.h"

bool IsOut(const Song& song, DateTime now, int64_t nowMs) {
  if (song.IsMusicBattle()) return false;
  if (!song.Group) {
    DebugX::LogWarning("song {0} isn't listed: there is no group {1}", song.Code(), song.GroupCode());
    return false;
  }
  auto start = song.StartAt();
  // A start of 0 means no date to wait for; a negative one keeps the song out.
  return song.Group->IsDisplayed(now) && (start == 0 || (start > 0 && start <= nowMs));
}

bool IsKept(const Song& song, MusicSortType filter) {
  auto group = song.Group ? song.Group->GroupType() : std::nullopt;
  switch (filter) {
    case MusicSortType::FILTER_SOLO:
      // Each of these two filters shuts out only the opposite type, so a song without a known type
      // passes both.
      return group != GROUP_TYPE::GROUP;
    case MusicSortType::FILTER_GROUP:
      return group != GROUP_TYPE::SOLO;
    case MusicSortType::FILTER_MY_OFTEN_PLAY:
      // -1 means that the song has no place in that list.
      return song.IndexMyOftenPlay != -1;
    case MusicSortType::FILTER_BONUS:
      return song.IsAnniversary();
    case MusicSortType::FILTER_ACHIEVEMENT:
      return song.IsAchievement();
    case MusicSortType::FILTER_WITHOUT_ACHIEVEMENT:
      return !song.IsAchievement();
    case MusicSortType::FILTER_WORLD_OFTEN_PLAY:
      return song.IndexWorldOftenPlay != -1;
    case MusicSortType::FILTER_WORLD_FAVORITE_PLAY:
      return song.IndexWorldFavorateCount != -1;
    default:
      return true;
  }
}
