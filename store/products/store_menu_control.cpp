/*
 * Sorts the store's unlocked menus by whether they have something to sell, and tells which banners
 * are due and which menus hold something new. Open builds the menus from the stored rows,
 * UpdateDisplayListAll splits them by asking the product tables, and UpdateDisplayList then picks
 * one tab group from the filled ones, so the updates must run in that order. These lists are
 * snapshots: the IsUpdate methods compare them with the present state but leave them as they are.
 * The time a menu was seen lives in the device's preferences, apart from the rest.
 */
#include "store/products/store_menu_control.h"

#include "content/paths.h"
#include "data/ports.h"
#include "data/storage.h"
#include "device/ads/ad_control.h"
#include "specialstores/backgrounds/lobby_bg_store_data_control.h"
#include "specialstores/packs/artist_pack_data_control.h"
#include "specialstores/packs/artist_store_data_control.h"
#include "specialstores/shop/my_store_info_control.h"
#include "store/products/card_store_control.h"
#include "store/products/currency_store_control.h"
#include "store/products/diamond_store_control.h"
#include "store/products/free_diamond_store_control.h"
#include "store/products/recommend_store_control.h"
#include "store/products/special_store_control.h"
#include "store/products/store_news_control.h"
#include "store/rules/code_list.h"
#include "store/rules/new_mark.h"
#include "store/store_popup.h"

namespace {

using Page = StorePopup::TYPE;
using List = StoreMenuControl::List;

// Close resets this as a whole, so anything that has to survive closing must stay outside. The
// lists share their menus with the map.
struct {
  bool isOpened = false;
  OrderedMap<int16_t, Shared<StoreMenuControl::Data>> menus;  // that are unlocked
  List filled, unfilled;                                      // with products, and without
  List bannerShown, bannerComing;
  List ofGroup;
} state;

// Open needs the wrapper because a default argument is not part of a function's type and is lost
// through a pointer.
ContentControl control{"StoreMenuControl", [] { StoreMenuControl::Open(); }, &StoreMenuControl::Close};

const bool isFilled = [] {
  // The answer is the first tab of the code's whole group, which may be another menu than the one
  // asked for. As a side effect DisplayList holds that group afterwards.
  Ports::StoreMenuControl_FirstTab = [](int16_t code) -> std::optional<Page> {
    auto menu = StoreMenuControl::Find(code);
    if (!menu) return std::nullopt;
    StoreMenuControl::UpdateDisplayListAll();  // the tables of products may have opened since
    StoreMenuControl::UpdateDisplayList(menu->TapGroup());
    auto& listed = StoreMenuControl::DisplayList();
    // NewBanner is the fallback when no menu of the group has products.
    return listed.empty() ? Page::NewBanner : Page(listed.front()->StoreType());
  };
  return true;
}();

// Emptied by the next Open, not by Close.
std::vector<int16_t> codes;  // of these menus, also while closed

// The first menus outlive the table: a later one keeps the order of the headers.
StoreMenuControl::Codes firstOfGroup, firstOfType;

// Drops entries whose menu is gone, then offers each present menu for its key. This relies on Add
// leaving an existing key alone: if 2000 and 2001 share group 2 and 2000 comes first, 2 stays with
// 2000, and passes to 2001 once 2000 is gone.
void KeepFirst(StoreMenuControl::Codes& firsts, int16_t (StoreMenuControl::Data::*kind)() const) {
  // The keys are gathered first, so that firsts isn't changed while the loop walks over it.
  std::vector<int16_t> gone;
  for (auto& [key, code] : firsts)
    if (!state.menus.Find(code)) gone.push_back(key);
  for (auto key : gone) firsts.Remove(key);
  // Unary * binds tighter than .*, so kind is called on the menu itself.
  for (auto& [code, menu] : state.menus) firsts.Add((*menu.*kind)(), code);
}

// --- The tables, with what is on sale now.

const auto& Recommended() {
  // Even a plain question about a menu can therefore rebuild the product list.
  if (RecommendStoreControl::IsUpdateDisplayList()) RecommendStoreControl::UpdateDisplayList();
  return RecommendStoreControl::DisplayList();
}
const auto& Special() {
  // The refresh uses the default arguments, so it replaces a category or parent filter set
  // earlier.
  if (SpecialStoreControl::IsUpdateDisplayList()) SpecialStoreControl::UpdateDisplayList();
  return SpecialStoreControl::DisplayList();
}
const auto& Backgrounds() {
  if (LobbyBgStoreDataControl::IsUpdateDisplayList()) LobbyBgStoreDataControl::UpdateDisplay();
  return LobbyBgStoreDataControl::DisplayList();
}

// --- When a menu was seen. The device remembers it under the menu's name.

std::string MarkKey(int16_t code) {
  static const std::map<int16_t, std::string> names{
      {0,                              "New0"        },
      {StoreMenuControl::Recommand100, "Recommand100"},
      {StoreMenuControl::Recommand101, "Recommand101"},
      {StoreMenuControl::Recommand102, "Recommand102"},
      {StoreMenuControl::Cardpack2000, "Cardpack2000"},
      {StoreMenuControl::Cardpack2001, "Cardpack2001"},
      {StoreMenuControl::Diamond,      "Diamond"     },
      {StoreMenuControl::Rhytmpoint,   "Rhytmpoint"  },
      {StoreMenuControl::Headphone,    "Headphone"   },
      {StoreMenuControl::FreeDiamond,  "FreeDiamond" },
      {StoreMenuControl::Select4000,   "Select4000"  },
      {StoreMenuControl::Select4001,   "Select4001"  },
      {StoreMenuControl::Select4002,   "Select4002"  },
      {StoreMenuControl::MyStore,      "MyStore"     },
      {StoreMenuControl::Lobbybg7000,  "Lobbybg7000" },
      {StoreMenuControl::Lobbybg7001,  "Lobbybg7001" },
      {StoreMenuControl::Lobbybg7002,  "Lobbybg7002" },
      {StoreMenuControl::ArtistPack,   "ArtistPack"  },
      {StoreMenuControl::Inventory,    "Inventory"   },
      {StoreMenuControl::PopupStore,   "PopupStore"  },
  };
  auto name = names.find(code);
  return name == names.end() ? std::to_string(code) : name->second;
}
void MarkSeen(int16_t code) { preferences().setText(MarkKey(code), ToStamp(TimeControl::CurrentTime())); }

}  // namespace

