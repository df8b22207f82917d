/*
 * Keeps the cards of the signed-in player and derives the rest from them: a deck for each group,
 * and the sorted list of groups and families that screens show. Open builds these in that order
 * out of AccountCards, and OpenGroup and UpdateDisplayGroupList can redo the later stages alone.
 * All of it lives in `state`, which Close empties, while the bonus table and the settings stay.
 * The seen cards and the selected group are kept in the player's preferences. Other modules reach
 * some of this through the ports that are filled at startup.
 */
#include "cards/inventory_control.h"

#include "app/ports/cards.h"
#include "app/ports/settings.h"
#include "app/scenes/scene_control.h"
#include "cards/rules/card_tiers.h"
#include "cards/rules/group_order.h"
#include "device/ports.h"
#include "foundation/collections/sort.h"
#include "foundation/event_bus.h"
#include "foundation/string.h"
#include "net/key_vault.h"
#include "net/ports.h"
#include "net/time_control.h"
#include "settings/setting.h"
#include "stage/game_control.h"
#include "wallet/player_choices.h"
#include "wallet/user_prefs.h"

using AccountCards = Storage<int64_t, Card>;
using Events = BroadcastTunnel<std::string, NoArgs>;
namespace Prefs = UserControl::Prefs;

namespace {

// `displayed` shares its plain entries with `groups`, but the entry of a family is an object of
// its own that is found only there. Replacing `groups` therefore calls for a new `displayed`.
struct State {
  bool isOpened = false;
  OrderedMap<int64_t, Shared<CardItem>> cards;
  OrderedMap<int32_t, Shared<GroupItem>> groups;
  InventoryControl::GroupItems displayed;
  InventoryControl::Visit visit;
} state;

std::unordered_map<int16_t, int32_t> gradeThemeBonus;  // from the configuration: it outlives the player

const ConfiguredSetting settings[] = {
    {"InventoryControl.MaxCardLevel",        &InventoryControl::MaxCardLevel       },
    {"InventoryControl.MaxRCardLevel",       &InventoryControl::MaxRCardLevel      },
    {"InventoryControl.MaxThemeLevel",       &InventoryControl::MaxThemeLevel      },
    {"InventoryControl.MaxCardScore",        &InventoryControl::MaxCardScore       },
    {"InventoryControl.MaxCardEnergy",       &InventoryControl::MaxCardEnergy      },
    {"InventoryControl.MinRCardScore",       &InventoryControl::MinRCardScore      },
    {"InventoryControl.MaxRCardScore",       &InventoryControl::MaxRCardScore      },
    {"InventoryControl.MaxRCardTierRange",   &InventoryControl::MaxRCardTierRange  },
    {"InventoryControl.MaxMaterial",         &InventoryControl::MaxMaterial        },
    {"InventoryControl.Intensify_Percent_1", &InventoryControl::Intensify_Percent_1},
    {"InventoryControl.Intensify_Percent_2", &InventoryControl::Intensify_Percent_2},
    {"InventoryControl.Intensify_Percent_3", &InventoryControl::Intensify_Percent_3},
    {"InventoryControl.Intensify_Percent_4", &InventoryControl::Intensify_Percent_4},
    {"InventoryControl.ExtraThemeBonus",     &InventoryControl::ExtraThemeBonus    },
};

Ports::CardLimits Limits() {
  // Put together on each call, so that a reader gets the values of the configuration as they are
  // now and not those of the startup.
  return {.MaxCardLevel = InventoryControl::MaxCardLevel,
          .MaxRCardLevel = InventoryControl::MaxRCardLevel,
          .MaxCardScore = InventoryControl::MaxCardScore,
          .MaxCardEnergy = InventoryControl::MaxCardEnergy,
          .MaxRCardTierRange = InventoryControl::MaxRCardTierRange,
          .ThemeAbilityValues = InventoryControl::ThemeAbilityValues};
}

// The card of a player in a ranking.
Shared<CardItem> MakeCardItem(const LeaderCard& leader) {
  auto card = CardControl::Find(leader.cardID);
  return card ? std::make_shared<CardItem>(card, leader.grade, leader.level) : nullptr;
}

// The initializer runs once at startup for its side effects; the bool only gives it something to
// initialize. The lambdas read the settings when they are called, not here.
const bool isFilled = [] {
  Ports::InventoryControl_Limits = &Limits;
  Ports::InventoryControl_ScoreRCard = [](int32_t score) { return ScoreRCard(score, InventoryControl::MinRCardScore); };
  Ports::InventoryControl_ScoreRCardTier = [](int32_t score) {
    return ScoreRCardTier(score, InventoryControl::MinRCardScore, InventoryControl::MaxRCardTierRange);
  };
  Ports::InventoryControl_ModRCardTierValue = [](int32_t above) {
    return int32_t(ModRCardTierValue(above, InventoryControl::MaxRCardTierRange));
  };
  Ports::InventoryControl_SetSelectedGroupCode = &InventoryControl::SetSelectedGroupCode;
  Ports::InventoryControl_CountOf = [](CardGrade grade) {
    return int32_t(std::ranges::count_if(state.cards, [grade](auto& each) { return each.second->Grade() == grade; }));
  };

  DataPorts::InitGradeThemeBonusMap = &InventoryControl::InitGradeThemeBonusMap;
  DataPorts::SetGradeThemeBonus = &InventoryControl::SetGradeThemeBonus;
  DataPorts::AddThemeAbilityValue = [](int32_t value) { InventoryControl::ThemeAbilityValues.push_back(value); };
  DataPorts::MakeCardItem = &MakeCardItem;
  DataPorts::CardGroupCode = [](const CardItem& card) { return card.Card ? card.Card->GroupCode() : -1; };
  DataPorts::AddSmallCardImages = [](const CardItem& card, auto& paths) { card.ExtractSmallImagePath(paths); };

  NetPorts::OpenCards = [](const std::vector<Card>& cards) {
    std::vector<Shared<Card>> records;
    for (auto& card : cards) records.push_back(std::make_shared<Card>(card));
    AccountCards::Open(records, [](auto& card) { return card.objectID; }, "Account");
  };
  return true;
}();

}  // namespace

