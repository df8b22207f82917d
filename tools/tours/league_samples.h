#pragma once
#include "app/viewdata/params.h"
#include "tools/tours/gallery_popups.h"

// Rows of a ranking, and what else the popups of the leagues and of the arena are shown with.
namespace LeagueSamples {

template <class P>
Shared<P> With(int32_t title, int32_t ok, int32_t message = 0) {
  auto params = std::make_shared<P>();
  params->title = LocaleControl::GetString(title);
  params->message = LocaleControl::GetString(message);
  params->btnOkText = LocaleControl::GetString(ok);
  return params;
}

inline CardSmallViewParams CardOf(int artist) {
  CardSmallViewParams card;
  card.photoPath = PopupGallery::Picture(fmt::format("artist/{}_empty_small.jpg", artist));
  return card;
}

inline RankingItemParams Row(int32_t rank, RankingType type = RankingType::None) {
  constexpr const char* names[] = {"Joon", "별하늘", "WWWWWWWWWWWWWWWWWWWW", "TheoBeats", "Kaito"};
  RankingItemParams row;
  row.place = RankingPlace::RANKING_RESULT;
  row.type = type;
  row.rank = rank;
  row.profilePath = PopupGallery::Picture(fmt::format("artist/{}_profile.jpg", 1 + rank % 9));
  row.emblemPath = PopupGallery::Picture(fmt::format("emblem/{}.png", 1 + rank % 8));
  row.nickname = names[rank % 5];
  row.score = rank == 2 ? 2'147'483'647 : std::max(0, 4'310'220 - 201'337 * std::min(rank, 30));
  row.cardParams = CardOf(1 + rank % 9);
  row.is1stEffect = true;
  return row;
}

}  // namespace LeagueSamples