// The codes are read through data, since row is moved from by then; data must stay declared before
// PointRewardIDList.
StoreMenuControl::Data::Data(Shared<StoreMenuData> row)
    : data(std::move(row)), PointRewardIDList(CodeList<int16_t>(data->pointRewardID)) {}
// Each of the two card pack menus has its own condition; any other menu is never free.
bool StoreMenuControl::Data::IsFree() const {
  if (Code() == Cardpack2000) return ADControl::IsFreePremiumCardPack();
  return Code() == Cardpack2001 && ADControl::IsFreeNormalCardPack();
}
bool StoreMenuControl::Data::IsDisplayed(DateTime now) const { return TypeUtility::ToTerm(*data, 0, 0).Contains(now); }
// Null outside the display term, and also when the banner for the current language is empty.
// BannerImagePathValid accepts either language, so a menu with just a Korean banner passes there
// and still gives null here to others.
Shared<DownloadPath> StoreMenuControl::Data::BannerImagePath() const {
  if (!IsDisplayed(TimeControl::CurrentTime())) return nullptr;
  bool isKorean = LocaleControl::LanguageBuiltInType() == Language::koKR;
  auto& url = isKorean ? data->bannerContentsKR : data->bannerContentsUS;
  // Each language has its own cached path, so a change of language doesn't return the other one's
  // picture.
  auto& path = isKorean ? korean_ : english_;
  if (!path && !url.empty())
    path = AssetPathControl::ToImagePath(url,
                                         isKorean ? AssetPathControl::PATH_FOLDER_IMAGE_STORE_MENU_KR
                                                  : AssetPathControl::PATH_FOLDER_IMAGE_STORE_MENU_US,
                                         std::to_string(Code()));
  return path;
}

