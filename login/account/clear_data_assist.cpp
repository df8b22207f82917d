/*
 * Offers to delete old song files and shows how much room that frees. Open collects the files
 * first, then asks, and Delete removes exactly those lists after OK. `done` gets true only if the
 * deletion reports it; declining gives false.
 */
#include "login/account/clear_data_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/notice.h"
#include "app/system_control.h"
#include "content/local_paths.h"
#include "content/stored/housekeeping.h"
#include "foundation/task_manager.h"
#include "login/account/rules/memory_size.h"

namespace {

constexpr ViewControl::Texts texts{21700024, 21700025, 21700026, 21700027};

// Each song has two files in its folder; the ones that the game came with are the oldest.
AssetControl::Paths OldFiles(const std::string& folder) {
  // The settings count songs and the call takes files, hence the factor: a setting of 10 becomes
  // 20 files.
  return AssetControl::GetFileInfoOld(folder, 2 * SystemControl::BaseSoundFile, 2 * SystemControl::SaveSoundFile);
}

void Delete(AssetControl::Paths sounds, AssetControl::Paths pictures, std::function<void(bool)> done) {
  LoadingIndicator::Active();
  CoroutineTaskManager::AddTask(
      AssetControl::DeleteFile(std::move(sounds), std::move(pictures), [done = std::move(done)](bool isDeleted) {
        // The indicator goes before `done` runs, so whatever `done` opens isn't covered by it.
        LoadingIndicator::Complete();
        done(isDeleted);
      }));
}

}  // namespace

void ClearDataAssist::Open(std::function<void(bool)> done) {
  auto sounds = OldFiles(AssetControl::PATH_FOLDER_SOUND),
       pictures = OldFiles(AssetPathControl::PATH_FOLDER_IMAGE_MUSIC);
  // Measured from the same lists that are deleted later, so the size shown matches them.
  int64_t size = AssetControl::GetFileSize(sounds) + AssetControl::GetFileSize(pictures);
  auto params = texts.Params();
  params->messageList = {params->message, MemorySize(size)};
  auto popup = ViewControl::OpenPopup("Custom/Popup_Clear_Data", params, ViewControl::TellingIsOk([=](bool isOk) {
                                        if (!isOk) return done(false);
                                        Delete(sounds, pictures, done);
                                      }));
  // With nothing to delete OK can't be pressed, and the popup can only be declined.
  if (popup) popup->btnOk.SetInteractable(size > 0);
}
