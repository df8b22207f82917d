#include "lobby/profile/change_nickname_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/purchase.h"
#include "app/texts/locale.h"
#include "foundation/task_manager.h"
#include "login/nickname_input.h"
#include "net/error_router.h"
#include "net/response_code.h"
#include "store/store_assist.h"
#include "wallet/user_profile.h"
#include "wallet/user_wallet.h"

namespace {

using ViewControl::Texts;

bool HasTicket() { return UserControl::NicknameChanger() >= 1; }

void AskAgain(const Ref<InputPopup>& input) {
  if (!input) return;
  input->SetInputString("");
  input->Show();
}

answered<int32_t> Ask(std::function<void(std::string, UserControl::Answer)> request, std::string nickname) {
  LoadingIndicator::Active();
  return answered<int32_t>([=](auto done) {
    request(nickname, [done](int32_t result) {
      LoadingIndicator::Complete();
      done(result);
    });
  });
}

// Tells why the server didn't take the name.
Task Refuse(Ref<InputPopup> input, int32_t result, std::string nickname) {
  if (result != ResponseCode::BAD_NICKNAME && result != ResponseCode::DUPLICATE_NICKNAME) {
    ApiExceptControl::Except(0);  // the game begins anew
    co_return;
  }
  auto notice = Texts{124201001, 124202001, 124203001, 124204001}.Params();
  if (result == ResponseCode::DUPLICATE_NICKNAME) notice->message = fmt::format("{} {}", nickname, T(124203002));
  co_await answered<bool>([&](auto closed) { ViewControl::OpenNoticePopup(notice, closed); });
  AskAgain(input);
}

answered<bool> Confirmed(const std::string& nickname) {
  auto params = Texts{41301001, 41302001, 0, 41304001, 41304002}.Params();
  if (!HasTicket()) params->btnOkText = Text::Format(T(41304003), UserControl::NicknameChangeDiamondCost);
  params->messageList = {T(41303001), nickname, T(41303002)};
  return answered<bool>([params](auto answer) {
    ViewControl::OpenPopup("System/Popup_Confirm_2Btn", params, ViewControl::TellingIsOk(answer));
  });
}

// The input waits out of sight, and comes back unless the player has the new name in the end.
Task Change(Ref<InputPopup> input) {
  auto nickname = input->InputString();
  input->Hide();
  int32_t result = co_await Ask(&UserControl::ValidNickname, nickname);
  if (result != ResponseCode::OK) co_return co_await Refuse(input, result, nickname);

  if (!co_await Confirmed(nickname)) co_return AskAgain(input);
  if (!HasTicket() && UserControl::Diamond() < UserControl::NicknameChangeDiamondCost) {
    co_await answered<>([](auto closed) { ViewControl::OpenDiamondShortagePopup(closed); });
    if (!input) co_return;
    co_await answered<>([](auto closed) { StoreAssist::Open(StorePopup::TYPE::Diamond, closed); });
    co_return AskAgain(input);
  }
  result = co_await Ask(&UserControl::ChangeNickname, nickname);
  if (result != ResponseCode::OK) co_return co_await Refuse(input, result, nickname);
  if (input) input->OnOk();
}

}  // namespace

void ChangeNicknameAssist::Open(std::string nickname, CompleteCallback completed) {
  auto params = NicknameInput({41201001, 41202001, 41203001, HasTicket() ? 41204001 : 41204003, 41204002}, nickname,
                              [](Ref<InputPopup> input) { CoroutineTaskManager::AddTask(Change(input)); });
  ViewControl::OpenPopup("System/Popup_Input_2Btn", params, [=](const Ref<Popup>& popup, const PopupResult& result) {
    auto input = popup.as<InputPopup>();
    completed(result.isOk, result.isOk && input ? input->InputString() : nickname);
  });
}
