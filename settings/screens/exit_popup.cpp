#include "settings/screens/exit_popup.h"

#include "content/managed.h"

COMPONENT(ExitPopup)
static const Layouts::For<ExitPopup> popup{"Prefabs/Popup/Custom/Popup_Exit"};

void ExitPopup::OnBuild() {
  Super::OnBuild();
  WWWManaged::SetCdnTexture(banner, GetParam<Params>()->imagePath, nullptr, {}, false);
}

void ExitPopup::OnClickImage() {
  if (BannerTouched) BannerTouched();
}
