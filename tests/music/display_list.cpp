#include "music/rules/display_list.h"

#include <random>

#include "foundation/time.h"
#include "music/record_control.h"
#include "music/rules/sorting.h"
#include "music/select_music_control.h"
#include "tests/stage/songs.h"
#include "tests/support/log_lines.h"
#include "wallet/player_choices.h"

using enum MusicSortType;

namespace {

constexpr int solo = 1, band = 2, other = 3;

std::vector<GroupData> threeGroups() {
  std::vector groups{aGroup(solo), aGroup(band), aGroup(other)};
  groups[0].groupType = GROUP_TYPE::SOLO;
  groups[1].groupType = GROUP_TYPE::GROUP;
  return groups;
}

// Many values are equal, and some missing.
std::vector<MusicData> twelveSongs(std::mt19937& random) {
  auto upTo = [&](int most) { return int16_t(random() % unsigned(most + 1)); };
  std::vector<MusicData> songs;
  for (int16_t code = 1; code <= 12; code++) {
    auto& song = songs.emplace_back(aSong(code));
    song.group = 1 + upTo(2);
    if (upTo(5)) song.index = upTo(6);
    if (upTo(5)) song.index2 = upTo(6);
    if (upTo(5)) song.releaseDate = 1'000'000'000'000 + upTo(3) * 1'000'000'000ll;
    const char* types[] = {"", "3", "10,2", "x", "-1"};
    song.musicType = types[upTo(4)];
  }
  return songs;
}

// How two songs compare, written as a table of the orders.
int64_t compare(const Song& l, const Song& r, int order, bool isFavoriteFirst) {
  int64_t favorites = isFavoriteFirst ? 10'000 * (int(r.IsFavorite()) - int(l.IsFavorite())) : 0;
  auto date = [&] { return l.ReleaseDate() == r.ReleaseDate() ? 0 : l.ReleaseDate() < r.ReleaseDate() ? 2 : -2; };
  auto type = [](const Song& song) {
    auto first = song.MusicType()[0];
    return first == "3" ? 3 : first == "10" ? 10 : first == "-1" ? -1 : 1'000'000'000;
  };
  int64_t index = l.Index() - r.Index(), byType = type(l) - type(r) + favorites, byDate = date() + favorites;
  switch (order) {
    case 1:
      return l.IndexDifficulty() - r.IndexDifficulty() + favorites;
    case 2:
      return r.IndexDifficulty() - l.IndexDifficulty() + favorites;
    case 3:
      return byDate ? byDate : index;
    case 4:
      return byType ? byType : index;
    case 5:
    case 104:
    case 105:
      return l.IndexAlphabet() - r.IndexAlphabet() + favorites;
    case 100:
    case 101:
    case 103:
      return byDate;
    case 102:
      return r.IndexMyOftenPlay - l.IndexMyOftenPlay + favorites;
    case 150:
      return r.IndexWorldOftenPlay - l.IndexWorldOftenPlay + favorites;
    case 151:
      return r.IndexWorldFavorateCount - l.IndexWorldFavorateCount + favorites;
    default:
      return index + favorites;
  }
}

bool isKept(const Song& song, int filter) {
  switch (filter) {
    case 100:
      return song.GroupCode() != band;
    case 101:
      return song.GroupCode() != solo;
    case 102:
      return song.IndexMyOftenPlay != -1;
    case 103:
      return false;  // nothing is celebrated while nobody knows the time
    case 104:
      return song.IsAchievement();
    case 105:
      return !song.IsAchievement();
    case 150:
      return song.IndexWorldOftenPlay != -1;
    case 151:
      return song.IndexWorldFavorateCount != -1;
    default:
      return true;
  }
}

}  // namespace

