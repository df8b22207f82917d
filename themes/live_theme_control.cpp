#include "themes/live_theme_control.h"

#include "app/ports/themes.h"
#include "cards/inventory_control.h"
#include "data/ports.h"
#include "foundation/event_bus.h"
#include "foundation/log.h"
#include "foundation/string.h"
#include "net/commands/live_theme.h"
#include "net/ports.h"
#include "net/response_code.h"
#include "themes/rules/new_marks.h"
#include "wallet/user_prefs.h"

namespace Prefs = UserControl::Prefs;

namespace {

using AccountCards = Storage<int16_t, LiveThemeCard>;

struct State {
  bool isOpened = false;
  OrderedMap<int16_t, Shared<LiveThemeItem>> themes;
  LiveThemeControl::CardMap cards;  // that the player owns
  std::vector<Shared<LiveThemeItem>> all, displayed;
  std::vector<int16_t> sounds, videos;  // that the player owns
  int16_t leader = -1;
} state;

// These outlive the player.
bool isInGame = true;
bool isNew = false;

ConfiguredSetting open{"LiveThemeControl.IsLiveThemeOpen", &isInGame};
const bool isFilled = [] {
  Ports::LiveThemeControl_IsLiveThemeOpen = &LiveThemeControl::IsLiveThemeOpen;
  Ports::LiveThemeControl_IsNew = &LiveThemeControl::IsNew;
  NetPorts::OpenLiveThemeCards = [](const std::vector<LiveThemeCard>& cards) {
    std::vector<Shared<LiveThemeCard>> records;
    for (auto& card : cards) records.push_back(std::make_shared<LiveThemeCard>(card));
    AccountCards::Open(records, [](auto& card) { return card.cardID; }, "Account");
  };
  return true;
}();

bool Has(const std::vector<int16_t>& codes, int16_t code) { return std::ranges::count(codes, code) > 0; }

LiveThemeItemState StateOf(bool isOwned, bool isOnCard) {
  if (isOwned) return LiveThemeItemState::ON;
  return isOnCard ? LiveThemeItemState::OFF : LiveThemeItemState::NONE;
}

// --- What the player owns

void OpenCards() {
  state.cards = {};
  for (auto record : AccountCards::Values()) {
    auto card = LiveThemeCardDataControl::Find(record->cardID);
    if (!card) {
      DebugX::LogWarning("the player owns a live theme's card {0}, which isn't known", record->cardID);
      continue;
    }
    auto item = std::make_shared<ThemeCardItem>(ThemeCardItem{.LiveThemeCard = card, .Raw = record});
    item->isHave = true;
    item->soundState = StateOf(record->soundState.has_value(), card->IsLiveThemeSound());
    item->videoState = StateOf(record->videoState.has_value(), card->IsLiveThemeGif());
    state.cards.Add(record->cardID, item);
  }
}

void DropUnknown(std::vector<int16_t>& codes, std::string_view medium, bool (*isKnown)(int16_t)) {
  std::erase_if(codes, [&](int16_t code) {
    if (isKnown(code)) return false;
    DebugX::LogWarning("the player owns a live theme's {0} {1}, which isn't known", medium, code);
    return true;
  });
}

// Sounds and videos may be owned without their card.
Shared<ThemeCardItem> MissingCard(const Shared<LiveThemeCardDataControl::Data>& card) {
  auto record = std::make_shared<LiveThemeCard>();
  record->cardID = card->Code();
  auto item = std::make_shared<ThemeCardItem>(ThemeCardItem{.LiveThemeCard = card, .Raw = record});
  item->soundState =
      StateOf(card->IsLiveThemeSound() && Has(state.sounds, card->LiveThemeSoundID()), card->IsLiveThemeSound());
  item->videoState =
      StateOf(card->IsLiveThemeGif() && Has(state.videos, card->LiveThemeGifID()), card->IsLiveThemeGif());
  return item;
}

// --- Themes

std::vector<Shared<LiveThemeItem>> ThemesOf(bool isAll, int32_t group) {
  std::vector<Shared<LiveThemeItem>> list;
  for (auto& [code, theme] : state.themes)
    if (isAll || theme->LiveTheme->GroupID() == group) list.push_back(theme);
  std::ranges::stable_sort(list, {}, [](auto& theme) { return theme->LiveTheme->OrderIndex(); });
  return list;
}

void OpenThemes() {
  state.themes = {};
  for (auto& [code, theme] : LiveThemeDataControl::Map()) {
    if (!theme->Group) continue;
    auto item = std::make_shared<LiveThemeItem>(LiveThemeItem{theme, theme->Group, {}});
    item->ThemeCardItemList.resize(size_t(std::max<int>(theme->Group->MemberCount(), 1)));
    state.themes.Add(code, item);
  }
  for (auto& [code, card] : LiveThemeCardDataControl::Map()) {
    auto theme = state.themes.Find(card->LiveThemeID());
    int32_t place = card->ArtistIndex();
    if (!theme || place < 0 || size_t(place) >= (*theme)->ThemeCardItemList.size()) continue;
    auto owned = state.cards.Find(code);
    (*theme)->ThemeCardItemList[size_t(place)] = owned ? *owned : MissingCard(card);
  }
  state.all = state.displayed = ThemesOf(true, -1);
}

// The card's place in its theme; null: it has none.
Shared<ThemeCardItem> ItemOf(const Shared<LiveThemeCardDataControl::Data>& card) {
  auto theme = card ? LiveThemeControl::FindToLiveThemeItem(card->LiveThemeID()) : nullptr;
  return theme ? theme->GetLiveThemeCard(card->ArtistIndex()) : nullptr;
}

// --- New marks. The device remembers which cards the player has seen.

constexpr const char* seenCount = "live_theme_count";
std::string SeenKey(size_t place) { return fmt::format("live_theme_card_{}", place); }

std::vector<int16_t> Seen() {
  std::vector<int16_t> codes;
  for (int32_t i = 0, count = Prefs::GetInt(seenCount); i < count; ++i)
    if (auto code = StringExtension::TryParse<int16_t>(Prefs::GetString(SeenKey(size_t(i))))) codes.push_back(*code);
  return codes;
}

void SaveSeen() {
  size_t place = 0;
  for (auto& [code, card] : state.cards) Prefs::SetString(SeenKey(place++), std::to_string(code));
  for (auto old = size_t(std::max(Prefs::GetInt(seenCount), 0)); place < old;) Prefs::DeleteKey(SeenKey(--old));
  Prefs::SetInt(seenCount, int32_t(place));
}

void MarkNewCards() {
  std::vector<int16_t> owned;
  for (auto& [code, card] : state.cards) owned.push_back(code);
  auto seen = Seen();
  for (int16_t code : NewLiveThemeCards(owned, seen)) (*state.cards.Find(code))->isNew = true;
  if (seen.empty()) SaveSeen();
}

void TellNew() {
  isNew = true;
  BroadcastTunnel<std::string, NoArgs>::Notify(EventKeys::LiveThemeCardGet);
}

void AddMedium(std::vector<int16_t>& owned, int16_t code, const Shared<LiveThemeCardDataControl::Data>& card,
               LiveThemeItemState ThemeCardItem::* itemState) {
  auto item = ItemOf(card);
  if (!state.isOpened || !item) return;
  (*item).*itemState = LiveThemeItemState::ON;
  if (Has(owned, code)) return;
  owned.push_back(code);
  TellNew();
}

// --- Requests

void Answer(const Handle& reply, const LiveThemeControl::Done& done, const std::function<void()>& change) {
  if (reply->isSucceed()) change();
  done(reply->isSucceed() ? ResponseCode::OK : reply->code());
}

// Decks take their live themes from the cards' flags.
void RefreshDeck(const ThemeCardItem& card) {
  if (auto deck = card.GetGroupItem()) deck->SetupLiveThemeItems();
}

// Of all cards that `isRival` the flag is taken away.
void SetFlag(const Shared<ThemeCardItem>& card, bool LiveThemeCard::* flag, bool isOn,
             const std::function<bool(const ThemeCardItem&)>& isRival) {
  for (auto& [code, other] : state.cards)
    if (isOn && isRival(*other)) (*other->Raw).*flag = false;
  (*card->Raw).*flag = isOn;
  RefreshDeck(*card);
}

}  // namespace

