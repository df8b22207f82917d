#include "login/quarv_account/quarv_account_info_update_assist.h"

#include "app/popups/notices/notice.h"
#include "foundation/task_manager.h"
#include "login/login_control.h"
#include "login/quarv_account/quarv_account_control.h"
#include "login/quarv_account/screens/info_update_popup.h"
#include "net/network_control.h"

namespace {

constexpr ViewControl::Texts texts{0, 114004366, 114004367, 21600000, 114004349};

Task MailPassword(Ref<QuarvAccountInfoUpdatePopup> popup) {
  popup->Hide();
  auto email = QuarvAccountControl::GetEmail();
  bool isMailed = co_await answered<bool>(
      [&](auto done) { QuarvAccountControl::FindPassword(email, NetworkControl::Region(), done, false); });
  co_await answered<bool>([&](auto done) {
    if (isMailed)
      ViewControl::OpenLocalePopupMessageFormat(1035, email, done);
    else
      ViewControl::OpenLocalePopup(1036, done);
  });
  if (popup) popup->Show();
}

Task Update(bool isMailing, std::function<void()> done) {
  bool isStored = co_await answered<bool>(
      [&](auto stored) { QuarvAccountControl::UpdateInfo(LoginControl::LoginAccessToken(), isMailing, stored); });
  if (isStored) co_await answered<bool>([](auto closed) { ViewControl::OpenLocalePopup(1026, closed); });
  done();
}

}  // namespace

void QuarvAccountInfoUpdateAssist::Open(std::function<void()> done) {
  auto params = std::make_shared<QuarvAccountInfoUpdatePopup::Params>();
  texts.Fill(*params);
  params->useBtnX = false;
  params->initToggleValue = QuarvAccountControl::GetMailing();
  params->passwordResign = [](Ref<QuarvAccountInfoUpdatePopup> popup) {
    CoroutineTaskManager::AddTask(MailPassword(popup));
  };
  ViewControl::OpenPopup("Custom/Popup_QuarvAccountInfoUpdate", params,
                         [done = std::move(done)](Ref<Popup> popup, const PopupResult& result) {
                           auto info = popup ? popup.as<QuarvAccountInfoUpdatePopup>() : nullptr;
                           bool isChanged = result.isOk && info->IsEmailReceived() != QuarvAccountControl::GetMailing();
                           if (!isChanged) return done();
                           CoroutineTaskManager::AddTask(Update(info->IsEmailReceived(), done));
                         });
}
