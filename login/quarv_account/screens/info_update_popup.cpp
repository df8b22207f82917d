#include "login/quarv_account/screens/info_update_popup.h"

#include "content/local_paths.h"
#include "device/audio/sound_fx.h"

COMPONENT(QuarvAccountInfoUpdatePopup)

void QuarvAccountInfoUpdatePopup::OnAwake() {
  Super::OnAwake();
  receiveToggle->changed.add([](bool) { SoundFx::Play(AssetControl::SOUND_SELECT); });
}

void QuarvAccountInfoUpdatePopup::OnBuild() {
  Super::OnBuild();
  if (auto params = GetParam<Params>()) receiveToggle->set(params->initToggleValue, false);
}

void QuarvAccountInfoUpdatePopup::OnClickPasswordResign() {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  if (auto params = GetParam<Params>(); params && params->passwordResign && IsOpened()) params->passwordResign(this);
}
