/*
 * Brings the zoomed picture or video of a card onto the device. Open answers at once when the data
 * is there; otherwise it waits for the network and hands Install a description of the files, the
 * question to the player and the texts. Each way out goes through Complete.
 */
#include "cards/install_zoom_up_card_assist.h"

#include "app/popups/install_flow.h"
#include "app/texts/loading_tips.h"
#include "content/start/url_sizes.h"
#include "foundation/task_manager.h"

namespace {

InstallZoomUpCardAssist::CompleteCallback waiting;  // of whoever asked last

void Complete(bool isOk) {
  if (auto completed = std::exchange(waiting, {})) completed(isOk);
}

void Ask(int64_t bytes, Installation::Answer answer) {
  auto params = ViewControl::Texts{0, 21004003, 0, 21004004, 21004005}.Params();
  params->message =
      Text::Format(LocaleControl::GetString(21004006), fmt::format("{:.1f}", URLsControl::ToMegabytes(bytes)));
  ViewControl::OpenNoticePopup(params, std::move(answer));
}

Installation InstallationOf(const CardControl::Data& card) {
  // A card with a video needs two files, the video and its preview; any other card needs its
  // picture alone.
  auto files = card.ZoomUpVideoOn() ? AssetControl::Files{card.ZoomUpCardVideoPath(), card.ZoomUpCardVideoPreviewPath()}
                                    : AssetControl::Files{card.ZoomUpCardImagePath()};
  return {
      .files = files,
      .ask = &Ask,
      .download = [files](auto onProgress) { return AssetControl::DownloadZoomUpCard(files, onProgress); },
      .running = {120701001, 40103601, 0, 40103602, 40103602},
      .finished = {120801001, 40103600, 0, 40103602, 40103602},
      .nextTip = [] { return ViewControl::GetLoadingTip(InstallZoomUpCardAssist::LoadingTipCount); }
  };
}

}  // namespace

// The card must not be null, as it is read at once. The callback for the network shares it, which
// keeps it alive until the answer comes.
void InstallZoomUpCardAssist::Open(const Shared<CardControl::Data>& card, CompleteCallback completed) {
  waiting = std::move(completed);
  if (card->ZoomUpDataIsInstalled()) return Complete(true);
  WaitForNetwork([card](bool isConnected) {
    if (!isConnected) return Complete(false);
    CoroutineTaskManager::AddTask(Install(InstallationOf(*card), &Complete));
  });
}