void StoreMenuControl::Open(bool isFirstOpen) {
  Close();
  state.isOpened = true;
  // The old codes stay readable up to this point, even after Close.
  codes.clear();
  // Locked menus are left out, and a code is listed only if the map took it.
  for (auto [code, row] : Storage<int16_t, StoreMenuData>::KeyValues())
    if (row->unLock && state.menus.Add(code, std::make_shared<Data>(row))) codes.push_back(code);
  // This has to follow the loop: with the map still empty, each remembered first menu would be
  // dropped as gone.
  KeepFirst(firstOfGroup, &Data::TapGroup);
  KeepFirst(firstOfType, &Data::StoreType);
  // Filling the lists asks the product tables, which a first opening leaves for later.
  if (!isFirstOpen) UpdateDisplayListAll();
}
void StoreMenuControl::Close() { state = {}; }
bool StoreMenuControl::IsOpened() { return state.isOpened; }
Shared<StoreMenuControl::Data> StoreMenuControl::Find(int16_t code) {
  auto menu = state.menus.Find(code);
  return menu ? *menu : nullptr;
}
const std::vector<int16_t>& StoreMenuControl::CurrentOpenMap() { return codes; }
const StoreMenuControl::Codes& StoreMenuControl::MapTapGroup() { return firstOfGroup; }
const StoreMenuControl::Codes& StoreMenuControl::MapStoreType() { return firstOfType; }

// Products and banners are judged separately, so a menu without products can still show its
// banner. The list of the current group is not touched and stays old until UpdateDisplayList.
void StoreMenuControl::UpdateDisplayListAll() {
  for (auto list : {&state.filled, &state.unfilled, &state.bannerShown, &state.bannerComing}) list->clear();
  auto now = TimeControl::CurrentTime();
  for (auto& [code, menu] : state.menus) {
    (HasChildStoreItem(menu->StoreType(), code) ? state.filled : state.unfilled).push_back(menu);
    if (!menu->BannerImagePathValid()) continue;
    // For a term from 100 to 200, the banner is coming at 50, shown at 150 and in neither list at
    // 250.
    if (menu->IsDisplayed(now))
      state.bannerShown.push_back(menu);
    else if (now < TimeExtension::MsToDateTime(menu->DisplayEndAt()))
      state.bannerComing.push_back(menu);
  }
}
const List& StoreMenuControl::DisplayListAll() { return state.filled; }
const List& StoreMenuControl::DisplayList_ForBanner() { return state.bannerShown; }

// Picks from the filled menus as last sorted, so a menu that has gained products since appears
// only after UpdateDisplayListAll.
void StoreMenuControl::UpdateDisplayList(int16_t tabGroup) {
  state.ofGroup.clear();
  for (auto& menu : state.filled)
    if (menu->TapGroup() == tabGroup) state.ofGroup.push_back(menu);
  // The sort is stable: menus with the same index keep their order from the filled list.
  std::ranges::stable_sort(state.ofGroup, {}, [](auto& menu) { return menu->OderIndex(); });
}
const List& StoreMenuControl::DisplayList() { return state.ofGroup; }

// Looks for gains only; a menu that has lost its products is not reported. Each group is named
// once, and again at each call until UpdateDisplayListAll moves its menu to the filled ones.
std::vector<int16_t> StoreMenuControl::IsUpdateDisplayList() {
  std::vector<int16_t> groups;
  for (auto& menu : state.unfilled)
    if (HasChildStoreItem(menu->StoreType(), menu->Code()) && !std::ranges::count(groups, menu->TapGroup()))
      groups.push_back(menu->TapGroup());
  return groups;
}
// True when the banner's place in the lists no longer fits the clock: one that was coming has
// begun, or a shown one has ended. It stays true until the lists are rebuilt.
bool StoreMenuControl::IsUpdateDisplayList_ForBanner(int16_t code) {
  auto now = TimeControl::CurrentTime();
  auto begins = [&](auto& menu) { return menu->Code() == code && menu->IsDisplayed(now); };
  // Menus of MyStoreGroup and those without a start time, which read as 0, are never reported as
  // ended.
  auto ends = [&](auto& menu) {
    return menu->Code() == code && menu->TapGroup() != MyStoreGroup && menu->DisplayStartAt() >= 1 &&
           TypeUtility::ToTerm(*menu->data, 0, 0).IsOld(now);
  };
  return std::ranges::any_of(state.bannerComing, begins) || std::ranges::any_of(state.bannerShown, ends);
}