bool LiveThemeControl::IsLiveThemeOpen() { return isInGame; }
bool LiveThemeControl::IsNew() { return isNew; }
bool LiveThemeControl::IsOpened() { return state.isOpened; }

void LiveThemeControl::GetList(Done done) {
  LiveTheme::getList([done](const Handle& reply, int16_t leader, const std::vector<int16_t>& sounds,
                            const std::vector<int16_t>& videos) {
    Answer(reply, done, [&] {
      state.leader = leader;
      state.sounds = sounds;
      state.videos = videos;
    });
  });
}

void LiveThemeControl::Open() {
  state.isOpened = true;
  isNew = false;
  DropUnknown(state.sounds, "sound", [](int16_t code) { return LiveThemeSoundDataControl::Find(code) != nullptr; });
  DropUnknown(state.videos, "video", [](int16_t code) { return LiveThemeGifDataControl::Find(code) != nullptr; });
  OpenCards();
  OpenThemes();
  MarkNewCards();
  InventoryControl::SetLiveThemeData();
}

void LiveThemeControl::Close() {
  state = {};
  SelectedLiveThemeCardCode = -1;
}

// --- Themes

const std::vector<Shared<LiveThemeItem>>& LiveThemeControl::AllLiveThemeList() { return state.all; }
const std::vector<Shared<LiveThemeItem>>& LiveThemeControl::DisplayLiveThemeList() { return state.displayed; }
void LiveThemeControl::UpdateDisplayLiveThemeList(bool isAll, int32_t groupID) {
  state.displayed = ThemesOf(isAll, groupID);
}
Shared<LiveThemeItem> LiveThemeControl::FindToLiveThemeItem(int16_t theme) {
  auto found = state.themes.Find(theme);
  return found ? *found : nullptr;
}

