#include "specialstores/packs/install_artist_pack_assist.h"

#include "app/popups/install_flow.h"
#include "foundation/task_manager.h"
#include "specialstores/packs/artist_pack_data_control.h"
#include "specialstores/packs/artist_store_data_control.h"

namespace {

using Pack = Shared<ArtistPackDataControl::Data>;

void Ask(const ArtistPackDataControl::Data& pack, int64_t bytes, Installation::Answer answer) {
  auto params = std::make_shared<DownloadConfirmPopup::Params>();
  params->type = DownloadConfirmPopup::TYPE::ArtistPack;
  params->isOnVoice = pack.VoiceUse();
  params->isOnSign = pack.SignatureUse();
  if (auto offer = ArtistStoreDataControl::ArtistCodeFindData(pack.Code())) {  // a gift may be sold nowhere
    params->artistPackIconPath = offer->ProductImagePath();
    params->artistPackName = offer->ProductName();
  }
  AskForSize(params, bytes, std::move(answer));
}

Installation InstallationOf(const Pack& pack) {
  auto files = pack->SignatureFiles(), voices = pack->VoiceFiles();
  files.insert(files.end(), voices.begin(), voices.end());
  auto installation = ::InstallationOf(std::move(files), [pack](auto onProgress) {
    return AssetControl::DownloadArtistPack(pack->SignatureFiles(), pack->VoiceFiles(), onProgress);
  });
  installation.ask = [pack](int64_t bytes, auto answer) { Ask(*pack, bytes, answer); };
  return installation;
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
