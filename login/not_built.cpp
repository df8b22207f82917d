#include "app/ports/login.h"
#include "app/texts/locale.h"
#include "foundation/task_manager.h"
#include "login/login_control.h"
#include "net/client.h"

// Until the title lets players choose, a device without an account gets a guest.
static Task SignIn(LoginControl::LoginCallback done) {
  if (!LoginControl::IsAccountExists())
    co_await answered<int32_t>([](auto made) {
      LoginControl::CreateAuthentication(AuthProvider::GUEST, SNSPlatformType::NONE, "", Client::randomString(8),
                                         LocaleControl::LanguageCode(), made);
    });
  LoginControl::LoginAuto(std::move(done));
}
static const bool isFilled = [] {
  Ports::LoginControl_LoginAuto = [](LoginControl::LoginCallback done) {
    CoroutineTaskManager::AddTask(SignIn(std::move(done)));
  };
  return true;
}();
