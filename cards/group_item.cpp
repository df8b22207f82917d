/*
 * Keeps a deck of one group in step with its bonus. Cards get their slot by the place of their
 * artist in the group, and cards without such a place are passed over. Each change of a slot has
 * to be followed by BonusCheck, which works out grade, theme and both bonus values anew from all
 * slots. The constructor also gathers the best card of each theme and the live themes of the
 * group. Card objects are shared with whoever handed them in, so the equip flag and theme level
 * set here are seen there too.
 */
#include "cards/group_item.h"

#include "cards/inventory_control.h"
#include "cards/rules/card_order.h"
#include "cards/rules/group_bonus.h"
#include "foundation/event_bus.h"
#include "foundation/log.h"

namespace {

using Events = BroadcastTunnel<std::string, NoArgs>;

template <class List>
bool HasPlace(const List& list, int32_t index) {
  return index >= 0 && size_t(index) < list.size();
}

// The place of the card's artist; -1: the card is of another group, or of nobody's.
int32_t PlaceOf(const GroupControl::Data& group, const CardItem& card) {
  // Cards may lack their master data or their artist, so both are tested before the group is
  // compared.
  bool isOurs = card.Card && card.Card->Artist && card.Card->GroupCode() == group.Code();
  int32_t index = isOurs ? card.Card->Artist->Index() : -1;
  return HasPlace(group.ArtistList(), index) ? index : -1;
}

// Reads the artist of each card without a test. That holds because a card enters a slot only after
// PlaceOf has found its artist.
std::vector<std::optional<DeckCard>> SlotsOf(const GroupItem::CardSlots& cards) {
  std::vector<std::optional<DeckCard>> slots;
  for (auto& card : cards)
    slots.push_back(card ? std::optional(DeckCard{.theme = card->Card->ThemeCode(),
                                                  .gradeValue = card->CardGradeBonusValue,
                                                  .isView = card->IsViewCard(),
                                                  .isIssueArtist = !card->Card->Artist->IssueThemeCode.empty()})
                         : std::nullopt);
  return slots;
}

// Read once: the configuration doesn't change while the game runs.
const std::vector<float>& ExtraThemePercent() {
  static const auto percent = [] {
    try {
      // A text that can't be read gives an empty list and one warning. If the exception got out,
      // the static would stay unset and each later call would try again.
      return fromText<std::vector<float>>(InventoryControl::ExtraThemeBonus);
    } catch (const std::exception& error) {
      DebugX::LogWarning("InventoryControl.ExtraThemeBonus: {0}", error);
      return std::vector<float>();
    }
  }();
  return percent;
}

}  // namespace

// The slots are counted through the member Group, as the parameter has been moved from by then.
// This needs Group to be declared before CardItemList.
GroupItem::GroupItem(Shared<GroupControl::Data> group, std::span<const Shared<CardItem>> cards, bool takesAll)
    : Group(std::move(group)), CardItemList(Group->ArtistList().size()) {
  SetupCurrentLiveTheme();
  for (auto& card : cards) {
    int32_t place = PlaceOf(*Group, *card);
    if (place == -1) continue;
    if (takesAll || card->IsEquip()) {
      CardItemList[size_t(place)] = card;
      // Runs for each card that gets a slot, so the last of them decides which theme goes first
      // when several have as many cards.
      BonusCheck(card->Card->ThemeCode());
    }
    auto& best = EachThemeBestCardItemList[card->Card->ThemeCode()];
    best.resize(CardItemList.size());
    auto& slot = best[size_t(place)];
    // Cards that aren't equipped count here as well. On a tie the earlier card stays.
    if (!slot || CompareBest(*slot, *card) > 0) slot = card;
  }
  SetupLiveThemeItems();
}

// The entry is a deck of its own, apart from `first`, which becomes the first member of its list.
// That list is what makes IsSubGroup true; the other members are for the caller to add.
Shared<GroupItem> GroupItem::MakeFamily(const Shared<GroupItem>& first, std::span<const Shared<CardItem>> cards) {
  auto family = std::make_shared<GroupItem>(first->Group, cards);
  family->majorGroup = MajorGroupControl::Find(first->Group->MajorGroupCode());
  family->SubGroupList.push_back(first);
  return family;
}

Shared<GroupItem> GroupItem::FindSubGroupItem(int32_t groupCode) const {
  auto found = std::ranges::find(SubGroupList, groupCode, [](auto& deck) { return deck->Code(); });
  return found == SubGroupList.end() ? nullptr : *found;
}

// --- The bonus

