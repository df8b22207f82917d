#include "events/hub/event_select_card_control.h"

#include "app/ports/events.h"
#include "app/texts/locale.h"
#include "cards/inventory_control.h"
#include "content/paths.h"
#include "data/ports.h"
#include "foundation/string.h"

namespace {

using Control = EventSelectCardControl;
using Groups = std::map<int32_t, GroupViewCode>;

const ContentControl control{"EventSelectCardControl", &Control::Open, &Control::Close};
const bool isFilled = [] {
  NetPorts::SetEventCardInfo = &Control::SetEventCardInfo;
  NetPorts::SetEventCardMessage = &Control::SetMessage;
  Ports::EventSelectCardControl_Find = [](int32_t code) {
    auto kind = Control::Find(code);
    return kind ? Ports::EventSelectCard{kind->Name(), kind->ProductImagePath} : Ports::EventSelectCard{};
  };
  return true;
}();

std::map<int32_t, Shared<Control::Data>> allKinds;

struct {
  NetPorts::EventCards cards;
  Groups groups;
  ColumnType type = ColumnType::Default;
  int32_t grade = -1;  // place of the card's
  int32_t chosenGroup = 0;
  bool wantsOtherGroup = false;
  struct {
    bool isOne = false;
    int64_t id = -1;
    bool isLimited = false;
  } message;
} ticket;

// The codes among them. The server sends texts, and one list or none.
std::vector<int32_t> CodesOf(const NetPorts::TextLists& lists) {
  std::vector<int32_t> codes;
  if (lists.empty()) return codes;
  for (auto& text : lists.front())
    if (auto code = StringExtension::TryParse<int32_t>(text))
      codes.push_back(*code);
    else
      DebugX::LogWarning("a ticket for cards names \"{0}\", which is no code", text);
  return codes;
}

int32_t GroupOfTheme(const CardControl::DataList& cards) {
  for (auto& card : cards)
    if (card->GroupCode() != InventoryControl::NotAvailableGroupCode) return card->GroupCode();
  return InventoryControl::NotAvailableGroupCode;
}

// Where it names no groups, they are those of what it names.
Groups GroupsOf(const NetPorts::EventCards& cards) {
  Groups groups;
  for (int32_t code : CodesOf(cards.groups)) groups[code];
  bool areNamed = !groups.empty();
  auto add = [&](int32_t group, std::vector<int32_t> GroupViewCode::* list, int32_t code) {
    if (!areNamed || groups.contains(group)) (groups[group].*list).push_back(code);
  };
  for (int32_t code : CodesOf(cards.themes))
    if (auto ofTheme = CardControl::FindThemeToCardList(code); !ofTheme.empty())
      add(GroupOfTheme(ofTheme), &GroupViewCode::ThemeCode, code);
  for (int32_t code : CodesOf(cards.artists))
    if (auto artist = ArtistControl::Find(code)) add(artist->GroupCode(), &GroupViewCode::ArtistCode, code);
  for (int32_t code : CodesOf(cards.cards))
    if (auto card = CardControl::Find(code)) add(card->GroupCode(), &GroupViewCode::CardCode, code);
  return groups;
}

}  // namespace

// --- Kinds

Control::Data::Data(Shared<EventSelectCardData> row)
    : model(std::move(row)),
      ProductImagePath(AssetPathControl::ToImagePath(
          model->productImage, AssetPathControl::PATH_FOLDER_IMAGE_SELECT_EVENTCARD, std::to_string(Code()))) {}
std::string Control::Data::Name() const { return LocaleControl::GetString(model->name); }
std::string Control::Data::Description() const {
  return model->description ? LocaleControl::GetString(*model->description) : "";
}
bool Control::Data::IsOfType(const CardControl::Data& card) const {
  constexpr int16_t noPrisms = 1, onlyPrisms = 2;
  return card.IsPrism() ? model->cardType != noPrisms : model->cardType != onlyPrisms;
}

void Control::Open() {
  Close();
  for (auto row : Storage<int32_t, EventSelectCardData>::Values()) allKinds[row->code] = std::make_shared<Data>(row);
}
void Control::Close() {
  allKinds.clear();
  ticket = {};
}
Shared<Control::Data> Control::Find(int32_t code) {
  auto found = allKinds.find(code);
  return found == allKinds.end() ? nullptr : found->second;
}

// --- The present ticket

void Control::SetEventCardInfo(NetPorts::EventCards cards) {
  if (auto type = ColumnsOf(!cards.groups.empty(), !cards.cards.empty(), !cards.themes.empty(), !cards.artists.empty()))
    ticket.type = *type;
  ticket.groups = GroupsOf(cards);
  ticket.cards = std::move(cards);
  ticket.grade = ticket.chosenGroup = 0;
}
void Control::ClearInfo() {
  int32_t kind = ItemCode();
  ticket.cards = {};
  ticket.cards.itemCode = kind;
  ticket.wantsOtherGroup = false;
  ticket.message = {};
}
bool Control::IsOffered() {
  auto& [themes, grades, groups, cards, artists, itemCode, allowsLimited] = ticket.cards;
  return !themes.empty() || !groups.empty() || !cards.empty() || !artists.empty();
}
int32_t Control::ItemCode() { return ticket.cards.itemCode; }
const std::vector<int32_t>& Control::CardGrade() { return ticket.cards.grades; }
int32_t Control::RewardCurrentIndex() { return ticket.grade; }
const Groups& Control::DisplayGroupData() { return ticket.groups; }
ColumnType Control::InitType() { return ticket.type; }

std::vector<CardControl::DataList> Control::Cards() {
  auto group = ticket.groups.find(ticket.chosenGroup);
  if (group == ticket.groups.end()) return {};
  auto kind = Find(ItemCode());
  auto cards = CardControl::FindToCardList(ticket.chosenGroup);
  std::erase_if(cards, [&](auto& card) {
    bool isLimited = card->Theme && card->Theme->IsLimitedTheme();
    return (isLimited && !ticket.cards.groupLimited) || !card->WithinPeriod() || !card->IsViewCard ||
           !card->IsGetCard || (kind && !kind->IsOfType(*card)) || !IsAllowed(ticket.type, group->second, *card);
  });
  return ByTheme(cards);
}

int32_t Control::RewardGroupIndex() { return ticket.chosenGroup; }
void Control::SetSelectGroupIndex(int32_t groupCode) { ticket.chosenGroup = groupCode; }
bool Control::IsBacktoGroupSelect() { return ticket.wantsOtherGroup; }
void Control::SetBacktoGroupSelect(bool value) { ticket.wantsOtherGroup = value; }

void Control::SetMessage(bool state, int64_t messageID, bool isLimited) {
  ticket.message = {state, messageID, isLimited};
  ticket.wantsOtherGroup = false;
}
bool Control::MessageState() { return ticket.message.isOne; }
int64_t Control::MessageID() { return ticket.message.id; }
bool Control::MessageLimited() { return ticket.message.isLimited; }