namespace {

// One strange card must not cost the player all others.
bool IsKnown(const CardItem& card) {
  // Open and Take, which add to state.cards, both ask this first. So every card in there has a
  // Card, and OpenGroup, CardsOf and GetEquippedCard use it without a test.
  if (!card.Card)
    DebugX::LogWarning("card {0} of the player is left out: there is no card {1}", card.ObjectID(), card.CardID());
  return card.Card != nullptr;
}

}  // namespace

// --- Opening

void InventoryControl::Open() {
  Close();
  // Has to be set before OpenGroup, since UpdateDisplayGroupList returns at once while the
  // inventory is closed and the list would stay empty.
  state.isOpened = true;
  for (auto record : AccountCards::Values()) {
    auto card = std::make_shared<CardItem>(record);
    if (IsKnown(*card)) state.cards.Add(card->ObjectID(), card);
  }
  CardListCompare();
  OpenGroup();
}
// References from CardMap, GroupMap or LastVisit stay valid, as `state` itself remains, but they
// show empty content from here on.
void InventoryControl::Close() { state = {}; }
bool InventoryControl::IsOpened() { return state.isOpened; }
InventoryControl::Visit& InventoryControl::LastVisit() { return state.visit; }

// --- Cards

const OrderedMap<int64_t, Shared<CardItem>>& InventoryControl::CardMap() { return state.cards; }
InventoryControl::CardItems InventoryControl::Cards() {
  CardItems list;
  for (auto& [id, card] : state.cards) list.push_back(card);
  return list;
}
int32_t InventoryControl::CardMapCount() { return int32_t(state.cards.size()); }
Shared<CardItem> InventoryControl::FindToCardItem(int64_t objectID) {
  auto found = state.cards.Find(objectID);
  return found ? *found : nullptr;
}
int32_t InventoryControl::GetMaterialCardCount(int32_t cardCode) {
  return int32_t(std::ranges::count_if(state.cards, [=](auto& each) { return each.second->CardID() == cardCode; }));
}

