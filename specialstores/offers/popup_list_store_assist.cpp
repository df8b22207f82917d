#include "specialstores/offers/popup_list_store_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/feature.h"
#include "app/popups/notices/purchase.h"
#include "app/ports/store.h"
#include "app/scenes/scene_control.h"
#include "app/texts/locale.h"
#include "content/preload.h"
#include "foundation/event_bus.h"
#include "foundation/task_manager.h"
#include "net/commands/store.h"
#include "net/response_code.h"
#include "net/time_control.h"
#include "specialstores/offers/screens/popup_list_store_popup.h"
#include "store/flows.h"
#include "store/purchase_tracking.h"

namespace {

using Control = PopupListStoreControl;
using Offer = Shared<Control::Data>;
using Card = Shared<PopupListStoreItem::Param>;
using Occasion = PopupListStoreAssist::Occasion;

// A list that is shown now. The popup and what opens over it share it.
struct Showing {
  AttendanceType type = AttendanceType::NONE;  // whose offers they are; NONE: everybody's
  Control::List offers;
  Ref<PopupListStorePopup> popup;
  int32_t day = 0;  // on which it opened
  bool isNewDay = false;

  DateTime EndOf(const Control::Data& offer) const {
    return type == AttendanceType::NONE ? offer.DisplayTerm().EndAt() : offer.EndTime;
  }
};
using List = Shared<Showing>;

Task Buy(List, Offer);

void TellMore(const Ref<Popup>& behind, const Control::Data& offer) {
  behind->Hide();
  ViewControl::OpenStoreDetailPopup(offer.DetailDescription(), [behind] { StoreFlows::Return(behind); });
}

PopupListStorePopup::Cards CardsOf(const List& list) {
  PopupListStorePopup::Cards cards;
  auto now = TimeControl::CurrentTime();
  for (auto& offer : list->offers) {
    if (offer->BuyCount <= 0 || list->EndOf(*offer) < now) continue;
    auto price = StoreControl::GetLocalizedPriceString(offer->Sku(), offer->Price());
    cards.push_back(std::make_shared<PopupListStoreItem::Param>(PopupListStoreItem::Param{
        .title = offer->Subject(),
        .message = offer->Description(),
        .productPath = offer->ProductImagePath(),
        .price = price.amount,
        .priceSymbol = price.symbol,
        .buyCount = offer->BuyCount,
        .isPeriod = offer->IsPeriod(),
        .endTime = list->EndOf(*offer),
        .BuyClickCallback = [=] { CoroutineTaskManager::AddTask(Buy(list, offer)); },
        .DetailClickCallback = [=] { TellMore(list->popup, *offer); },
    }));
  }
  return cards;
}

// What is left of the list stands there again. When that is nothing, its popup closes.
void ReturnTo(const List& list) {
  if (!list->popup) return;
  auto cards = CardsOf(list);
  if (cards.empty()) return list->popup->Close();
  list->popup->Show();
  list->popup->SetCards(std::move(cards));
}

// --- Buying one.

answered<int32_t> Asked() {  // how often the player may buy each, and until when
  return answered<int32_t>([](auto done) {
    Control::GetDisplayList();
    LoadingIndicator::Active();
    StoreControl::IsAvailablePopupStore(Control::OpenDataList(), [done](int32_t result, auto&&) {
      LoadingIndicator::Complete();
      done(result);
    });
  });
}

answered<bool> Agreed(const Offer& offer) {
  auto price = StoreControl::GetLocalizedPriceString(offer->Sku(), offer->Price());
  auto amend = [=](StoreBuyPopupParams& question) {
    question.price = price.amount;
    question.priceSymbol = price.symbol;
    question.buyCount = offer->BuyCount;
    question.detailClickedCallback = [offer](Ref<Popup> popup) { TellMore(popup, *offer); };
  };
  return answered<bool>([=](auto done) {
    ViewControl::OpenStoreBuyPopup(StoreBuyType::Popup, offer->ProductImagePath(), nullptr, 0, false,
                                   offer->model->subject, amend, ViewControl::TellingIsOk(done));
  });
}

// The player may have some of it already. Then he decides; without an answer nothing is bought.
Task CheckDuplicates(Offer offer, bool& isWanted) {
  constexpr int16_t offers = 5;  // the server's number of the table
  LoadingIndicator::Active();
  auto found = co_await answered<std::optional<DuplicateItemCheck>>([&](auto done) {
    Store::checkDuplicateItem(
        [done](const Handle& reply, const std::optional<DuplicateItemCheck>& check) {
          done(reply->isSucceed() ? check : std::nullopt);
        },
        offers, offer->Code());
  });
  LoadingIndicator::Complete();
  isWanted = found && found->isAvailableToPurchase;
  if (isWanted || !found || found->items.empty()) co_return;
  std::vector<ViewControl::DuplicateItem> items;
  for (auto& item : found->items) items.push_back({item.bgCode, item.profileCode});
  isWanted = co_await answered<bool>([&](auto done) {
    ViewControl::OpenDuplicateRewardNoticePopup(items, [done](const PopupResult& result) { done(result.isOk); });
  });
}

Task Buy(List list, Offer offer) {
  list->popup->Hide();
  if (!co_await Agreed(offer)) co_return ReturnTo(list);
  bool isWanted = false;
  co_await CheckDuplicates(offer, isWanted);
  if (!isWanted) co_return ReturnTo(list);
  if (list->EndOf(*offer) < TimeControl::CurrentTime()) {
    co_await answered<>([](auto done) { ViewControl::OpenItemUpdatePopup(done); });
    co_await Asked();
    co_return ReturnTo(list);
  }

  LoadingIndicator::Active();
  auto purchase = co_await answered<PurchaseResult>([&](auto done) { StoreControl::BuyPopup(offer, std::move(done)); });
  LoadingIndicator::Complete();
  bool isOk = purchase.result == IAP_RESULT::Ok;
  if (isOk) PurchaseTracking::Paid(*offer, purchase);
  co_await answered<bool>([&](auto done) {
    auto* rewards = purchase.rewards.empty() ? nullptr : &purchase.rewards;
    ViewControl::PlayPurchaseDonePopup(rewards, done, false, false, true, StoreBuyType::Popup);
  });
  co_await answered<bool>([&](auto done) {
    ViewControl::OpenInAppPurchaseResultPopup({}, 0, purchase.result, purchase.responseCode, done);
  });
  if (isOk) {
    --offer->BuyCount;
    Control::IsBuy = true;
  }
  ReturnTo(list);
}

// --- Showing them.

int32_t TitleOf(AttendanceType type) {
  if (type == AttendanceType::NEWBIE) return 40103204;
  return type == AttendanceType::COMEBACK ? 40103205 : 63215006;
}

Task Show(List list, Occasion occasion) {
  auto cards = CardsOf(list);
  if (cards.empty()) co_return;
  auto params = std::make_shared<PopupListStorePopup::Params>();
  params->icon = T(63215000);
  params->title = T(TitleOf(list->type));
  params->todayCheckBoxActive = occasion != Occasion::Asked;
  params->todayCheckBoxLabel = T(63215001);
  params->closeToggle = [type = list->type] { Control::TodayCheckSave(type); };
  params->updateCallback = [seen = std::weak_ptr(list)] {  // at midnight other offers come, once these are seen again
    auto list = seen.lock();
    if (!list || !Control::OneDaySellAvailable() || list->day == TimeControl::CurrentDay()) return;
    list->isNewDay = true;
    list->popup->Close();
  };
  params->itemParam = cards;

  std::vector<Shared<DownloadPath>> pictures;
  for (auto& card : cards) AssetControl::AddPathSafe(&pictures, card->productPath);
  LoadingIndicator::Active();
  co_await answered<>([&](auto done) { AssetControl::PreloadTexture(pictures, done); });
  LoadingIndicator::Complete();
  list->day = TimeControl::CurrentDay();
  co_await answered<>([&](auto done) {
    auto loaded = [list](const Ref<Popup>& popup) { list->popup = popup.as<PopupListStorePopup>(); };
    ViewControl::OpenPopup("Custom/Popup_PopupListStore", params, ViewControl::Telling(done), loaded);
  });
}

// Those for the player's type, then those for everybody. The server is asked once.
Task ShowLists(AttendanceType type, Occasion occasion, bool& isNewDay) {
  isNewDay = false;
  auto isClosed = [=](AttendanceType each) { return occasion != Occasion::Asked && Control::SameTodayCheck(each); };
  bool isAlone = occasion == Occasion::AfterAttendance;
  bool isFirstClosed = isClosed(type);
  bool isFollowed = !isAlone && (type == AttendanceType::NEWBIE || type == AttendanceType::COMEBACK);
  if (isFirstClosed && !isFollowed) co_return;
  bool isAnswered = co_await Asked() == ResponseCode::OK;  // else nobody knows which of his own he may still buy
  if (isAnswered ? !Control::IsBuyCountCheck() : isAlone) co_return;

  auto scene = SceneControl::SceneObject();
  for (bool isForAll : {false, true}) {
    if (isAlone && isForAll != (type == AttendanceType::NONE)) continue;
    if (!isForAll && (isFirstClosed || !isAnswered)) continue;
    if (isForAll && isClosed(AttendanceType::NONE)) continue;
    auto list = std::make_shared<Showing>();
    list->type = isForAll ? AttendanceType::NONE : type;
    list->offers = isForAll ? Control::EventPopupStoreList() : Control::NewAndComebackPopupStoreList();
    co_await Show(list, occasion);
    if (!scene) co_return;
    isNewDay = list->isNewDay;
    if (isNewDay) co_return;
  }
}

Task Run(std::function<void()> closed, AttendanceType type, Occasion occasion) {
  for (bool isNewDay = true; isNewDay;) co_await ShowLists(type, occasion, isNewDay);
  BroadcastTunnel<std::string, NoArgs>::Notify(EventKeys::EventAttendanceNewMark);
  if (closed) closed();
}

const bool isFilled = [] {
  Ports::PopupListStoreAssist_Open = [](int32_t type, const std::function<void()>& closed) {
    PopupListStoreAssist::Open(closed, AttendanceType(type), Occasion::Asked);
  };
  return true;
}();

}  // namespace

void PopupListStoreAssist::Open(std::function<void()> closed, AttendanceType type, Occasion occasion) {
  CoroutineTaskManager::AddTask(Run(std::move(closed), type, occasion));
}
