/*
 * Sorts songs by keys in which the smaller number comes first, with favourites moved ahead if
 * wanted. Orders by release compare tuples; the others use KeyOf, where a favourite's key is
 * lowered by a fixed amount. Both go through SortBy, which keeps songs with equal keys in the
 * order they came in.
 */
#include "music/rules/sorting.h"

#include "foundation/string.h"

namespace {

using Key = std::array<int64_t, 2>;

// Missing, or no number: behind all others.
int64_t FirstType(const Song& song) {
  auto types = song.MusicType();
  return StringExtension::TryParse<int32_t>(types.empty() ? "" : types[0]).value_or(INT32_MAX);
}

Key KeyOf(const Song& song, MusicSortType order, int64_t ahead) {
  switch (order) {
    case MusicSortType::DIFFICULTY_ASC:
      return {song.IndexDifficulty() - ahead};
    case MusicSortType::DIFFICULTY_DESC:
      return {-song.IndexDifficulty() - ahead};
    case MusicSortType::FILTER_MY_OFTEN_PLAY:
      // Negated, so the highest number comes first: 7 gives -7, while -1 for a song outside the
      // list gives 1 and goes to the end.
      return {-int64_t(song.IndexMyOftenPlay) - ahead};
    case MusicSortType::FILTER_WORLD_OFTEN_PLAY:
      return {-int64_t(song.IndexWorldOftenPlay) - ahead};
    case MusicSortType::FILTER_WORLD_FAVORITE_PLAY:
      return {-int64_t(song.IndexWorldFavorateCount) - ahead};
    case MusicSortType::ALPHABET:
    case MusicSortType::FILTER_ACHIEVEMENT:
    case MusicSortType::FILTER_WITHOUT_ACHIEVEMENT:
      return {song.IndexAlphabet() - ahead};
    case MusicSortType::MUSIC_TYPE:
      // The type decides first, and songs of one type follow their index.
      return {FirstType(song) - ahead, song.Index()};
    default:
      return {song.Index() - ahead};
  }
}

bool IsByRelease(MusicSortType order) {
  switch (order) {
    case MusicSortType::RELEASE_DATE:
    case MusicSortType::FILTER_SOLO:
    case MusicSortType::FILTER_GROUP:
    case MusicSortType::FILTER_BONUS:
      return true;
    default:
      return false;
  }
}

template <class MakeKey>
void SortBy(MusicControl::Songs& songs, const MakeKey& keyOf) {  // each key is made once
  using Keyed = std::pair<std::invoke_result_t<MakeKey, const Song&>, Shared<Song>>;
  std::vector<Keyed> keyed;
  keyed.reserve(songs.size());
  // keyOf still sees the song here: std::move only marks the pointer, which is taken when the pair
  // is built, after the key is made.
  for (auto& song : songs) keyed.emplace_back(keyOf(*song), std::move(song));
  std::ranges::stable_sort(keyed, {}, &Keyed::first);
  std::ranges::transform(keyed, songs.begin(), [](auto& each) { return std::move(each.second); });
}

}  // namespace

void SortSongs(MusicControl::Songs& songs, MusicSortType order, bool isFavoriteFirst) {
  auto isAhead = [isFavoriteFirst](const Song& song) { return isFavoriteFirst && song.IsFavorite(); };
  if (IsByRelease(order)) {  // dates are further apart than any number of places
    bool hasIndex = order == MusicSortType::RELEASE_DATE;
    SortBy(songs, [&](const Song& song) {
      // Turning the bits makes later dates smaller: 5 becomes -6 and 9 becomes -10, so 9 comes
      // first.
      int64_t latestFirst = ~song.ReleaseDate();  // unlike -, it fits every number
      // false sorts before true, hence the negation for favourites. Without an index, songs of one
      // date keep their earlier order.
      return std::tuple(!isAhead(song), latestFirst, hasIndex ? song.Index() : 0);
    });
  } else {
    // Among indexes below 10,000 this puts favourites first: a favourite at 25 gets -9975 and
    // passes another song at 3.
    SortBy(songs, [&](const Song& song) { return KeyOf(song, order, isAhead(song) ? 10'000 : 0); });
  }
}
