/*
 * Turns the stored rows of recommended products into Data objects in one table shared by the whole
 * file, and answers the store's questions from it. Open has to come first: it builds the entries,
 * and a version is accepted only after it. The display and hide lists are then read by reference,
 * and UpdateDisplayList renews them. Other modules can reach a few of these functions through
 * ports that are set during static initialization. What the player owns of a live theme package is
 * counted afresh at each question, not stored.
 */
#include "store/products/recommend_store_control.h"

#include "app/ports/store.h"
#include "data/ports.h"
#include "store/rules/code_list.h"
#include "store/rules/sku.h"
#include "store/store_control.h"
#include "themes/live_theme_control.h"
#include "wallet/rewards/providable_item_control.h"

namespace {

ProductTable<int16_t, RecommendStoreData, RecommendStoreControl::Data> table;
SaleDay saleDay;
int32_t version = -1;
ContentControl control{"RecommendStoreControl", &RecommendStoreControl::Open, &RecommendStoreControl::Close};

// The lambda runs for its side effect of setting the ports; the bool only gives the initializer
// something to initialize.
const bool isFilled = [] {
  DataPorts::SetRecommendStoreVersion = &RecommendStoreControl::SetVersion;
  Ports::RecommendStoreControl_UpdateDisplayList = &RecommendStoreControl::UpdateDisplayList;
  Ports::RecommendStoreControl_IsAnyListed = [] { return !RecommendStoreControl::DisplayList().empty(); };
  return true;
}();

// One kind of things in a live theme package.
struct PackagePart {
  size_t all = 0, owned = 0;
  int32_t text = 0;  // that tells how many are owned
};
// Gives cards, sounds and live photos, in that order. A package with 5 cards of which the player
// has 2 starts with {5, 2, text}. A kind the package lacks comes out as 0 of 0, which IsAllHave
// takes as complete and DuplicateText leaves out.
std::vector<PackagePart> PartsOf(int16_t packageCode) {  // empty: there is no such package
  auto package = LiveThemePackageDataControl::Find(packageCode);
  if (!package) return {};
  auto count = [](const std::vector<int16_t>& codes, const auto& isOwned, int32_t text) -> PackagePart {
    // The cast is needed because count_if returns a signed number, and braces refuse to narrow it
    // to size_t.
    return {codes.size(), size_t(std::ranges::count_if(codes, isOwned)), text};
  };
  auto isCardOwned = [](int16_t code) { return LiveThemeControl::FindToThemeCardItem(code) != nullptr; };
  return {count(package->LiveThemeCardList, isCardOwned, 181417031),
          count(package->LiveThemeSoundList, &LiveThemeControl::CheckLiveThemeSound, 181417032),
          count(package->LiveThemeLivePhotoList, &LiveThemeControl::CheckLiveThemeLivePhoto, 181417033)};
}

}  // namespace

// The base class takes the row by move and is built first, so the members below have to read
// model; row is already moved from.
RecommendStoreControl::Data::Data(Shared<RecommendStoreData> row, bool isOver)
    : Product(std::move(row), AssetPathControl::PATH_FOLDER_IMAGE_STORE_RECOMMNEND,
              AssetPathControl::PATH_FOLDER_IMAGE_STORE_RECOMMNEND, 0),
      LinkCodes(CodeList<int16_t>(model->linkData)),
      InvalidTime(isOver),
      description_(model->descriptionImage, AssetPathControl::PATH_FOLDER_IMAGE_STORE_RECOMMNEND, model->code, "_s_d") {
  if (!isOver) Download();
}
std::string RecommendStoreControl::Data::Sku() const { return ToSku(model->sku); }
std::string RecommendStoreControl::Data::Description() const { return LocaleControl::GetString(model->description); }
PaymentCash::TYPE RecommendStoreControl::Data::GetBuyPaymentCashType() const {
  using enum PaymentCash::TYPE;
  // There are just two answers: a payment type that resolves to any cash other than Diamond is
  // reported as RhythmPoint.
  return ProvidableItemControl::ProvidableCash::GetProvidableCashType(PaymentType()) == Diamond ? Diamond : RhythmPoint;
}
// Without LinkCodes the base class decides alone. With codes 5 and 7, having bought 7 is enough,
// while a list that is present but empty would hide the product.
bool RecommendStoreControl::Data::IsDisplayed(DateTime now) const {
  auto isBought = [](int16_t code) { return StoreControl::FindCount(code) > 0; };
  return Product::IsDisplayed(now) && (!LinkCodes || std::ranges::any_of(*LinkCodes, isBought));
}

// The check for empty matters: all_of is true for an empty list, so a product without a package
// would otherwise count as fully owned.
bool RecommendStoreControl::Data::IsAllHave() const {
  auto parts = PartsOf(LiveThemePackageID());
  return !parts.empty() && std::ranges::all_of(parts, [](auto& part) { return part.owned == part.all; });
}
// With 2 cards, no sounds and 1 photo owned this gives two texts, with the numbers 2 and 1.
std::vector<std::string> RecommendStoreControl::Data::DuplicateText() const {
  std::vector<std::string> texts;
  for (auto& part : PartsOf(LiveThemePackageID()))
    if (part.owned > 0) texts.push_back(Text::Format(LocaleControl::GetString(part.text), part.owned));
  return texts;
}

void RecommendStoreControl::Open() {
  Close();
  // The time is taken once, so that the rows are all judged by the same moment.
  auto now = TimeControl::CurrentTime();
  saleDay.seen = now;
  table.Open([now](const Shared<RecommendStoreData>& row) {
    bool isOver = TypeUtility::ToTerm(*row, 0, 0).IsOld(now);
    return IsForThisDevice(*row) ? std::make_shared<Data>(row, isOver) : nullptr;
  });
}
void RecommendStoreControl::Close() { table.Close(), version = -1; }
bool RecommendStoreControl::IsOpened() { return table.IsOpened(); }
Shared<RecommendStoreControl::Data> RecommendStoreControl::Find(int16_t code) { return table.Find(code); }
void RecommendStoreControl::UpdateDisplayList() { table.UpdateDisplayList(); }
const RecommendStoreControl::List& RecommendStoreControl::DisplayList() { return table.DisplayList(); }
const RecommendStoreControl::List& RecommendStoreControl::HideList() { return table.HideList(); }
int32_t RecommendStoreControl::Version() { return version; }
// A version that arrives while the table is closed is dropped, which keeps Version at -1 until the
// next Open.
void RecommendStoreControl::SetVersion(int32_t now) {
  if (IsOpened()) version = now;
}
bool RecommendStoreControl::IsUpdateDisplayList() { return table.IsUpdateDisplayList(); }
// Just the listed products are looked at; hidden ones play no part in the answer.
bool RecommendStoreControl::IsUpdateBuyCount() { return saleDay.HasChanged(table.DisplayList()); }
Shared<RecommendStoreControl::Data> RecommendStoreControl::FindStoreMenuID(int16_t menu) {
  return table.FindStoreMenuID(menu);
}
bool RecommendStoreControl::HasNewItem(std::string_view checktime, int16_t menu) {
  return table.HasNewItem(checktime, menu);
}
