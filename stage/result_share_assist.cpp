#include "stage/result_share_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/overlays/toast.h"
#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "device/audio/sound_fx.h"
#include "net/key_vault.h"
#include "net/time_control.h"
#include "stage/screens/result_share_popup.h"
#include "wallet/sharing/quarv_share_control.h"
#include "wallet/sharing/share_hashtag_control.h"

namespace {

using EVENT = ResultSharePopup::EVENT;
using Params = ResultSharePopup::Params;

constexpr auto nobodyWaits = [](const ShareResult&) {};

// "RS_20240131_06_05_09"
std::string FileName(DateTime now) {
  return fmt::format("{}_{:04}{:02}{:02}_{:02}_{:02}_{:02}", KeyVault::ETCInfo().shortProjectName, now.Year(),
                     now.Month(), now.Day(), (now.Hour() + 11) % 12 + 1, now.Minute(), now.Second());
}

void Save(const Shared<Texture>& picture) {
  QuarvShareControl::SaveImage(picture, FileName(TimeControl::CurrentTime()), [](const ShareResult& result) {
    LoadingIndicator::Complete();
    if (!result.error) Toast::Active(LocaleControl::GetString(40103731));
  });
}

std::string TextOfCampaign() {
  return ShareHashtagControl::FindCurrentHashtag() + "\n" + ShareHashtagControl::FindCurrentMarketLink();
}

void Share(EVENT way, const Shared<Texture>& picture) {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  if (way == EVENT::ChangeCaptureState) return;
  LoadingIndicator::Active();
  if (way == EVENT::Save) return Save(picture);
  if (way == EVENT::Share) QuarvShareControl::SystemSharingDialog(picture, nobodyWaits);
  if (way == EVENT::ShareFacebook) QuarvShareControl::ShareToFacebook(picture, nobodyWaits);
  if (way == EVENT::ShareTwitter) QuarvShareControl::ShareToTwitter(picture, TextOfCampaign(), nobodyWaits);
  if (way == EVENT::ShareInstagram) QuarvShareControl::ShareToInstagram(picture, nobodyWaits);
  LoadingIndicator::Complete();
}

constexpr EVENT ways[] = {EVENT::ChangeCaptureState, EVENT::Share,          EVENT::ShareFacebook,
                          EVENT::ShareTwitter,       EVENT::ShareInstagram, EVENT::Save};

void Listen(const Ref<Popup>& popup, const Shared<Params>& params) {
  for (auto way : ways)
    popup->BindEvent(way, [params, way](int32_t, const Value& isWhole) {
      Share(way, convert<bool>(isWhole) ? params->fullCaptureImage : params->eraseTopBottomImage);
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
  auto closed = [params, completed](const Ref<Popup>& popup, const PopupResult&) {
    if (popup)
      for (auto way : ways) popup->RemoveEvent(way);
    if (completed) completed();
    for (auto& picture : {params->fullCaptureImage, params->eraseTopBottomImage})
      if (picture) picture->unload();
    QuarvShareControl::Clear();
  };
  ViewControl::OpenPopup("Custom/Popup_Result_Share", params, closed,
                         [params](const Ref<Popup>& popup) { Listen(popup, params); });
}
