/*
 * Finds out which files a special card lacks, fetches them once there is a network, and answers
 * the caller through Complete.
 */
#include "cards/install_special_type_card_assist.h"

#include "app/popups/install_flow.h"
#include "carddata/master/card_control.h"
#include "foundation/log.h"
#include "foundation/task_manager.h"

namespace {

InstallSpecialTypeCardAssist::CompleteCallback waiting;  // of whoever asked last

void Complete(bool isOk) {
  // The callback is taken out before it runs, so it is told once and may itself call Open again.
  if (auto completed = std::exchange(waiting, {})) completed(isOk);
}

}  // namespace

void InstallSpecialTypeCardAssist::Open(int32_t cardCode, CardGrade grade, CompleteCallback completed) {
  // Set before the first check, because every way out below answers through Complete.
  waiting = std::move(completed);
  auto card = CardControl::Find(cardCode);
  if (!card || !card->Theme || !card->Theme->SpecialType) {
    DebugX::LogError("card {0} has no space", cardCode);
    return Complete(false);
  }
  auto files = card->Theme->SpecialType->GetNeedResourceList(grade);
  // The picture isn't part of the theme's list, so it can be the one file left to fetch.
  if (!card->IsExistRemoveImageFile()) files.push_back(card->RemoveImagePath());
  if (files.empty()) return Complete(true);
  WaitForNetwork([files](bool isConnected) {
    if (!isConnected) return Complete(false);
    auto download = [files](auto onProgress) { return AssetControl::Download3DCardResources(files, onProgress); };
    CoroutineTaskManager::AddTask(Install(InstallationOf(files, download), &Complete));
  });
}