Shared<CardItem> InventoryControl::GetEquippedCard(int32_t artistCode) {
  auto artist = ArtistControl::Find(artistCode);
  auto deck = artist ? FindToGroupItem(artist->GroupCode()) : nullptr;
  if (!deck) return nullptr;
  // A place in a deck can be empty, so each card is tested before its artist is compared.
  for (auto& card : deck->CardItemList)
    if (card && card->Card->ArtistCode() == artistCode) return card;
  return nullptr;
}
bool InventoryControl::IsBetterCard(const CardItem& card) {
  auto equipped = card.Card ? GetEquippedCard(card.Card->ArtistCode()) : nullptr;
  // A card with the same sum isn't better, so equal cards are not swapped; with nothing equipped,
  // the new one wins.
  return !equipped || equipped->StatSummary() < card.StatSummary();
}
Shared<CardItem> InventoryControl::AutoBestCard(const CardItems& cards) {
  // Of equals the first is taken: sums of 150, 180 and 180 give the second card. An empty list
  // gives end, which becomes null.
  auto best = std::ranges::max_element(cards, {}, [](auto& card) { return card->StatSummary(); });
  return best == cards.end() ? nullptr : *best;
}

void InventoryControl::Take(const Shared<CardItem>& card) {  // a recovered purchase brings cards once more
  if (!IsKnown(*card)) return;
  if (AccountCards::IsOpened()) {
    // Removed first, so that a card which comes a second time replaces its old record.
    AccountCards::Remove(card->ObjectID());
    AccountCards::Add(card->ObjectID(), card->Raw);
  }
  // Decks and screens may hold the object that is already there, so it gets the new record and the
  // passed object is not stored. After such a call, look the card up by its id to get the one in
  // use.
  if (auto owned = state.cards.Find(card->ObjectID()); owned && *owned != card)
    (*owned)->SetAccount(card->Raw);
  else
    state.cards.Add(card->ObjectID(), card);
}
void InventoryControl::Drop(const CardItem& card) { state.cards.Remove(card.ObjectID()); }

void InventoryControl::AddCard(const Shared<CardItem>& card) {
  if (!card) return DebugX::LogWarning("");
  Take(card);
  CardListCompare();
}
InventoryControl::CardItems InventoryControl::AddCardList(const CardItems& items) {
  if (items.empty()) return {};
  for (auto& card : items) Take(card);
  // Sent once for the whole list, however many cards it has; an empty list has returned above
  // without them.
  Events::Notify(EventKeys::CardGet);
  Events::Notify(EventKeys::CardCount);
  CardListCompare();
  return items;
}
void InventoryControl::RemoveCard(const Shared<CardItem>& card) {
  if (!card) return DebugX::LogWarning("");
  if (AccountCards::IsOpened()) AccountCards::Remove(card->ObjectID());
  Drop(*card);
}

// --- What the player has seen

namespace {

constexpr const char* countKey = "card_count";
std::string SeenKey(int32_t index) { return fmt::format("card_{}", index); }

std::unordered_set<int64_t> SeenCards(int32_t count) {
  std::unordered_set<int64_t> seen;
  int32_t unreadable = 0;
  for (int32_t i = 0; i < count; ++i) {
    // The ids have 64 bits and are stored as text. One that can't be read is left out of the set,
    // so its card counts as new again, and a single warning covers them all.
    auto id = StringExtension::TryParse<int64_t>(Prefs::GetString(SeenKey(i)));
    id ? void(seen.insert(*id)) : void(++unreadable);
  }
  if (unreadable) DebugX::LogWarning("{0} of the cards that the player has seen can't be read", unreadable);
  return seen;
}

}  // namespace

