/*
 * Runs each sale as a coroutine that waits in turn for popups and for the sale itself, and ends
 * early when the player declines. OnSellCard starts SellCard only when WhyNotSold finds no bar;
 * SellCardBundle picks its cards from displayCardList by the answer of AskWhatToSell. The loading
 * indicator is completed before a popup opens, so it covers only the downloads and the sales.
 */
#include "app/overlays/loading_indicator.h"
#include "app/overlays/toast.h"
#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "carddata/widgets/card_view_data.h"
#include "cards/rules/selling.h"
#include "cards/screens/card_sell_popups.h"
#include "cards/screens/inventory_scene.h"
#include "content/local_paths.h"
#include "content/preload.h"
#include "device/audio/sound_fx.h"
#include "foundation/format.h"
#include "net/response_code.h"
#include "wallet/user_profile.h"

// Selling one card, or many. What is sold leaves the screen by the event of the sale: OnUpdateCardSell.

namespace {

// Sold and NothingToSell count on from Question, as 59 and 60, so a name put between them shifts
// the text codes.
enum Popups { LockedCard = 22, Question = 58, Sold, NothingToSell };  // by the codes of their texts

template <class... Args>
std::string MessageOf(Popups code, const Args&... args) {
  return Text::Format(LocaleControl::GetString(code, LocaleType::Message), args...);
}

// Nothing: the player doesn't want to.
void AskWhatToSell(std::function<void(std::optional<BulkSale>)> answer) {
  auto params = CardSellBundlePopup::NewParams();
  // Each path has to call answer, with nothing for missing params, another popup or a Cancel,
  // since SellCardBundle stays suspended until it comes.
  if (!params) return answer({});
  ViewControl::OpenPopup("Custom/Popup_Card_Sell_Bundle", params, [answer](const Ref<Popup>& opened, auto& result) {
    auto choice = opened.as<CardSellBundlePopup>();
    if (!choice || !result.isOk) return answer({});
    // Level choice 0 sets maxLevel to 1; every other choice sets it to 99.
    constexpr int32_t lowest = 1, all = 99;
    answer(BulkSale{.maxGrade = CardGrade(choice->gradeIndex),
                    .maxLevel = choice->levelIndex == 0 ? lowest : all,
                    .limitedTheme = choice->limitedIndex == 1,
                    .isPrism = choice->isPrism});
  });
}

}  // namespace

void InventoryScene::OnSellCard() {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  if (!selectedCardItem) return;
  switch (WhyNotSold(*selectedCardItem, UserControl::LeaderCard())) {
    case SaleBar::None:
      return Run(SellCard(selectedCardItem));
    case SaleBar::Locked:
      return void(ViewControl::OpenLocalePopup(LockedCard));
    case SaleBar::Leader:
      return Toast::Active(T(40103741));
    case SaleBar::Equipped:
      return;
  }
}

// card is taken by value, so the coroutine holds it across the waits even if selectedCardItem
// changes meanwhile. The lambdas can capture by reference because the locals live in the
// coroutine's frame.
Task InventoryScene::SellCard(Shared<CardItem> card) {
  AssetControl::DownloadPaths pictures;
  card->ExtractLargeImagePath(pictures);
  LoadingIndicator::Active();
  co_await answered([&](auto done) { AssetControl::PreloadTexture(pictures, done); });
  LoadingIndicator::Complete();

  auto params = std::make_shared<CardSellPopup::Params>();
  params->icon = T(50601001);
  params->title = T(50602001);
  params->message = T(50603001);
  params->btnOkText = T(50604001);
  params->btnCancelText = T(50604002);
  params->cardParam = ViewControl::GetLargeCardViewData(card);
  params->price = card->SellPrice;
  bool isOk = co_await answered<bool>(
      [&](auto done) { ViewControl::OpenPopup("Custom/Popup_Card_Sell", params, ViewControl::TellingIsOk(done)); });
  if (!isOk) co_return;

  LoadingIndicator::Active();
  co_await answered<int32_t>([&](auto done) { InventoryControl::Sell(card, done); });
  LoadingIndicator::Complete();
}

void InventoryScene::OnSellCardBundle() {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  Run(SellCardBundle());
}

Task InventoryScene::SellCardBundle() {
  auto sale = co_await answered<std::optional<BulkSale>>(&AskWhatToSell);
  if (!sale) co_return;
  Cards cards;
  // Cards are taken in the order of the strip until BulkSale::Most is reached; later matches are
  // left out. The choice is held in cards, so refilling displayCardList while the question is open
  // doesn't alter it.
  for (auto& card : displayCardList)
    if (cards.size() < BulkSale::Most && IsInBulkSale(*card, *sale, UserControl::LeaderCard())) cards.push_back(card);
  if (cards.empty()) co_return void(ViewControl::OpenLocalePopup(NothingToSell));

  std::vector<int64_t> identifiers;
  int32_t price = 0;
  for (auto& card : cards) {
    identifiers.push_back(card->ObjectID());
    price += card->SellPrice;
  }
  bool isOk = co_await answered<bool>(
      [&](auto done) { ViewControl::OpenLocalePopup(Question, MessageOf(Question, cards.size(), price), done); });
  if (!isOk) co_return;

  LoadingIndicator::Active();
  int32_t result =
      co_await answered<int32_t>([&](auto done) { InventoryControl::SellBundle(cards, identifiers, price, done); });
  LoadingIndicator::Complete();
  // The price named in the question is the one sent and then reported; any result but OK opens no
  // popup here.
  if (result == ResponseCode::OK) ViewControl::OpenLocalePopup(Sold, MessageOf(Sold, price));
}
