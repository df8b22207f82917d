#include "carddata/master/card_control.h"

#include "app/ports/carddata.h"
#include "carddata/master/table_rows.h"
#include "content/paths.h"
#include "content/pending.h"
#include "content/stored/version_index.h"
#include "device/ports.h"
#include "net/key_vault.h"
#include "net/time_control.h"

using namespace AssetPathControl;

namespace {

struct GroupInfo {
  CardControl::DataList cards;
  std::unordered_map<int32_t, CardControl::DataList> themes;
  std::vector<int32_t> unexposedArtists;
};

TableRows<int32_t, CardData, CardControl::Data> cards;
struct State {  // made of the cards while they are read
  std::unordered_map<int32_t, GroupInfo> groups;
  std::unordered_map<int32_t, std::vector<int32_t>> rehearsals;
  std::unordered_set<int32_t> enabledThemes, cardbookThemes;
} state;

ContentControl control{"CardControl", &CardControl::Open, &CardControl::Close};
const bool isFilled = [] {
  Ports::CardControl_IsUnExposeGroup = &CardControl::IsUnExposeGroup;
  Ports::CardControl_IntensifyPercentage = [](int32_t code) {
    auto card = CardControl::Find(code);
    return card ? int32_t(card->IntensifyPercentage().value_or(0)) : 0;
  };
  return true;
}();

// The middle value of each kind allows the artist's issue themes.
template <class Kind>
bool Allows(Kind kind, const CardControl::Data& card) {
  if (int32_t(kind) == 1) return card.Artist->IsIssueTheme(card.ThemeCode());
  return int32_t(kind) == 0;
}

void AddOnce(std::vector<int32_t>& list, int32_t code) {
  if (std::ranges::find(list, code) == list.end()) list.push_back(code);
}

void AddToIndexes(const Shared<CardControl::Data>& card) {
  if (card->Theme && card->Theme->RehearsalTheme()) AddOnce(state.rehearsals[card->GroupCode()], card->Code());
  if (card->IsMaterial()) return;

  auto type = card->Artist->Type();
  auto& group = state.groups[card->GroupCode()];
  group.cards.push_back(card);
  group.themes[card->ThemeCode()].push_back(card);
  if (type->ViewType() == ArtistViewType::UNEXPOSE) AddOnce(group.unexposedArtists, card->ArtistCode());

  // One card is enough for its theme.
  if (Allows(type->ViewType(), *card)) state.enabledThemes.insert(card->ThemeCode());
  if (Allows(type->CardBookScoreType(), *card)) state.cardbookThemes.insert(card->ThemeCode());
}

const GroupInfo* InfoOf(int32_t group) {
  auto found = state.groups.find(group);
  return found == state.groups.end() ? nullptr : &found->second;
}

const CardControl::DataList noCards;
const std::vector<int32_t> noCodes;

}  // namespace

// --- A card

CardControl::Data::Data(Shared<CardData> row) : model(std::move(row)) {
  if (!IsMaterial()) {
    Group = GroupControl::Find(GroupCode());
    Artist = ArtistControl::Find(ArtistCode());
    Theme = ThemeControl::Find(ThemeCode());
    if (!Group) throw std::out_of_range(fmt::format("there is no group {}", GroupCode()));
    if (!Artist) throw std::out_of_range(fmt::format("there is no artist {}", ArtistCode()));
    GroupName = Group->Name();
    GroupIndex = Group->Index();

    auto type = Artist->Type();
    IsGetCard = Allows(type->CardAppearType(), *this);
    IsViewCard = Allows(type->ViewType(), *this);
  }
  if (Theme) {
    ThemeType = ThemeTypeControl::Find(Theme->ThemeTypeCode());
    if (Theme->IsSpecialType()) {  // it has a space in place of a portrait
      model->zoomUpCardImage = model->zoomUpCardVideo = model->zoomUpCardVideoPreview = "";
      model->zoomUpCardVideoSound.reset();
    }
  }
  if (model->prism) PrismData = PrismControl::Find(*model->prism);
  AssetControl::AddDownloadPath(SmallImagePath());
  AssetControl::AddDownloadPath(LargeImagePath());
}

bool CardControl::Data::IsMaterial() const {
  return model->material == KeyVault::GameControlDataInfo().materialCardGroup;
}
bool CardControl::Data::IsEquipCard() const { return Artist && Artist->Type()->IsEquip(); }
bool CardControl::Data::IsCardUseType() const { return Artist && Artist->Type()->CardUseType(); }
ArtistCardBookScoreType CardControl::Data::GetCardBookScoreType() const {
  return Artist ? Artist->Type()->CardBookScoreType() : ArtistCardBookScoreType::UNAPPLIED;
}
bool CardControl::Data::WithinPeriod() const {
  TimeSpan remaining;
  return TimeControl::WithinPeriod(StartAt(), EndAt(), remaining);
}
CardGrade CardControl::Data::ZoomUpCardVideoUnlock() const {
  return CardGrade(model->zoomUpCardVideoUnlock.value_or(int16_t(CardGrade::R)));
}

int32_t CardControl::Data::CompareTo(const Data* other) const {
  if (!other) return 1;
  auto index = [](const Data& card) { return card.Artist ? card.Artist->Index() : 0; };
  return (index(*this) - index(*other)) * 10000 + (ThemeCode() - other->ThemeCode());
}