void InventoryControl::CardListCompare() {
  int32_t count = Prefs::GetInt(countKey);
  // `count` keeps the old value although the list is saved here. With three cards and nothing
  // stored, three ids are written, yet `seen` is read with 0 and stays empty, so all three are
  // marked; at the next comparison the stored count is 3 and none of them is.
  if (count < 1) CardListSaveForClient();  // the first cards are all new, but only once
  auto seen = SeenCards(std::max(count, 0));
  for (auto& [id, card] : state.cards)
    if (!seen.contains(id)) card->IsNew = true;
}

void InventoryControl::CardListSaveForClient() {
  int32_t before = Prefs::GetInt(countKey), count = 0;
  for (auto& [id, card] : state.cards) Prefs::SetString(SeenKey(count++), std::to_string(id));
  // Entries past the new end are leftovers of a longer list: with 5 before and 3 now, card_3 and
  // card_4 go.
  for (int32_t i = count; i < before; ++i) Prefs::DeleteKey(SeenKey(i));
  Prefs::SetInt(countKey, count, true);
}

void InventoryControl::HideNewMark() {
  CardListSaveForClient();
  for (auto& [id, card] : state.cards) card->IsNew = false;
}

// --- Decks

namespace {

InventoryControl::CardItems CardsOf(int32_t groupCode) {
  InventoryControl::CardItems cards;
  for (auto& [id, card] : state.cards)
    if (card->Card->GroupCode() == groupCode) cards.push_back(card);
  return cards;
}

}  // namespace

void InventoryControl::OpenGroup() {
  std::unordered_map<int32_t, CardItems> cards;  // all at once, in place of a walk for each group
  // Cards of a group that GroupControl doesn't list are gathered here too, but get no deck; they
  // remain in state.cards.
  for (auto& [id, card] : state.cards) cards[card->Card->GroupCode()].push_back(card);

  state.groups = {};
  // For a group without cards, cards[code] makes an empty list, so each group of the table has a
  // deck.
  for (auto& [code, group] : GroupControl::Map())
    state.groups.Add(code, std::make_shared<GroupItem>(group, cards[code]));
  // The old list still points to the decks that were just replaced, so it must be built again.
  UpdateDisplayGroupList(true);
}

const OrderedMap<int32_t, Shared<GroupItem>>& InventoryControl::GroupMap() { return state.groups; }
Shared<GroupItem> InventoryControl::FindToGroupItem(int32_t groupCode) {
  auto found = state.groups.Find(groupCode);
  return found ? *found : nullptr;
}
std::vector<int32_t> InventoryControl::GetDisplayGroupIndexList() {
  std::vector<int32_t> codes;
  for (auto& [code, deck] : state.groups) codes.push_back(code);
  return codes;
}

Shared<GroupItem> InventoryControl::CreateRehearsalCard(int32_t groupCode) {
  auto group = GroupControl::Find(groupCode);
  if (!group) return nullptr;
  auto& deck = KeyVault::RehearsalDeckSettingInfo();
  // The balance is optional: with the table closed or no such entry, the cards keep the score and
  // energy that they were made with.
  auto balance = Storage<int16_t, CardBalanceData>::IsOpened()
                     ? Storage<int16_t, CardBalanceData>::Find(deck.deckInfoIndex)
                     : nullptr;
  CardItems cards;
  for (int32_t code : CardControl::RehearsalList(groupCode)) {
    auto& card = cards.emplace_back(
        std::make_shared<CardItem>(CardControl::Find(code), CardGrade::R, int16_t(deck.cardMaxLevel)));
    // These items were made a moment ago and aren't in state.cards, so no card of the player is
    // changed.
    if (balance) card->Raw->score = balance->maxScore, card->Raw->energy = balance->maxEnergy;
  }
  bool isSpecial = GameControl::RehearsalModeState() &&
                   GameControl::SelectedRehearsalDeck() == RehearsalDeck::SPECIAL &&
                   SceneControl::SceneId() != SceneControl::SCENE_TYPE::SelectMusic;
  return std::make_shared<GroupItem>(group, cards, isSpecial);
}

void InventoryControl::SetLiveThemeData() {
  for (auto& [code, deck] : state.groups) {
    deck->SetupLiveThemeItems();
    deck->SetupCurrentLiveTheme();
  }
}

