#include "login/title/screens/sequential_login_popup.h"
#include "login/title/title_login_assist.h"
#include "tools/tours/gallery_popups.h"

// Signing in: the choice at the title, and the queue.
namespace {

using Heard = PopupGallery::Heard;
using namespace PopupTexts;

void ShowQueue(const Heard& heard) {
  auto params = std::make_shared<SequentialLoginPopup::Params>();
  params->title = TitleOf(1000);
  params->message = MessageOf(1000);
  params->waitTitleText = LocaleControl::GetString(114004501);
  params->minutesSTR = LocaleControl::GetString(114004502);
  params->secondsSTR = LocaleControl::GetString(114004503);
  params->useBtnX = false;
  params->backBtnLock = true;
  params->getCurrentTimeFunc = [] { return DateTime(2030, 1, 1); };
  params->endTime = DateTime(2030, 1, 1, 0, 25);
  params->onWaitEndEventListener = [] {};
  ViewControl::OpenPopup("Custom/Popup_Sequential_Login", params,
                         [heard](Ref<Popup>, const PopupResult& result) { heard(result); });
}

PopupGallery popups{[]() -> PopupGallery::Entries {
  return {
      {"the ways to sign in",
       [](Heard heard) {
         TitleLoginAssist::Open([heard](LOGIN_INDEX chosen) { heard(chosen != LOGIN_INDEX::None); },
                                LOGIN_INDEX::Guest);
       },                                {"Custom/Popup_Title_Login", TitleOf(45), {}, ButtonOf(45)}            },
      {"the login queue",     ShowQueue, {"Custom/Popup_Sequential_Login", TitleOf(1000), {MessageOf(1000)}, ""}},
  };
}};

}  // namespace