bool StoreMenuControl::HasChildStoreItem(int32_t storeType, int32_t menu) {
  auto isThere = [menu](auto& product) { return product->StoreMenuID() == menu; };
  switch (Page(storeType)) {
    case Page::Recommend:
      return std::ranges::any_of(Recommended(), isThere);
    case Page::CardPack:
      return std::ranges::any_of(CardStoreControl::DisplayList(), isThere);
    case Page::Special:
      return std::ranges::any_of(Special(), isThere);
    case Page::BGStore:
      return std::ranges::any_of(Backgrounds(), isThere);
    // Other types are not checked by menu, so their menus always count as filled.
    default:
      return true;
  }
}

// Only the first menu of each type is found here. Any other code falls back to NewBanner and gives
// true, without a look at the products.
bool StoreMenuControl::HasParentsStoreItem(int32_t code) {
  auto first = std::ranges::find(firstOfType, code, [](auto& entry) { return entry.second; });
  switch (first == firstOfType.end() ? Page::NewBanner : Page(first->first)) {
    case Page::NewBanner:
    case Page::InvenExpand:
    case Page::MyStore:
      return true;
    case Page::Recommend:
      return !Recommended().empty();
    case Page::Diamond:
      return !DiamondStoreControl::DisplayList().empty();
    case Page::RhythmPoint:
      return !RhythmPointStoreControl::DisplayList().empty();
    case Page::Headphone:
      return !HeadphoneStoreControl::DisplayList().empty();
    case Page::FreeDiamond:
      return !FreeDiamondStoreControl::DisplayList().empty();
    case Page::CardPack:
      return !CardStoreControl::DisplayList().empty();
    case Page::Special:
      return !Special().empty();
    case Page::BGStore:
      return !Backgrounds().empty();
    case Page::ArtistPack:
      // Both have to hold: the feature is on and there is a product to buy.
      return ArtistPackDataControl::IsOnArtistPack && ArtistStoreDataControl::IsBuyProduct();
    // A type that isn't handled counts as empty here, while HasChildStoreItem takes it as filled.
    default:
      return false;
  }
}

// Despite the name this is a yes or no. A code without a menu becomes -1 and gives true, which
// goes for any code while the menus are closed.
bool StoreMenuControl::GetItemCount(int16_t code) {
  auto menu = Find(code);
  switch (menu ? menu->TapGroup() : -1) {
    case Recommand1:
      return RecommendStoreControl::FindStoreMenuID(code) != nullptr;
    case Cardpack2:
      return CardStoreControl::FindStoreMenuID(code) != nullptr;
    case Select4:
      return SpecialStoreControl::CheckHasItem(code);
    default:
      return true;
  }
}

std::string StoreMenuControl::GetNewMark(int16_t code) { return preferences().getText(MarkKey(code)); }
bool StoreMenuControl::CheckNewMark(int16_t code, bool isOnlyCheck) {
  // Read before anything is marked, since the comparisons below need the previous time.
  auto seen = GetNewMark(code);
  auto menu = Find(code);
  auto isNew = [&] {
    // A menu that was never seen is new whatever its group, and its products aren't asked.
    if (seen.empty()) return true;
    // A code without a menu is treated as the news page.
    switch (menu ? menu->TapGroup() : New0) {
      case New0:
        return StoreNewsControl::HasNewItem(seen);
      case Recommand1:
        return RecommendStoreControl::HasNewItem(seen, code);
      case Cardpack2:
        return CardStoreControl::HasNewItem(seen, code);
      case Select4:
        return SpecialStoreControl::HasNewItem(seen, code);
      case Lobbybg7:
        return LobbyBgStoreDataControl::HasNewItem(seen, code);
      case MyStoreGroup:
        MarkSeen(code);  // asking is enough here
        return MyStoreInfoControl::IsNew;
      case ArtistPack8:
        // As above, the mark is written even with isOnlyCheck; the comparison still uses the
        // earlier time in seen.
        MarkSeen(code);
        return ArtistStoreDataControl::HasNewItem(seen, code);
      default:
        return false;
    }
  }();
  // A menu with nothing new keeps its older time.
  if (isNew && !isOnlyCheck) MarkSeen(code);
  return isNew;
}
