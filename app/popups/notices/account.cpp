#include "app/popups/notices/account.h"

#include "app/ports/login.h"
#include "app/records/account.h"
#include "app/texts/locale.h"
#include "content/extra_resources.h"
#include "content/preload.h"

namespace ViewControl {

using namespace ExtraResourceCodes;

void OpenQuarvAccountEvent(Answer answer) {
  Answer tell = [answer = std::move(answer)](bool isOk) {
    if (answer) answer(isOk);
  };
  if (!Ports::QuarvAccountControl_IsQuarvAccountJoinEventPopup()) return tell(false);
  auto picture = ExtraResourceControl::FindPath(QUARV_ACCOUNT_EVENT_POPUP);
  if (!picture) {
    OpenUnknownPopup(fmt::format("엑스트라 리소스에 이미지 코드가 없음. > {}", QUARV_ACCOUNT_EVENT_POPUP),
                     [tell] { tell(false); });
    return;
  }
  AssetControl::PreloadTexture({picture}, [picture, tell] {
    auto params = std::make_shared<QuarvAccountEventPopupParams>();
    Texts{60702001, 114004362, 0, 114004374}.Fill(*params);
    params->imagePath = picture;
    OpenPopup("Custom/Popup_QuarvAccountEvent", params, TellingIsOk(tell));
  });
}

void OpenQuarvAccountJoinComplete(Done done) {
  auto params = std::make_shared<QuarvAccountJonCompletePopupParams>();
  Texts{60702001, 114004306, 0, 21600000}.Fill(*params);
  params->backBtnIsOk = true;
  params->join = LocaleControl::GetString(114004307);
  params->verify = LocaleControl::GetString(114004308);
  params->joinComplete = LocaleControl::GetString(114004309);
  params->completeContent1 = LocaleControl::GetString(114004320);
  params->completeContent2 = LocaleControl::GetString(114004321);
  params->completeContent3 = LocaleControl::GetString(114004322);
  params->completeContent4 = LocaleControl::GetString(114004323);
  params->imagePath = ExtraResourceControl::FindPath(QUARV_ACCOUNT_JOIN_COMPLETE);

  auto open = [params, done = std::move(done)] {
    OpenPopup("Custom/Popup_QuarvAccountJoinComplete", params, Telling(done));
  };
  if (params->imagePath)
    AssetControl::PreloadTexture({params->imagePath}, open);
  else
    open();
}

}  // namespace ViewControl
