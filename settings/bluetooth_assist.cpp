#include "settings/bluetooth_assist.h"

#include "app/overlays/toast.h"
#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "device/audio/bgm_player.h"
#include "settings/screens/bluetooth_popup.h"
#include "stage/game_control.h"

void BluetoothAssist::Open(std::function<void(bool)> done) {
  auto T = [](int32_t code) { return LocaleControl::GetString(code); };
  auto params = std::make_shared<BluetoothPopup::Params>();
  params->icon = T(21700300);
  params->title = T(40404102);
  params->contentsText = T(40404104);
  params->btnOkText = T(40404106);
  params->btnCancelText = T(40404105);
  params->bluetoothTime = GameControl::BluetoothEarphonesDelayTime();

  auto closed = [done = std::move(done), saved = T(40404103)](Ref<Popup> popup, const PopupResult& result) {
    if (result.isOk) {
      GameControl::SetBluetoothEarphonesDelayTime(popup.as<BluetoothPopup>()->BluetoothTime());
      Toast::Active(saved);
    }
    if (done) done(result.isOk);
    BgmPlayer::IsBluetoothSync = false;
  };
  ViewControl::OpenPopup("Custom/Popup_BluetoothTiming", params, closed,
                         [](Ref<Popup>) { BgmPlayer::IsBluetoothSync = true; });
}
