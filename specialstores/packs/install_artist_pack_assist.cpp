#include "specialstores/packs/install_artist_pack_assist.h"

#include "app/popups/install_flow.h"
#include "app/popups/screens/download_popups.h"
#include "app/texts/loading_tips.h"
#include "content/url_sizes.h"
#include "foundation/task_manager.h"
#include "specialstores/packs/artist_pack_data_control.h"
#include "specialstores/packs/artist_store_data_control.h"

namespace {

using Pack = Shared<ArtistPackDataControl::Data>;

void Ask(const ArtistPackDataControl::Data& pack, int64_t bytes, Installation::Answer answer) {
  constexpr int32_t sizeQuestion = 54;
  auto params = std::make_shared<DownloadConfirmPopup::Params>();
  if (auto texts = LocalePopupControl::Find(sizeQuestion)) {
    params->icon = texts->Icon();
    params->title = texts->Title();
    params->btnOkText = texts->GetButton(1);
    params->btnCancelText = texts->GetButton(0);
  }
  params->type = DownloadConfirmPopup::TYPE::ArtistPack;
  params->isOnVoice = pack.VoiceUse();
  params->isOnSign = pack.SignatureUse();
  params->downloadSize = URLsControl::SizeMessage(sizeQuestion, bytes);
  if (auto offer = ArtistStoreDataControl::ArtistCodeFindData(pack.Code())) {  // a gift may be sold nowhere
    params->artistPackIconPath = offer->ProductImagePath();
    params->artistPackName = offer->ProductName();
  }
  ViewControl::OpenPopup("Custom/Popup_Download_Confirm", params, ViewControl::TellingIsOk(std::move(answer)));
}

Installation InstallationOf(const Pack& pack) {
  auto files = pack->SignatureFiles(), voices = pack->VoiceFiles();
  files.insert(files.end(), voices.begin(), voices.end());
  return {
      .files = std::move(files),
      .ask = [pack](int64_t bytes, auto answer) { Ask(*pack, bytes, answer); },
      .download =
          [pack](auto onProgress) {
            return AssetControl::DownloadArtistPack(pack->SignatureFiles(), pack->VoiceFiles(), onProgress);
                                                 },
      .running = {120701001, 120702001, 0, 120804001, 120704001},
      .finished = {120801001, 120802001, 0, 120804001, 120704001},
      .nextTip = [] { return ViewControl::GetLoadingTip(); }
  };
}

}  // namespace

void InstallArtistPackAssist::Open(int16_t code, std::function<void(bool)> answer) {
  auto pack = ArtistPackDataControl::Find(code);
  if (!pack || pack->IsInstalledAll()) return answer(true);
  WaitForNetwork([=](bool isConnected) {
    if (!isConnected) return answer(false);
    CoroutineTaskManager::AddTask(Install(InstallationOf(pack), answer));
  });
}