TEST(DisplayList, everyOrderAndFilter) {
  std::mt19937 random(1);
  for (int round = 0; round < 30; round++) {
    Songs game(twelveSongs(random), threeGroups());
    MusicControl::SetOftenPlayList({
        {1,  5},
        {2,  5},
        {3,  9},
        {99, 1}
    });
    MusicControl::SetWorldOftenPlayCountList({
        {4, 20'000},
        {5, 3     }
    });
    MusicControl::SetWorldFavoriteCountList({
        {6, 1}
    });
    MusicControl::SetFavoriteList({2, 3, 7, 99});
    EXPECT_EQ(MusicControl::FavoriteCount(), 3);
    for (int order : {0, 1, 2, 3, 4, 5, 100, 101, 102, 103, 104, 105, 150, 151, 77})
      for (bool isByGroup : {false, true})
        for (bool isFavoriteFirst : {false, true}) {
          SCOPED_TRACE(fmt::format("order {}, by group {}, favourites first {}", order, isByGroup, isFavoriteFirst));
          LoginControl::MusicSorting.Set(order);
          LoginControl::SortType.Set(isByGroup);
          LoginControl::IsFavoriteSort.Set(isFavoriteFirst);
          MusicControl::UpdateDisplayList();
          EXPECT_EQ(MusicControl::MusicCount(), 12);
          int used = isByGroup ? 0 : order;
          auto& list = MusicControl::DisplayList();
          for (size_t i = 1; i < list.size(); i++)
            EXPECT_LE(compare(*list[i - 1], *list[i], used, isFavoriteFirst), 0) << i;
          for (auto& song : MusicControl::Map()) {
            bool isExpected = isKept(*song, used) && (!isFavoriteFirst || isByGroup || song->IsFavorite());
            EXPECT_EQ(MusicControl::IsDisplayMusic(song->Code()), isExpected) << song->Code();
            EXPECT_EQ(std::ranges::count(list, song), isExpected) << song->Code();
          }
        }
    LoginControl::MusicSorting.Set(0);
  }
}

TEST(DisplayList, whatIsOut) {
  struct Case {
    const char* name;
    std::function<void(MusicData&)> change;
    bool isOut;
  } cases[] = {
      {"a usual song",                      [](auto&) {},                                  true },
      {"it begins now",                     [](auto& song) { song.timeStartAt = 1000; },   true },
      {"in a moment",                       [](auto& song) { song.timeStartAt = 1001; },   false},
      {"before there was time",             [](auto& song) { song.timeStartAt = -1; },     false},
      {"of the battle",                     [](auto& song) { song.isMusicBattle = true; }, false},
      {"hidden, which is another question", [](auto& song) { song.isHidden = true; },      true },
      {"its group is over",                 [](auto& song) { song.group = other; },        false},
      {"its group is unknown",              [](auto& song) { song.group = 77; },           false},
  };
  auto groups = threeGroups();
  groups[2].timeEndAt = 1;
  Songs game({}, groups);
  for (auto& c : cases) {
    auto row = std::make_shared<MusicData>(aSong(1));
    row->group = solo;
    c.change(*row);
    EXPECT_EQ(IsOut(Song(row), TimeExtension::MsToDateTime(1'000'000), 1000), c.isOut) << c.name;
  }
}

TEST(DisplayList, hiddenSongsCountUntilTheFirstUpdate) {
  auto hidden = aSong(3), lost = aSong(4);
  hidden.isHidden = true;
  lost.group = 99;
  Songs game({aSong(1), aSong(2), hidden, lost});
  EXPECT_EQ(MusicControl::MusicCount(), 3);
  MusicControl::UpdateDisplayList();
  EXPECT_EQ(MusicControl::MusicCount(), 2);
  EXPECT_EQ(MusicControl::GetCodeList(), (std::vector<int16_t>{1, 2, 3, 4}));
}

TEST(DisplayList, marksAreRememberedForTheServer) {
  Songs game({aSong(1), aSong(2)});
  MusicControl::InitFavoriteLocalData();
  MusicControl::AddFavoriteMusic(1, true);
  MusicControl::AddFavoriteMusic(2, true);
  MusicControl::RemoveFavoriteMusic(1);
  EXPECT_FALSE(game.song(1)->IsFavorite());
  EXPECT_TRUE(game.song(2)->IsFavorite());
  EXPECT_EQ(LoginControl::MusicFavoriteList(), (LoginControl::Favorites{
                                                   {1, false},
                                                   {2, true }
  }));
}

// 1,000 songs whose types are missing or no numbers: no order that contradicts itself.
TEST(DisplayList, aThousandSongsOfAnyType) {
  Headless game;
  std::mt19937 random(1);
  MusicControl::Songs songs;
  for (int16_t i = 0; i < 1000; i++) {
    auto row = std::make_shared<MusicData>(aSong(i));
    const char* types[] = {"", "3", "10,2", "x", "-1", ",", "99999999999"};
    row->musicType = types[random() % std::size(types)];
    songs.push_back(std::make_shared<Song>(row));
  }
  SortSongs(songs, MUSIC_TYPE, false);
  EXPECT_EQ(songs.front()->MusicType()[0], "-1");
}