// --- Lists of groups

const InventoryControl::GroupItems& InventoryControl::DisplayGroupList() { return state.displayed; }

void InventoryControl::UpdateDisplayGroupList(bool isForceSortAlphabet) {
  if (!state.isOpened) return;
  state.displayed.clear();
  std::unordered_map<int16_t, Shared<GroupItem>> families;
  // Read once, so that all groups are judged by the same moment.
  auto now = TimeControl::CurrentTime();
  for (auto& [code, deck] : state.groups) {
    if (!deck->IsDisplayed(now)) continue;
    int16_t major = deck->Group->MajorGroupCode();
    // Below 1 a group belongs to no family and stands for itself. If 11 and 13 have major code 3
    // and 12 has 0, the list gets a family made from 11, then 12, and 13 joins the family.
    if (major < 1) {
      state.displayed.push_back(deck);
    } else if (auto& family = families[major]) {
      family->SubGroupList.push_back(deck);
    } else {
      // `family` refers to the slot in `families`, so this assignment is what lets later groups
      // with the same major code find the entry. A hidden group was skipped above and can't be the
      // first.
      family = GroupItem::MakeFamily(deck, CardsOf(code));
      state.displayed.push_back(family);
    }
  }
  SortDisplayGroupList(isForceSortAlphabet);
}

void InventoryControl::SortDisplayGroupList(bool isForceSortAlphabet) {
  auto sort = [](GroupItems& list, GroupSortType type, bool isFavoriteFirst) {
    StableSort(list, [=](auto& l, auto& r) { return CompareGroups(*l->Group, *r->Group, type, isFavoriteFirst); });
  };
  // This way only sorts and then returns; the removal at the end belongs to the player's own
  // sorting.
  if (isForceSortAlphabet) {
    auto type = ::Setting::InventorySort() ? GroupSortType::ALPHABET : GroupSortType::GROUP_DEBUT_DATE_OLD;
    sort(state.displayed, type, false);
    for (auto& entry : state.displayed) sort(entry->SubGroupList, type, false);
    return;
  }

  constexpr int32_t byGroups = 1;
  auto type = GroupSortType(LoginControl::GroupSorting());
  bool isFavoriteFirst = LoginControl::IsFavoriteSort();
  bool onlyFavorites = isFavoriteFirst && LoginControl::SortType() == byGroups;
  sort(state.displayed, type, isFavoriteFirst);
  for (auto& entry : state.displayed)
    StableSort(entry->SubGroupList, [](auto& l, auto& r) { return l->Group->Index() - r->Group->Index(); });
  // Entries are really taken out of the list, so sorting again with another choice doesn't bring
  // them back; UpdateDisplayGroupList does, as it starts from `groups`.
  std::erase_if(state.displayed,
                [=](auto& entry) { return (onlyFavorites && !entry->IsFavorite()) || !IsListed(*entry->Group, type); });
}

Shared<GroupItem> InventoryControl::GetMajorGroupItem(int32_t groupCode) {
  // Looks only at what is displayed: a group that is hidden or sorted out gives null even though
  // FindToGroupItem still has its deck.
  auto found = std::ranges::find_if(state.displayed, [groupCode](auto& entry) {
    return entry->Code() == groupCode || entry->FindSubGroupItem(groupCode);
  });
  return found == state.displayed.end() ? nullptr : *found;
}
bool InventoryControl::IsGroupType(const GroupItem& item, GROUP_TYPE type) {
  return item.Group && item.Group->GroupType() == type;
}

// --- The selected group

namespace {

constexpr const char* selectedKey = "select_group_code";
std::string SubGroupKey(int32_t groupCode) { return fmt::format("select_group_code_{}", groupCode); }

}  // namespace