// --- What the player owns

const LiveThemeControl::CardMap& LiveThemeControl::LiveThemeCardMap() { return state.cards; }
Shared<ThemeCardItem> LiveThemeControl::FindToThemeCardItem(int16_t code) {
  auto found = state.cards.Find(code);
  return found ? *found : nullptr;
}
bool LiveThemeControl::CheckLiveThemeSound(int16_t code) { return Has(state.sounds, code); }
bool LiveThemeControl::CheckLiveThemeLivePhoto(int16_t code) { return Has(state.videos, code); }

std::vector<Shared<DownloadPath>> LiveThemeControl::GetNeedResourceList() {
  std::vector<Shared<DownloadPath>> list;
  for (int16_t code : state.videos)
    if (auto video = LiveThemeGifDataControl::Find(code); video && !video->IsExistVideoFile())
      list.push_back(video->VideoDownloadPath);
  for (int16_t code : state.sounds)
    if (auto sound = LiveThemeSoundDataControl::Find(code); sound && !sound->IsExistSoundFile())
      list.push_back(sound->SoundPreviewDownloadPath);
  return list;
}

void LiveThemeControl::AddLiveThemeCard(const Shared<ThemeCardItem>& item, int64_t objectID) {
  if (!state.isOpened || state.cards.Find(item->CardID())) return;
  auto& card = *item->LiveThemeCard;
  item->isNew = item->isHave = true;
  item->Raw->objectID = objectID;
  if (item->soundState == LiveThemeItemState::ON) item->Raw->soundState = card.LiveThemeSoundID();
  if (item->videoState == LiveThemeItemState::ON) item->Raw->videoState = card.LiveThemeGifID();
  state.cards.Add(card.Code(), item);
  AccountCards::Add(card.Code(), item->Raw);
  MarkNewCards();
  TellNew();
}
void LiveThemeControl::AddLiveThemeSound(int16_t code) {
  AddMedium(state.sounds, code, LiveThemeCardDataControl::FindAsSoundID(code), &ThemeCardItem::soundState);
}
void LiveThemeControl::AddLiveThemeVideo(int16_t code) {
  AddMedium(state.videos, code, LiveThemeCardDataControl::FindAsVideoID(code), &ThemeCardItem::videoState);
}

void LiveThemeControl::HideNewMark() {
  SaveSeen();
  for (auto& [code, card] : state.cards) card->isNew = false;
  isNew = false;
}

// --- Requests

int16_t LiveThemeControl::LeaderCode() { return state.leader; }

void LiveThemeControl::SetLeader(Done done, int16_t theme, bool isSet) {
  LiveTheme::setLeader(
      [=](const Handle& reply) { Answer(reply, done, [&] { state.leader = isSet ? theme : int16_t(-1); }); }, theme,
      isSet);
}

void LiveThemeControl::Equip(Done done, int16_t code, bool isEquip) {
  auto card = FindToThemeCardItem(code);
  if (!card) return done(ResponseCode::EXCEPT);
  auto equip = [=] {
    SetFlag(card, &LiveThemeCard::isEquip, isEquip,
            [&](auto& other) { return other.LiveThemeCard->ArtistID() == card->LiveThemeCard->ArtistID(); });
  };
  LiveTheme::equip([=](const Handle& reply) { Answer(reply, done, equip); }, card->ObjectID(), isEquip);
}

void LiveThemeControl::ApplyBackground(Done done, int16_t code, bool isApply) {
  auto card = FindToThemeCardItem(code);
  if (!card) return done(ResponseCode::EXCEPT);
  auto apply = [=] {
    SetFlag(card, &LiveThemeCard::isBackground, isApply,
            [&](auto& other) { return other.LiveThemeCard->GroupCode() == card->LiveThemeCard->GroupCode(); });
  };
  LiveTheme::applyBackground([=](const Handle& reply) { Answer(reply, done, apply); }, card->ObjectID(), isApply);
}
