#include "app/viewdata/views.h"
#include "cards/change_group_assist.h"
#include "cards/inventory_control.h"

// What others ask of this folder before it is built: a plain list of cards, and decks without any.

namespace {

InventoryControl::CardItems cards;

CardFacts FactsOf(const CardItem& card) {
  CardFacts facts;
  facts.grade = card.Grade();
  facts.level = card.Level();
  if (card.Card) {
    facts.imageLarge = card.Card->LargeImagePath();
    facts.isMaterialCard = card.Card->IsMaterial();
  }
  return facts;
}

}  // namespace

CardItem::CardItem(::Card account)
    : Raw(std::make_shared<::Card>(std::move(account))), Card(CardControl::Find(Raw->cardID)) {}

void CardItem::ExtractLargeImagePath(std::vector<Shared<DownloadPath>>& list) const {
  ViewControl::ExtractLargeImagePath(list, FactsOf(*this));
}

CardLargeViewParams ViewControl::GetLargeCardViewData(const CardItem& card) {
  auto facts = FactsOf(card);
  return GetLargeCardViewData(&facts, nullptr);
}

void InventoryControl::Close() { cards.clear(); }
int32_t InventoryControl::CardMapCount() { return int32_t(cards.size()); }

Shared<CardItem> InventoryControl::FindToCardItem(int64_t objectID) {
  auto found = std::ranges::find(cards, objectID, [](auto& card) { return card->ObjectID(); });
  return found == cards.end() ? nullptr : *found;
}

InventoryControl::CardItems InventoryControl::AddCardList(const CardItems& items) {
  cards.insert(cards.end(), items.begin(), items.end());
  return items;
}

void InventoryControl::AutoEquipCard(const CardItems&, std::function<void()> done) { done(); }

Shared<GroupItem> InventoryControl::FindToGroupItem(int32_t groupCode) {
  auto group = GroupControl::Find(groupCode);
  if (!group) return nullptr;
  auto deck = std::make_shared<GroupItem>();
  deck->Group = group;
  deck->CardItemList.resize(group->ArtistList().size());
  deck->LiveThemeItemList.resize(deck->CardItemList.size());
  return deck;
}
Shared<GroupItem> InventoryControl::CreateRehearsalCard(int32_t groupCode) { return FindToGroupItem(groupCode); }

void ChangeGroupAssist::Open(bool, std::function<void(bool, int32_t)> done) { done(false, -1); }
