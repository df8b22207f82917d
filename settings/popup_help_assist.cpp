/*
 * Finds an explanation by its code, preloads its pictures under the loading indicator and opens
 * the popup, whose closing runs the callback. The same function fills the port.
 */
#include "settings/popup_help_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/view_control.h"
#include "app/ports/settings.h"
#include "content/preload.h"
#include "foundation/log.h"
#include "settings/screens/help_popup.h"

static const bool isFilled = [] { return Ports::PopupHelpAssist_Open = &PopupHelpAssist::Open, true; }();

void PopupHelpAssist::Open(int16_t code, std::function<void()> closed) {
  auto help = PopupHelpControl::Find(code);
  // Replaced before any path uses it, so neither the early return nor the popup has to check for
  // an empty callback.
  if (!closed) closed = [] {};
  if (!help) DebugX::LogWarning("NOT Found PopupHelpData CODE : {0}", code);
  // An explanation without pages ends here too, but without a warning.
  if (!help || help->MaxCount() == 0) return closed();
  LoadingIndicator::Active();
  AssetControl::PreloadTexture(help->AllImages(), [help, closed] {
    LoadingIndicator::Complete();
    auto params = std::make_shared<HelpPopup::Params>();
    params->title = help->Title();
    params->help = help;
    params->hideScene = false;  // it explains what is seen there
    ViewControl::OpenPopup("Custom/Popup_Help", params, ViewControl::Telling(closed));
  });
}
