/*
 * Joins the server's record of a card with what the tables say of it. Both constructors end in
 * SetAccount, which works out the enhancement code, the grade bonus and the price from the
 * record's grade and level. A new grade or level therefore has to come in through SetAccount, or
 * these values go stale. Card and SortCardIndex are set at construction alone and don't follow a
 * later record.
 */
#include "cards/card_item.h"

#include "carddata/widgets/card_view_data.h"
#include "cards/card_intensify_control.h"
#include "cards/inventory_control.h"

namespace {

// Null: no such row, or the tables aren't open.
template <class Row>
Shared<Row> RowOf(int32_t code) {
  return Storage<int16_t, Row>::IsOpened() ? Storage<int16_t, Row>::Find(int16_t(code)) : nullptr;
}

// Sorts by group, then theme, then artist: indexes 3, 4 and 5 give 30405. The order holds while
// theme and artist indexes stay below 100.
int32_t PlaceAmongAll(const CardControl::Data* card) {
  if (!card || card->IsMaterial()) return 0;
  return card->GroupIndex * 10000 + (card->Theme ? card->Theme->Index() * 100 : 0) + card->Artist->Index();
}

::Card NewRecord(const CardControl::Data& card, CardGrade grade, int16_t level) {
  ::Card record;
  record.cardID = card.Code();
  record.grade = grade;
  record.level = level;
  record.isPrism = card.IsPrism();
  return record;
}

}  // namespace

// Card is declared before SortCardIndex and so is ready when its place is worked out. The account
// is moved only in the body, after its cardID has been read.
CardItem::CardItem(Shared<::Card> account)
    : Card(CardControl::Find(account->cardID)), SortCardIndex(PlaceAmongAll(Card.get())) {
  SetAccount(std::move(account));
}
CardItem::CardItem(Shared<CardControl::Data> card, CardGrade grade, int16_t level)
    : Card(std::move(card)), SortCardIndex(PlaceAmongAll(Card.get())) {
  // Reads the member, as the parameter has been moved from. The card must not be null here.
  SetAccount(std::make_shared<::Card>(NewRecord(*Card, grade, level)));
}

void CardItem::SetAccount(Shared<::Card> account) {
  Raw = std::move(account);
  IntensifyCode = CardIntensifyControl::GetCode(Grade(), Level());
  // Without open tables or a row for the grade, the bonus and the price below become 0.
  auto bonus = RowOf<CardGradeBonusData>(int32_t(Grade()));
  CardGradeBonusValue = bonus ? bonus->gradeValue : 0;
  auto sale = RowOf<CardSellData>(int32_t(Grade()));
  SellPrice = sale ? sale->price : 0;
}

int32_t CardItem::ThemeValue() const {
  auto& values = InventoryControl::ThemeAbilityValues;
  bool isKnown =
      ThemeLevel >= 1 && ThemeLevel <= InventoryControl::MaxThemeLevel && size_t(ThemeLevel) <= values.size();
  // Levels count from 1, so level 3 reads values[2]. Level 0 and levels beyond the list add
  // nothing.
  return isKnown ? values[size_t(ThemeLevel) - 1] : 0;
}
bool CardItem::IsMaxLevel() const {
  return Level() >= (IsRCard() ? InventoryControl::MaxRCardLevel : InventoryControl::MaxCardLevel);
}
bool CardItem::IsUnAvailableCard() const {
  return !Card || !Card->IsEquipCard() || Card->GroupCode() == InventoryControl::NotAvailableGroupCode;
}
Shared<CardBalanceData> CardItem::FindBalanceData() const {
  // Each grade starts five rows after the one before: B is 1, so B at level 3 is row 1 * 5 + 3 - 1
  // = 7.
  return RowOf<CardBalanceData>(int32_t(Grade()) * 5 + Level() - 1);
}

void CardItem::ExtractLargeImagePath(std::vector<Shared<DownloadPath>>& list) const {
  if (Card && !IsMaterialCard()) ViewControl::ExtractLargeImagePath(list, FactsOf(*this));
}
void CardItem::ExtractSmallImagePath(std::vector<Shared<DownloadPath>>& list) const {
  if (Card) ViewControl::ExtractSmallImagePath(list, FactsOf(*this));
}

::Card CardItem::ToCard(int32_t code) const {
  // A copy, so unlocking it leaves this card's own record as it was.
  auto card = *Raw;
  card.cardID = code;
  card.isPrism = IsPrism();
  card.isLock = false;
  return card;
}
std::string CardItem::ToCardJSON() const { return toText(ToCard(CardID())); }

std::string CardItem::ToString() const {
  constexpr std::string_view grades[] = {"EMPTY", "C", "B", "A", "S", "R", "NON"};
  // EMPTY is -1, hence the shift by one. A number below that wraps to a huge index and is printed
  // as a number, like one above NON.
  auto grade = size_t(int32_t(Grade()) + 1);
  return fmt::format("[CardItem: ObjectID={}, CardID={}, Energy={}, Score={}, Grade={}, Level={}, ThemeLevel={}]",
                     ObjectID(), CardID(), Energy(), Score(),
                     grade < std::size(grades) ? grades[grade] : std::to_string(int32_t(Grade())), Level(), ThemeLevel);
}