// --- Its pictures

namespace {

Shared<DownloadPath> ImageOf(const CardControl::Data& card, const std::string& url, const char* suffix) {
  return ToImagePath(url, PATH_FOLDER_IMAGE_CARD, std::to_string(card.Code()), suffix);
}
Shared<DownloadPath> ImageIfAny(const CardControl::Data& card, const std::string& url, const char* suffix) {
  return url.empty() ? nullptr : ImageOf(card, url, suffix);
}

}  // namespace

const Shared<DownloadPath>& CardControl::Data::SmallImagePath() const {
  return Kept(small_, [&] { return ImageOf(*this, model->cardImageSmall, "_s"); });
}
const Shared<DownloadPath>& CardControl::Data::LargeImagePath() const {
  return Kept(large_, [&] { return ImageOf(*this, model->cardImageLarge, "_l"); });
}
const Shared<DownloadPath>& CardControl::Data::RemoveImagePath() const {
  return Kept(remove_, [&] { return ImageOf(*this, model->cardImageLargeRemove, "_r"); });
}
const Shared<DownloadPath>& CardControl::Data::ZoomUpCardImagePath() const {
  return Kept(zoomImage_, [&] { return ImageIfAny(*this, model->zoomUpCardImage, "_zui"); });
}
const Shared<DownloadPath>& CardControl::Data::ZoomUpCardVideoPreviewPath() const {
  return Kept(zoomPreview_, [&] { return ImageIfAny(*this, model->zoomUpCardVideoPreview, "_zuvp"); });
}
const Shared<DownloadPath>& CardControl::Data::ZoomUpCardVideoPath() const {
  return Kept(zoomVideo_, [&] {
    return model->zoomUpCardVideo.empty()
               ? nullptr
               : ToVideoReversePath(model->zoomUpCardVideo, PATH_FOLDER_VIDEO_CARD, std::to_string(Code()), "_zuv");
  });
}

bool CardControl::Data::ZoomUpDataIsInstalled() const {
  if (ZoomUpVideoOn())
    return WWWFile::DownloadPathExists(ZoomUpCardVideoPath()) &&
           WWWFile::DownloadPathExists(ZoomUpCardVideoPreviewPath());
  return !ZoomUpImageOn() || WWWFile::DownloadPathExists(ZoomUpCardImagePath());
}
bool CardControl::Data::IsExistRemoveImageFile() const { return WWWFile::DownloadPathExists(RemoveImagePath()); }

CardControl::Data::ArtistTransform CardControl::Data::ArtistTrans() const {
  if (model->cardImageRemovePosition.empty()) return {};
  auto json = Json::parse(model->cardImageRemovePosition);
  auto vector = [&](std::string_view key) {
    auto number = [&](std::string_view axis) { return fromJson<std::optional<float>>(json[key][axis]).value_or(0); };
    return Vec3{number("x"), number("y"), number("z")};
  };
  return {vector("position"), vector("scale")};
}

// --- The table

void CardControl::Open() {
  Close();
  cards.Open([](auto& row) {
    auto card = std::make_shared<Data>(row);
    AddToIndexes(card);
    return card;
  });
}
void CardControl::Close() {
  cards.Close();
  state = {};
}

Shared<CardControl::Data> CardControl::Find(int32_t code) { return cards.Find(code); }
const OrderedMap<int32_t, Shared<CardControl::Data>>& CardControl::Map() { return cards.All(); }

CardControl::DataList CardControl::FindToCardList(int32_t groupCode) {
  DataList list;
  for (auto& [code, card] : Map())
    if (card->GroupCode() == groupCode) list.push_back(card);
  return list;
}
CardControl::DataList CardControl::FindThemeToCardList(int32_t themeCode) {
  DataList list;
  for (auto& [code, card] : Map())
    if (card->ThemeCode() == themeCode) list.push_back(card);
  return list;
}

const CardControl::DataList& CardControl::GetCardCount(int32_t groupCode) {
  auto info = InfoOf(groupCode);
  return info ? info->cards : noCards;
}
const CardControl::DataList& CardControl::GetCardCount(int32_t groupCode, int32_t themeCode) {
  auto info = InfoOf(groupCode);
  if (!info) return noCards;
  auto found = info->themes.find(themeCode);
  return found == info->themes.end() ? noCards : found->second;
}
const std::vector<int32_t>& CardControl::RehearsalList(int32_t groupCode) {
  auto found = state.rehearsals.find(groupCode);
  return found == state.rehearsals.end() ? noCodes : found->second;
}

const std::vector<int32_t>& CardControl::GetUnExposeArtistList(int32_t groupCode) {
  auto info = InfoOf(groupCode);
  return info ? info->unexposedArtists : noCodes;
}
bool CardControl::IsUnExposeGroup(int32_t groupCode) {
  auto group = GroupControl::Find(groupCode);
  auto info = InfoOf(groupCode);
  return group && info && info->unexposedArtists.size() >= size_t(group->MemberCount());
}
bool CardControl::IsEnableTheme(int32_t themeCode) { return state.enabledThemes.contains(themeCode); }
bool CardControl::IsEnableCardbookTheme(int32_t themeCode) { return state.cardbookThemes.contains(themeCode); }
