#include "app/popups/notices/feature.h"
#include "app/popups/notices/purchase.h"
#include "app/scenes/scene_control.h"
#include "app/texts/locale.h"
#include "app/uri_execute.h"
#include "carddata/master/select_card_control.h"
#include "cards/change_group_assist.h"
#include "cards/inventory_control.h"
#include "cards/tickets/card_choice_popup.h"
#include "cards/tickets/select_group_assist.h"
#include "content/local_paths.h"
#include "device/ads/ad_assist.h"
#include "device/ads/ad_control.h"
#include "device/audio/sound_fx.h"
#include "events/hub/event_select_card_control.h"
#include "foundation/task_manager.h"
#include "net/network_control.h"
#include "net/time_control.h"
#include "specialstores/offers/popup_list_store_assist.h"
#include "store/flows.h"
#include "store/products/free_diamond_store_control.h"
#include "store/store_assist.h"
#include "wallet/user_items.h"
#include "wallet/user_profile.h"
#include "wallet/user_wallet.h"

// StoreFlows and StoreAssist: what the store does beside selling.

namespace {

using namespace StoreFlows;
using Tab = StorePopup::TYPE;

// --- Tickets

Task UseTicket(Window window, Shared<SpecialStoreControl::Data> ticket) {
  auto category = ticket->PaymentCat();
  int32_t code = ticket->ItemDetailCode();
  int32_t cards = ticket->Quantity() + ticket->BonusQuantity();
  bool isOfGroup = category == PaymentCategory::SELECT_GROUP;  // it is known later how many cards that is
  if (!isOfGroup && UserControl::CardInvenMaxCount() < cards + InventoryControl::CardMapCount()) {
    window->Hide();
    co_await answered<>([](auto done) { ViewControl::OpenBuyFailedByInvenFullPopup(done); });
    co_return Return(window, Tab::InvenExpand);
  }
  auto choice = SelectCardControl::Find(category, code);
  if (!choice || !choice->WithinPeriod()) co_return;

  window->Hide();
  bool isTaken = co_await answered<bool>([&](auto done) {
    SelectGroupAssist::Open_Store(ticket->Code(), code, UserControl::FindSelectCardCount(category, code), category,
                                  window, done);
  });
  if (isTaken) {
    UserControl::AddSelectCardCount(category, code, -1);
    co_await answered<>([](auto done) { ViewControl::OpenCardBookGradeupPopup(done, true); });
  }
  Return(window);
  if (window && window->IsOpened()) window->SetCurrentItems();
}

// --- Videos

Task WatchVideo(Window window) {
  constexpr int32_t question = 16;
  using namespace std::chrono_literals;
  window->Hide();
  auto& isFree = ADControl::IsAdEnable[size_t(ADType::Lobby)];
  isFree = TimeControl::CurrentTime() + 3s > ADControl::RemainingTime(ADType::Lobby);
  if (!isFree) {
    co_await answered<>([](auto done) { AdTimeAssist::Open(ADType::Lobby, done); });
    co_return Return(window);
  }
  bool isWatched = co_await answered<bool>([](auto done) { ADAssist::Open(ADType::Lobby, question, done); });
  RefreshAdButton(window);
  Return(window);  // a refused reward gives no answer
  if (!isWatched) co_return;
  SceneControl::IsEnableBackButton = false;  // until the reward has come
  ADAssist::GetAdReward(ADType::Lobby, [window](bool) {
    Return(window);
    RefreshAdButton(window);
  });
}

// --- Offers of the moment

Task VisitPopupStore(Window window) {
  constexpr int32_t nothingLeft = 51;
  window->Hide();
  auto type = std::max(UserControl::UserType(), AttendanceType());
  co_await answered<>(
      [type](auto done) { PopupListStoreAssist::Open(done, type, PopupListStoreAssist::Occasion::Asked); });
  if (window && !PopupListStoreControl::IsBuyCountCheck())
    co_await answered<bool>([](auto done) { ViewControl::OpenLocalePopup(nothingLeft, done); });
  PopupListStoreControl::IsBuy = false;
  Return(window);
}

}  // namespace

