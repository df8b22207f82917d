#include "stage/loading/rules/deck_in_play.h"

namespace {

using LiveThemeCard = Shared<LiveThemeCardDataControl::Data>;

struct Place {
  Shared<ArtistControl::Data> artist;
  Shared<CardItem> card;    // null: none
  LiveThemeCard liveTheme;  // null: none
};

Place PlaceOf(const GroupItem& deck, size_t member, DeckUse use) {
  Place place{.artist = deck.Group->ArtistList()[member], .card = nullptr, .liveTheme = nullptr};
  if (member < deck.CardItemList.size()) place.card = deck.CardItemList[member];
  bool hasNoThemes = use == DeckUse::Rehearsal || use == DeckUse::Battle;
  auto liveTheme = hasNoThemes ? nullptr : deck.GetLiveThemeCard(int32_t(member));
  if (liveTheme) place.liveTheme = liveTheme->LiveThemeCard;
  return place;
}

Shared<DownloadPath> PhotoOf(const Place& place, DeckUse use) {
  if (use != DeckUse::Calibration) {
    if (place.liveTheme) return place.liveTheme->LiveThemeImageSmall();
    if (place.card && place.card->Card) return place.card->Card->SmallImagePath();
  }
  return place.artist ? place.artist->SmallEmptyImagePath() : nullptr;
}

Shared<DownloadPath> FrameOf(const CardItem& card) {
  auto type = card.Card ? card.Card->ThemeType : nullptr;
  return type ? type->GetGradeImagePath(card.Grade(), ThemeTypeControl::TYPE::Small) : nullptr;
}

bool HasThemeEffect(const GroupItem& deck, const Place& place) {
  if (place.artist && !place.artist->IssueThemeCode.empty() && !place.artist->IsIssueTheme(deck.ThemeCode)) return true;
  return place.card->Card && place.card->Card->ThemeCode() == deck.ThemeCode;
}

}  // namespace

std::vector<size_t> ShownMembers(const GroupControl::Data& group) {
  std::vector<size_t> shown;
  for (size_t i = 0; i < group.ArtistList().size(); ++i) {
    auto& artist = group.ArtistList()[i];
    auto type = artist ? ArtistTypeControl::Find(artist->ArtistType()) : nullptr;
    if (!type || type->ViewType() != ArtistViewType::UNEXPOSE) shown.push_back(i);
  }
  return shown;
}

std::string CardSprite(char letter, size_t number) { return fmt::format("{}{:02}", letter, number); }

std::vector<CardPicture> PicturesOf(const GroupItem& deck, DeckUse use) {
  std::vector<CardPicture> pictures;
  size_t number = 0;
  for (size_t member : ShownMembers(*deck.Group)) {
    auto place = PlaceOf(deck, member, use);
    auto add = [&](char letter, const Shared<DownloadPath>& path) {
      if (path) pictures.push_back({CardSprite(letter, number), path});
    };
    add('c', PhotoOf(place, use));
    if (place.card) add('g', FrameOf(*place.card));
    if (place.card && place.card->Card && place.card->Card->PrismData)
      add('p', place.card->Card->PrismData->PrismImageSmallPath());
    if (place.liveTheme && place.liveTheme->IsLiveThemeSign()) add('s', place.liveTheme->LiveThemeSignSmallImage());
    ++number;
  }
  return pictures;
}

IngameCards CardsOf(const GroupItem& deck, DeckUse use) {
  IngameCards cards;
  for (size_t member : ShownMembers(*deck.Group)) {
    auto place = PlaceOf(deck, member, use);
    if (!place.card && !place.liveTheme) {
      if (use != DeckUse::Rehearsal) cards.emplace_back();
      continue;
    }
    auto& card = cards.emplace_back(IngameCard()).value();
    card.cardType = place.liveTheme ? IngameCard::CardType::LiveTheme : IngameCard::CardType::Card;
    card.isSignature = place.liveTheme && place.liveTheme->IsLiveThemeSign();
    if (!place.card) continue;
    card.Grade = int32_t(place.card->Grade());
    card.Level = place.card->Level();
    card.Score = place.card->Score();
    card.Energy = place.card->Energy();
    card.IsPrism = place.card->IsPrism();
    card.IsRaveBonusEffect = HasThemeEffect(deck, place);
  }
  return cards;
}
