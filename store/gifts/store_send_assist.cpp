#include "store/gifts/store_send_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/purchase.h"
#include "app/texts/allowed_letters.h"
#include "app/texts/locale.h"
#include "device/tracking/tracking_control.h"
#include "foundation/format.h"
#include "foundation/string.h"
#include "foundation/task_manager.h"
#include "net/client.h"
#include "net/response_code.h"
#include "store/gifts/screens/store_send_popup.h"
#include "store/store_control.h"
#include "wallet/text_lengths.h"
#include "wallet/user_statistics.h"
#include "wallet/user_wallet.h"

namespace {

using Popup = Ref<StoreSendPopup>;
using ViewControl::Texts;

constexpr int32_t messageLimit = 50;  // UTF-16 units

// Of the popup, as long as it is open.
struct Sending {
  StoreSendAssist::Present present;
  bool isValid = true;           // what stands there may be a nickname
  std::string askedFor;          // the nickname whose player was looked up last
  std::optional<User> receiver;  // that player
};

constexpr struct Kind {
  int32_t text;  // what the receiver gets
  void (*send)(int16_t code, int32_t price, int64_t receiver, const std::string& message, StoreControl::Answer);
} kinds[] = {
    // by StoreSendAssist::TYPE
    {10700119, &StoreControl::SendGiftRhythmPoint},
    {10700125, &StoreControl::SendGiftHeadPhone  },
    {10700134, &StoreControl::SendGiftCardPack   },
};
const Kind& KindOf(const Sending& sending) { return kinds[size_t(sending.present.itemType)]; }

answered<> Told(const std::string& message) {
  auto notice = Texts{61801001, 61802001, 0, 61804001}.Params();
  notice->message = message;
  return answered<>(
      [notice](auto closed) { ViewControl::OpenPopup(ViewControl::Notice1, notice, ViewControl::Telling(closed)); });
}

// --- Who gets it

bool CanBeName(const std::string& typed) {
  return !typed.empty() && typed.find(' ') == typed.npos &&
         StringExtension::IsValidLength(typed, LoginControl::NicknameMinLength, LoginControl::NicknameMaxLength);
}

Task AskAgain(Popup popup, int32_t message) {
  popup->Hide();
  co_await Told(T(message));
  if (!popup) co_return;
  popup->Show();
  popup->RefreshInput();
}

Task FindReceiver(Popup popup, Shared<Sending> sending) {
  constexpr int32_t nobody = 61803001, oneself = 61803002;
  auto nickname = popup->GetInputString(StoreSendPopup::Nickname);
  if (nickname == UserControl::Nickname()) co_return co_await AskAgain(popup, oneself);

  if (!sending->receiver || sending->askedFor != nickname) {
    popup->Hide();
    LoadingIndicator::Active();
    using Found = std::pair<int32_t, std::optional<User>>;
    auto [result, player] = co_await answered<Found>([&](auto done) {
      UserControl::GetUserInfo(nickname, [done](int32_t code, auto user) { done({code, std::move(user)}); });
    });
    LoadingIndicator::Complete();
    sending->askedFor = nickname;
    sending->receiver = result == ResponseCode::OK ? player : std::nullopt;
    if (!popup) co_return;
    if (!sending->receiver) co_return co_await AskAgain(popup, nobody);
    popup->Show();
  }
  auto& receiver = *sending->receiver;
  popup->RefreshConfirm(ViewControl::ToProfilePath(receiver.profileCode.value_or(-1)), receiver.nickname,
                        popup->GetInputString(StoreSendPopup::Message));
}

// --- Sending

void Track(const StoreSendAssist::Present& present) {
  TrackingControl::TrackEvent({
      .category = "01_economy",
      .name = "useDia",
      .parameter1 = present.eventCode == "1" ? "event" : "normal",
      .values = {{"quantity", present.price}, {"gift_" + present.analyticsData, present.price}},
  });
}

answered<> Refused(int32_t result) {
  constexpr int32_t notOnSale = -6007;
  if (result == ResponseCode::TOO_FEW_DIAMONDS)
    return Told(Text::Format(T(64103001), Grouped(Client::diamondPaid), Grouped(Client::diamondFree)));
  return answered<>([result](auto closed) {
    if (result == notOnSale)
      ViewControl::OpenDisableSendGift(closed);
    else if (result == ResponseCode::TOO_FEW_RHYTHM_POINTS)
      ViewControl::OpenRhythmPointShortagePopup(closed);
    else
      ViewControl::OpenBuyFailedByExceptPopup(closed);
  });
}

Task Send(Popup popup, Shared<Sending> sending) {
  auto& present = sending->present;
  auto receiver = *sending->receiver;
  auto message = popup->GetInputString(StoreSendPopup::Message);
  popup->Hide();
  LoadingIndicator::Active();
  int32_t result = co_await answered<int32_t>(
      [&](auto done) { KindOf(*sending).send(present.code, present.price, receiver.objectID, message, done); });
  LoadingIndicator::Complete();

  if (result != ResponseCode::OK) {
    co_await Refused(result);
    if (popup) popup->Close();
    co_return;
  }
  Track(present);
  if (!popup) co_return;
  auto gift = Text::Format(T(KindOf(*sending).text), Grouped(present.quantity));
  popup->Show();
  popup->RefreshResult(Text::Format(T(62003001), UserControl::Nickname(), receiver.nickname, gift), message);
}

Shared<StoreSendPopup::Params> ParamsFor(const Shared<Sending>& sending) {
  auto params = std::make_shared<StoreSendPopup::Params>();
  auto& present = sending->present;
  Texts{61701001, 61702001}.Fill(*params);
  params->btnOkTextInput = T(61704001);
  params->btnCancelTextInput = T(61704002);
  params->btnOkTextConfirm = T(61904001);
  params->btnCancelTextConfirm = T(61904002);
  params->btnOkTextResult = T(62004001);
  params->headerNickname = T(61703001);
  params->headerMessage = T(61703003);
  params->guide = T(61903001);
  params->itemType = present.itemType;
  params->productPath = present.productPath;
  params->iconPath = present.iconPath;
  params->price = present.price;
  params->packIndex = present.packIndex;

  params->isAutoDisableIfEmpty = true;
  params->defaultInputValues = {
      {.characterLimit = LoginControl::NicknameMaxLength, .placeHolder = T(61703002)},
      {.characterLimit = messageLimit,                    .placeHolder = T(61703004)},
  };
  auto onName = [sending](const Ref<InputPopup>& input, const std::string& typed) {
    sending->isValid = CanBeName(typed);
    input->btnOk.SetInteractable(sending->isValid);
  };
  auto onMessage = [](const Ref<InputPopup>& input, const std::string& typed) {
    auto masked = WordFilterControl::Masking(typed);
    if (masked != typed) input->SetInputString(StoreSendPopup::Message, masked);
  };
  auto filter = [](int field) {
    return [field](const Ref<InputPopup>& input, const std::string& typed) {
      input->SetInputString(field, InputControl::Filtering(typed));
    };
  };
  params->updateCallback = {onName, onMessage};
  params->endEditCallback = {filter(StoreSendPopup::Nickname), filter(StoreSendPopup::Message)};
  params->tryConfirmCallback = [sending](const Ref<InputPopup>& input) {
    if (!sending->isValid) return true;
    CoroutineTaskManager::AddTask(FindReceiver(input.as<StoreSendPopup>(), sending));
    return false;
  };
  params->onSendClicked = [sending](const Popup& popup) { CoroutineTaskManager::AddTask(Send(popup, sending)); };
  return params;
}

}  // namespace

void StoreSendAssist::Open(Present present, std::function<void(bool)> completed) {
  if (UserControl::Diamond() < present.price) {
    ViewControl::OpenDiamondShortagePopup([completed] { completed(true); });
    return;
  }
  auto sending = std::make_shared<Sending>();
  sending->present = std::move(present);
  ViewControl::OpenPopup("Custom/Popup_Store_Send", ParamsFor(sending),
                         ViewControl::Telling([completed] { completed(false); }));
}
