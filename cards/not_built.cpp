#include "app/viewdata/views.h"
#include "cards/change_group_assist.h"
#include "cards/emblem_info.h"
#include "cards/inventory_control.h"
#include "net/commands/card_inventory.h"
#include "net/response_code.h"
#include "net/time_control.h"

// What others ask of this folder before it is built: a plain list of cards, and decks without any.

namespace {

InventoryControl::CardItems cards;
std::vector<Shared<GroupItem>> groups;  // on display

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

void InventoryControl::Close() {
  cards.clear();
  groups.clear();
}
void InventoryControl::GetCardList(std::function<void(int32_t)> done) {
  CardInventory::getCardList(
      [done](const Handle& reply) { done(reply->isSucceed() ? ResponseCode::OK : reply->code()); });
}
void InventoryControl::Open() { Close(); }
const InventoryControl::CardItems& InventoryControl::CardMap() { return cards; }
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

void InventoryControl::UpdateDisplayGroupList(bool) {
  groups.clear();
  std::map<int16_t, Shared<GroupItem>> majors;
  auto now = TimeControl::CurrentTime();
  for (auto row : Storage<int32_t, GroupData>::Values()) {
    auto deck = FindToGroupItem(row->code32);
    if (!deck || !deck->Group->IsDisplayed(now)) continue;
    auto majorCode = row->majorGroupCode.value_or(0);
    auto& entry = majorCode < 1 ? groups.emplace_back(deck) : majors[majorCode];
    if (majorCode < 1) continue;
    if (!entry) groups.push_back(entry = FindToGroupItem(row->code32));
    entry->SubGroupList.push_back(deck);
  }
}
const std::vector<Shared<GroupItem>>& InventoryControl::DisplayGroupList() { return groups; }
Shared<GroupItem> InventoryControl::GetMajorGroupItem(int32_t groupCode) {
  auto found = std::ranges::find_if(groups, [groupCode](auto& entry) {
    return entry->Group->Code() == groupCode || entry->FindSubGroupItem(groupCode);
  });
  return found == groups.end() ? nullptr : *found;
}
Shared<GroupItem> GroupItem::FindSubGroupItem(int32_t groupCode) const {
  auto found = std::ranges::find(SubGroupList, groupCode, [](auto& deck) { return deck->Group->Code(); });
  return found == SubGroupList.end() ? nullptr : *found;
}

Shared<GroupItem> InventoryControl::CreateRehearsalCard(int32_t groupCode) { return FindToGroupItem(groupCode); }

void ChangeGroupAssist::Open(bool, std::function<void(bool, int32_t)> done) { done(false, -1); }

void EmblemInfo::BuildEmblemsRuntime(Shared<CancellableSignal>) {}
bool EmblemInfo::IsLoaded() { return true; }
