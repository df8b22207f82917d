#include "lobby/profile/change_profile_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/players/profile.h"
#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "content/preload.h"
#include "device/audio/sound_fx.h"
#include "foundation/task_manager.h"
#include "lobby/profile/screens/change_profile_popup.h"
#include "net/response_code.h"
#include "wallet/user_profile.h"

namespace {

using Artists = std::vector<Shared<ArtistControl::Data>>;
using Params = ChangeProfilePopup::Params;

void ShowFace(const Ref<Object>& item, const Shared<ArtistControl::Data>& artist) {
  if (auto face = EngineExtension::FindComponent<Profile>(item, "Profile/Profile"))
    face->UpdateFace(artist ? artist->ProfileImagePath() : nullptr, false);
}
void Mark(const Ref<Object>& item, bool isSelected) {
  if (auto mark = EngineExtension::FindObject(item, "Select"); item && mark) mark->setActive(isSelected);
}

Shared<Params> ParamsFor(const Artists& artists, const Shared<ArtistControl::Data>& present, bool isCancellable) {
  auto params = std::make_shared<Params>();
  params->icon = T(40501001);
  params->title = T(40504004);
  params->message = T(40503001);
  params->btnOkText = T(40504001);
  params->btnCancelText = T(40504002);
  params->useBtnX = params->isCancellable = params->useRestore = isCancellable;
  params->backBtnLock = !isCancellable;
  params->itemCount = int32_t(artists.size());
  auto found = std::ranges::find(artists, present);
  int32_t initial = found == artists.end() ? -1 : int32_t(found - artists.begin());
  params->selectedIndex = initial;

  params->createItemCallback = [artists](auto&&, int32_t index, auto item) { ShowFace(item, artists[size_t(index)]); };
  params->selectCallback = [=](auto popup, int32_t index, auto item) {
    SoundFx::Play(AssetControl::SOUND_SELECT);
    Mark(item, true);
    if (isCancellable) Mark(popup->Restore(), index == initial);
    popup->btnOk.SetInteractable(index != -1);
  };
  params->deselectCallback = [](auto popup, int32_t index, auto item) {
    Mark(item, false);
    popup->btnOk.SetInteractable(index != -1);
  };
  params->createRestoreCallback = [present](auto&&, auto restore) { ShowFace(restore, present); };
  params->restoreCallback = [initial](auto popup, auto&&) {
    SoundFx::Play(AssetControl::SOUND_SELECT);
    popup->SetSelectedIndex(initial);
  };
  return params;
}

Task Run(int32_t code, bool isCancellable, ChangeProfileAssist::CompleteCallback completed) {
  Artists artists;
  for (auto& [key, artist] : ArtistControl::Map())
    if (artist->IsProfileImage()) artists.push_back(artist);
  AssetControl::DownloadPaths pictures;
  for (auto& artist : artists) AssetControl::AddPathSafe(&pictures, artist->ProfileImagePath());
  LoadingIndicator::Active();
  co_await answered<>([&](auto done) { AssetControl::PreloadTexture(pictures, done); });
  LoadingIndicator::Complete();

  int32_t selected = co_await answered<int32_t>([&](auto done) {
    ViewControl::OpenPopup("Custom/Popup_Info_ChangeProfile",
                           ParamsFor(artists, ArtistControl::Find(code), isCancellable),
                           [done](const Ref<Popup>& popup, const PopupResult& result) {
                             done(popup && result.isOk ? popup.as<ChangeProfilePopup>()->SelectedIndex() : -1);
                           });
  });
  if (selected < 0) co_return completed(false, code);

  auto& artist = artists[size_t(selected)];
  LoadingIndicator::Active();
  int32_t result = co_await answered<int32_t>([&](auto done) { UserControl::ChangeProfileImage(*artist, done); });
  LoadingIndicator::Complete();
  bool isOk = result == ResponseCode::OK;
  completed(isOk, isOk ? artist->Code() : code);
}

}  // namespace

void ChangeProfileAssist::Open(int32_t code, bool isCancellable, CompleteCallback completed) {
  CoroutineTaskManager::AddTask(Run(code, isCancellable, std::move(completed)));
}