void GroupItem::BonusCheck(int32_t themeCode) {
  // Takes a copy of the slots as they are now, so a slot must be changed before this call and not
  // after it.
  DeckFacts deck{.slots = SlotsOf(CardItemList),
                 .activeMembers = Group->ActiveMemberCount(),
                 .hasIssueArtists = ArtistControl::HasIssueArtistGroup(Group->Code()),
                 .preferredTheme = themeCode,
                 .maxThemeLevel = InventoryControl::MaxThemeLevel,
                 .isEnabled = &CardControl::IsEnableTheme};

  if (auto average = AverageOfDeck(deck)) {
    std::vector<Shared<CardGradeBonusData>> rows;
    for (auto row : Storage<int16_t, CardGradeBonusData>::Values()) rows.push_back(row);
    GradeCode = GradeOfAverage(*average, rows, GradeCode);
  } else {
    GradeCode = -1;
  }

  auto themes = ThemesOfDeck(deck);
  ThemeCode = themes.theme;
  ThemeLevel = themes.level;
  for (auto& card : CardItemList)
    if (auto level = card ? themes.levels.find(card->Card->ThemeCode()) : themes.levels.end();
        level != themes.levels.end())
      card->ThemeLevel = level->second;

  // Gives each pair of grade and level its own key, as long as the level stays within 0 to
  // MaxThemeLevel. If that were 5, grade 2 with level 3 would give 3 + 3 * 6 = 21, and an
  // incomplete deck, with grade -1, just its level.
  int32_t key = ThemeLevel + (GradeCode + 1) * (InventoryControl::MaxThemeLevel + 1);
  GradeBonusValue = deck.activeMembers > 0 ? InventoryControl::GetGradeThemeBonus(int16_t(key)) : 0;
  // Builds on GradeBonusValue, so it has to come after the line that sets it.
  ThemeMemberCountBonusValue = MemberCountBonus(themes.matching, GradeBonusValue, ExtraThemePercent());
}

namespace {

void TakeOff(CardItem& card) {
  card.ThemeLevel = 0;
  card.SetEquip(false);
}

}  // namespace

void GroupItem::EquipCard(const Shared<CardItem>& card, bool isNotify) {
  int32_t place = PlaceOf(*Group, *card);
  if (place == -1) return;
  auto& slot = CardItemList[size_t(place)];
  // The old card comes off before the new one is marked. In the other order, equipping the card
  // that is already there would leave it marked as not equipped.
  if (slot) TakeOff(*slot);
  slot = card;
  card->SetEquip(true);
  BonusCheck(card->Card->ThemeCode());
  if (isNotify) Events::Notify(EventKeys::CardEquip);
}

void GroupItem::UnequipCard(const Shared<CardItem>& card, bool isNotifyEvent) {
  int32_t place = PlaceOf(*Group, *card);
  if (place == -1 || !CardItemList[size_t(place)]) return;
  // The slot is empty before BonusCheck counts it. The pointer that exchange returns keeps the
  // card alive until TakeOff is through.
  TakeOff(*std::exchange(CardItemList[size_t(place)], nullptr));
  BonusCheck(card->Card->ThemeCode());
  if (isNotifyEvent) Events::Notify(EventKeys::CardUnequip);
}

// --- Live themes

Shared<LiveThemeControl::ThemeCardItem> GroupItem::GetLiveThemeCard(int32_t artistIndex) const {
  // While live themes are closed the list can be empty; then no index has a place and the answer
  // is null.
  return HasPlace(LiveThemeItemList, artistIndex) ? LiveThemeItemList[size_t(artistIndex)] : nullptr;
}

void GroupItem::SetupLiveThemeItems() {
  if (!LiveThemeControl::IsOpened()) return;
  LiveThemeItemList.assign(CardItemList.size(), nullptr);
  BackgroundLiveThemeCardCode = -1;
  for (auto& [code, item] : LiveThemeControl::LiveThemeCardMap()) {
    if (item->LiveThemeCard->GroupCode() != Code()) continue;
    int32_t place = item->GetArtistIndex();
    // Being equipped and being the background are separate: a card may be either, both or neither.
    if (item->IsEquip() && HasPlace(LiveThemeItemList, place)) LiveThemeItemList[size_t(place)] = item;
    if (item->IsBackground()) BackgroundLiveThemeCardCode = code;
  }
}

void GroupItem::SetupCurrentLiveTheme() {  // the latest of the group
  CurrentLiveThemeCode = -1;
  int32_t latest = -1;
  for (auto& item : LiveThemeControl::AllLiveThemeList()) {
    auto& theme = item->LiveTheme;
    // Of equal indices the first one stays: with 3, 7 and 7 the first 7 is taken. An index below 0
    // never counts.
    if (theme->GroupID() != Code() || theme->OrderIndex() <= latest) continue;
    latest = theme->OrderIndex();
    CurrentLiveThemeCode = theme->Code();
  }
}

// --- Lists

std::string GroupItem::ProfileGroupName() const { return majorGroup ? majorGroup->Name() : Group->ProfileGroupName(); }
// Without a major group, as in a plain deck, the names and the emblem are those of the group
// itself.
std::string GroupItem::CardGroupName() const { return majorGroup ? majorGroup->Name() : Group->CardGroupName(); }
Shared<DownloadPath> GroupItem::GroupEmblemPath() const {
  return majorGroup ? majorGroup->EmblemImagePath() : Group->EmblemImagePath();
}

bool GroupItem::IsDisplayed(DateTime now) const {
  auto& artists = Group->ArtistList();
  // One missing artist is enough to hide the whole group, as is having none at all.
  return !artists.empty() && std::ranges::find(artists, nullptr) == artists.end() && Group->IsDisplayed(now);
}

void GroupItem::ExtractPath(std::vector<Shared<DownloadPath>>& list) const {
  if (auto theme = ThemeControl::Find(ThemeCode)) list.push_back(theme->LargeNameImagePath());
  for (auto& card : CardItemList)
    if (card) card->ExtractSmallImagePath(list);
}
