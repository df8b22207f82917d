#include "cards/install_special_type_card_assist.h"

#include "app/popups/install_flow.h"
#include "app/texts/loading_tips.h"
#include "carddata/master/card_control.h"
#include "content/url_sizes.h"
#include "foundation/log.h"
#include "foundation/task_manager.h"

namespace {

constexpr int32_t sizeQuestion = 54;

InstallSpecialTypeCardAssist::CompleteCallback waiting;  // of whoever asked last

void Complete(bool isOk) {
  if (auto completed = std::exchange(waiting, {})) completed(isOk);
}

void Ask(int64_t bytes, const Installation::Answer& answer) {
  ViewControl::OpenDescribed(sizeQuestion, ViewControl::Notice2, ViewControl::TellingIsOk(answer),
                             [bytes](PopupParams& params, const LocalePopupControl::Data& texts) {
                               params.icon = texts.Icon();
                               params.message = URLsControl::SizeMessage(sizeQuestion, bytes);
                               params.btnOkText = texts.GetButton(1);
                               params.btnCancelText = texts.GetButton(0);
                             });
}

Installation InstallationOf(const AssetControl::Files& files) {
  return {
      .files = files,
      .ask = &Ask,
      .download = [files](auto onProgress) { return AssetControl::Download3DCardResources(files, onProgress); },
      .running = {120701001, 120702001, 0, 120804001, 120704001},
      .finished = {120801001, 120802001, 0, 120804001, 120704001},
      .nextTip = [] { return ViewControl::GetLoadingTip(); }
  };
}

}  // namespace

void InstallSpecialTypeCardAssist::Open(int32_t cardCode, CardGrade grade, CompleteCallback completed) {
  waiting = std::move(completed);
  auto card = CardControl::Find(cardCode);
  if (!card || !card->Theme || !card->Theme->SpecialType) {
    DebugX::LogError("card {0} has no space", cardCode);
    return Complete(false);
  }
  auto files = card->Theme->SpecialType->GetNeedResourceList(grade);
  if (!card->IsExistRemoveImageFile()) files.push_back(card->RemoveImagePath());
  if (files.empty()) return Complete(true);
  WaitForNetwork([files](bool isConnected) {
    if (!isConnected) return Complete(false);
    CoroutineTaskManager::AddTask(Install(InstallationOf(files), &Complete));
  });
}
