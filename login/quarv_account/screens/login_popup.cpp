#include "login/quarv_account/screens/login_popup.h"

#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "device/audio/sound_fx.h"

COMPONENT(LoginPopup)

void LoginPopup::OnBuild() {
  Super::OnBuild();
  if (auto params = GetParam<Params>(); params && !header.empty())
    header[0]->text = LocaleControl::GetString(params->nameHeader);
}

void LoginPopup::OnForgot() {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  if (auto params = GetParam<Params>(); params && params->forgot) params->forgot(this);
}
