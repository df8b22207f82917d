#include "themes/live_theme_background_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/notice.h"
#include "content/managed.h"
#include "content/preload.h"
#include "themes/live_theme_control.h"

namespace {

constexpr int32_t texts = 95;

struct LiveThemeBackgroundPopup : Popup {
  struct Params : PopupParams {
    Shared<DownloadPath> backgroundPath;
  };
  Ref<RawImage> background;

  void OnBuild() override {
    Super::OnBuild();
    if (auto params = GetParam<Params>())
      WWWManaged::SetCdnTexture(background, params->backgroundPath, nullptr, {}, false);
  }
  FIELDS(LiveThemeBackgroundPopup, Popup, background)
};
COMPONENT(LiveThemeBackgroundPopup)
const Layouts::For<LiveThemeBackgroundPopup> popup{"Prefabs/Popup/Custom/Popup_LiveTheme_MusicPlayBG"};

}  // namespace

void LiveThemeBackgroundAssist::Open(std::function<void()> closed) {
  auto card = LiveThemeCardDataControl::Find(LiveThemeControl::SelectedLiveThemeCardCode);
  if (!card) return closed();
  auto params = std::make_shared<LiveThemeBackgroundPopup::Params>();
  if (auto* described = LocalePopupControl::Find(texts)) params->title = described->Title();
  params->backgroundPath = card->ArtistBgImage();
  LoadingIndicator::Active();
  AssetControl::PreloadTexture({params->backgroundPath}, [params, closed] {
    LoadingIndicator::Complete();
    ViewControl::OpenPopup("Custom/Popup_LiveTheme_MusicPlayBG", params, ViewControl::Telling(closed));
  });
}