void StoreFlows::OpenSelectCard(const Window& window, const Shared<SpecialStoreControl::Data>& ticket) {
  if (ticket && window) CoroutineTaskManager::AddTask(UseTicket(window, ticket));
}

void StoreFlows::OnClickedAd(const Window& window) {
  PlaySelectSound();
  CoroutineTaskManager::AddTask(WatchVideo(window));
}
void StoreFlows::RefreshAdButton(const Window& window) {
  if (!window) return;
  window->IsStoreADEnable = ADControl::IsOn(ADType::Lobby);
  window->RefreshAdButton(ADControl::IsEnabled(ADType::Lobby), T(21700232), T(21700228), T(21700229));
}

bool StoreFlows::OnClickedAdOfferwall(const Window& window) {
  auto menu = StoreMenuControl::Find(StoreMenuControl::FreeDiamond);
  if (menu && NetworkControl::Region() == "KR") return window->SelectParentsMenu(menu), true;
  if (menu) StoreAssist::CheckNewMark(menu->Code());
  ADAssist::Open(ADType::Offerwall, int32_t(ADAssist::BasicOfferwallType), {}, window);
  return false;
}
void StoreFlows::OnClickedAdOfferwall(const Window& window, int16_t code) {
  PlaySelectSound();
  if (auto wall = FreeDiamondStoreControl::Find(code))
    ADAssist::Open(ADType::Offerwall, ADAssist::ParseOfferwallType(wall->OfferwallType()), {}, window);
}

void StoreFlows::OnClickedProbability(const Window& window) {
  PlaySelectSound();
  auto page = NetworkControl::ProbabilityUrl();
  if (page.empty()) return;
  using Notice = UriExecuteControl::URI_NETWORK_ERROR_POPUP_CALLBACK_TYPE;
  UriExecuteControl::OpenUri(page, false, {}, [window](Notice notice) {
    if (notice == Notice::CLOSE) return Return(window);
    if (window) window->Hide();
  });
}

void StoreFlows::OnClickedPopupStore(const Window& window) {
  PlaySelectSound();
  CoroutineTaskManager::AddTask(VisitPopupStore(window));
}

// --- Tickets of events, from rewards and messages

namespace {

answered<> EventCardChosen(bool isOpenFromStore) {
  auto params = std::make_shared<CardChoicePopup::Params>();
  params->title = T(181471003);
  params->laterButton = T(181471004);
  params->portraitOkText = T(21600000);
  params->isOpenFromStore = isOpenFromStore;
  return answered<>(
      [params](auto done) { ViewControl::OpenPopup("Custom/Popup_Event_Select", params, ViewControl::Telling(done)); });
}

Task ChooseEventCard(bool isOpenFromStore, StoreAssist::Done done) {
  constexpr int32_t later = -1;  // in place of a group
  std::vector<int32_t> groups;
  for (auto& [code, cards] : EventSelectCardControl::DisplayGroupData()) groups.push_back(code);
  for (bool isAgain = true; isAgain; isOpenFromStore = false) {
    auto group = co_await answered<std::optional<int32_t>>([&](auto chosen) {
      ChangeGroupAssist::Open(groups, EventSelectCardControl::ItemCode(),
                              [chosen](bool isOk, int32_t code) { chosen(isOk ? std::optional(code) : std::nullopt); });
    });
    if (group.value_or(later) == later) break;
    EventSelectCardControl::SetSelectGroupIndex(*group);
    co_await EventCardChosen(isOpenFromStore);
    isAgain = EventSelectCardControl::IsBacktoGroupSelect();
    EventSelectCardControl::SetBacktoGroupSelect(false);
  }
  if (done) done();
}

}  // namespace

void StoreAssist::OpenEventSelectCard(int32_t ticketCode, Done done) {
  ViewControl::ConfirmEventSelectCardPopup(ticketCode, std::move(done));
}
void StoreAssist::OpenEventSelectCard(bool isOpenFromStore, Done done) {
  CoroutineTaskManager::AddTask(ChooseEventCard(isOpenFromStore, std::move(done)));
}
