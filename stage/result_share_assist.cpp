#include "stage/result_share_assist.h"

#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "device/audio/sound_fx.h"
#include "stage/screens/result_share_popup.h"
#include "wallet/sharing/quarv_share_control.h"
#include "wallet/sharing/share_picture.h"

namespace {

using EVENT = ResultSharePopup::EVENT;
using Params = ResultSharePopup::Params;

void OnButton(EVENT event, const Shared<Texture>& picture) {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  if (event != EVENT::ChangeCaptureState) SharePicture(ShareWay(event), picture);
}

constexpr EVENT ways[] = {EVENT::ChangeCaptureState, EVENT::Share,          EVENT::ShareFacebook,
                          EVENT::ShareTwitter,       EVENT::ShareInstagram, EVENT::Save};

void Listen(const Ref<Popup>& popup, const Shared<Params>& params) {
  for (auto way : ways)
    popup->BindEvent(way, [params, way](int32_t, const Value& isWhole) {
      OnButton(way, convert<bool>(isWhole) ? params->fullCaptureImage : params->eraseTopBottomImage);
    });
}

}  // namespace

void ResultShareAssist::Open(Shared<Texture> fullCapture, Shared<Texture> withoutTopBottom,
                             std::function<void()> completed) {
  auto params = std::make_shared<Params>();
  params->title = LocaleControl::GetString(40103729);
  params->capStateToggleName = LocaleControl::GetString(40103744);
  params->fullCaptureImage = fullCapture;
  params->eraseTopBottomImage = withoutTopBottom;
  auto closed = [params, completed] {
    if (completed) completed();
    for (auto& picture : {params->fullCaptureImage, params->eraseTopBottomImage})
      if (picture) picture->unload();
    QuarvShareControl::Clear();
  };
  ViewControl::OpenPopup("Custom/Popup_Result_Share", params, ViewControl::Telling(closed),
                         [params](const Ref<Popup>& popup) { Listen(popup, params); });
}