int32_t InventoryControl::SelectedGroupCode() {
  // While closed the check gives 0, and the first group of the table steps in. That group need not
  // be displayed, which GetCurrentGroup has to allow for.
  int32_t code = CheckInventoryDisplayGroupCode(Prefs::GetInt(selectedKey));
  return code ? code : GroupControl::GetFirstGroupCode();
}
int32_t InventoryControl::CheckInventoryDisplayGroupCode(int32_t code) {
  if (!state.isOpened) return 0;
  return GetMajorGroupItem(code) ? code : GroupControl::GetFirstGroupCode();
}
void InventoryControl::SetSelectedGroupCode(int32_t code) {
  Prefs::SetInt(selectedKey, code);
  // Selecting 13 in a family that stands under 11 writes 13 twice: as the selected group and under
  // select_group_code_11, where SetCurrentGroup finds it later.
  if (auto entry = GetMajorGroupItem(code); entry && entry->IsSubGroup()) SetSubGroupCode(entry->Code(), code);
}
int32_t InventoryControl::GetSubGroupCode(int32_t groupCode) { return Prefs::GetInt(SubGroupKey(groupCode)); }
void InventoryControl::SetSubGroupCode(int32_t groupCode, int32_t subCode) {
  Prefs::SetInt(SubGroupKey(groupCode), subCode);
}

namespace {

int32_t PlaceIn(const InventoryControl::GroupItems& list, const auto& fits) {  // -1: it isn't there
  auto found = std::ranges::find_if(list, fits);
  return found == list.end() ? -1 : int32_t(found - list.begin());
}
int32_t PlaceOfGroup(const InventoryControl::GroupItems& list, int32_t code) {
  return PlaceIn(list, [code](auto& deck) { return deck->Code() == code; });
}

}  // namespace

int32_t InventoryControl::GetCurrentGroup(int32_t& index, int32_t& subIndex) {
  // 0 is the first place as well as the answer when no group is found, so the result alone doesn't
  // tell the two apart.
  index = subIndex = 0;
  int32_t code = SelectedGroupCode();
  if (code == 0) return 0;
  auto entry = GetMajorGroupItem(code);
  // `code` is changed along with `entry`, because the search within the family below must look for
  // the group that is now meant.
  if (!entry && !state.groups.empty()) entry = GetMajorGroupItem(code = state.groups.begin()->first);
  if (!entry) return 0;  // not even the first group is shown
  index = PlaceIn(state.displayed, [&](auto& each) { return each == entry; });
  if (entry->IsSubGroup()) subIndex = PlaceOfGroup(entry->SubGroupList, code);
  return index;
}

void InventoryControl::SetCurrentGroup(int32_t index, int32_t subIndex) {
  if (index < 0 || size_t(index) >= state.displayed.size()) return;
  auto entry = state.displayed[size_t(index)];
  if (!entry->IsSubGroup()) return SetSelectedGroupCode(entry->Code());
  // With 11 and 13 in the family and 13 remembered, this gives 1. If the remembered group is no
  // longer in the list, the search gives -1 and max turns it into 0.
  if (subIndex == -1) subIndex = std::max(PlaceOfGroup(entry->SubGroupList, GetSubGroupCode(entry->Code())), 0);
  // Any other place outside the family changes nothing.
  if (subIndex >= 0 && size_t(subIndex) < entry->SubGroupList.size())
    SetSelectedGroupCode(entry->SubGroupList[size_t(subIndex)]->Code());
}

// --- The bonus of a deck

void InventoryControl::InitGradeThemeBonusMap() {
  // Both are cleared together, because the ability values are appended one by one: without this, a
  // configuration that is read twice would leave each of them in the list twice.
  gradeThemeBonus.clear();
  ThemeAbilityValues.clear();
}
// With MaxThemeLevel at 3, theme level 2 and a grade of value 1 have the key 2 + 2 * 4 = 10.
void InventoryControl::SetGradeThemeBonus(int16_t key, int32_t value) { gradeThemeBonus[key] = value; }
int32_t InventoryControl::GetGradeThemeBonus(int16_t key) {
  auto found = gradeThemeBonus.find(key);
  // The table may be filled while nobody is signed in, so a closed inventory answers 0 whatever it
  // holds.
  return state.isOpened && found != gradeThemeBonus.end() ? found->second : 0;
}
