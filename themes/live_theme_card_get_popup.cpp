#include "themes/live_theme_card_get_popup.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/popup.h"
#include "themes/live_theme_card_view.h"

namespace {

// A card with a video comes first, alone; its frame follows with the video's first picture.
struct LiveThemeCardPopup : Popup {
  Ref<LiveThemeCardLargeView> card;

  void OnBuild() override {
    auto params = GetParam<LiveThemeCardGetPopup::Params>();
    if (!params) return Super::OnBuild();
    if (!params->cardParam.backgroundViedeoPath.empty()) HidePopupBase();
    Super::OnBuild();
    SetBtnOkVisible(true);
    card->Refresh(params->cardParam, [self = Ref(this)] {
      if (self) self->ShowPopupBase();
      LoadingIndicator::Complete();
    });
  }
  FIELDS(LiveThemeCardPopup, Popup, card)
};
COMPONENT(LiveThemeCardPopup)
const Layouts::For<LiveThemeCardPopup> popup{"Prefabs/Popup/Custom/Popup_LiveThemeCard_Get"};

}  // namespace
