#include "wallet/player_info.h"

#include "carddata/master/card_control.h"

PlayerInfo CopyOf(const PlayerInfo& info) {
  PlayerInfo copy = info;
  copy.repThemeCode = info.repThemeCode.value_or(-1);
  copy.repLobbyBgCode = info.repLobbyBgCode.value_or(-1);
  copy.repThemeCardList = CheckThemeCardList(info.repThemeCardList);
  return copy;
}

std::vector<CardInfo> CheckThemeCardList(const std::vector<CardInfo>& cards) {
  auto worth = [](const CardInfo& card, bool isPrism) { return std::tuple(card.cardGrade, card.cardLevel, isPrism); };
  struct Best {
    int32_t artist;
    CardInfo card;
    bool isPrism;
  };
  std::vector<Best> best;
  for (auto& card : cards) {
    auto data = CardControl::Find(card.cardID);
    if (!data) continue;
    auto found = std::ranges::find(best, data->ArtistCode(), &Best::artist);
    if (found == best.end())
      best.push_back({data->ArtistCode(), card, data->IsPrism()});
    else if (worth(found->card, found->isPrism) < worth(card, data->IsPrism()))
      *found = {data->ArtistCode(), card, data->IsPrism()};
  }
  std::vector<CardInfo> list;
  for (auto& each : best) list.push_back(each.card);
  return list;
}
