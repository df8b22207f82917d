/*
 * Opens the menu for editing the profile and ties each of its buttons to a reaction. Four of them
 * hide the menu, open an editor and show the menu again when that is done. The other two note in
 * Exits where the player wants to go and close the menu, whose closing reports the note to the
 * caller.
 */
#include "lobby/profile/edit_assist.h"

#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "cards/change_group_assist.h"
#include "content/local_paths.h"
#include "device/audio/sound_fx.h"
#include "lobby/profile/change_info_popup_color_assist.h"
#include "lobby/profile/change_nickname_assist.h"
#include "lobby/profile/change_status_message_assist.h"
#include "lobby/profile/screens/edit_popup.h"
#include "wallet/user_profile.h"

namespace {

using EVENT = EditPopup::EVENT;

// Both stay false when the menu is closed in another way, and the caller then leads nowhere.
struct Exits {
  bool goToBGStore = false, goToInven = false;
};

void Bind(Ref<EditPopup> menu, const Shared<Exits>& exits) {
  auto bind = [menu](EVENT event, std::function<void()> react) {
    // The sound is played here for every button, so the reactions needn't do it.
    menu->BindEvent(event, [react](int32_t, const Value&) {
      SoundFx::Play(AssetControl::SOUND_SELECT);
      react();
    });
  };
  // The menu may be gone by the time an editor answers, hence the check here and before each
  // refresh.
  auto comeBack = [menu] {
    if (menu) menu->Show();
  };
  bind(EVENT::NicknameEdit, [=] {
    menu->Hide();
    ChangeNicknameAssist::Open(UserControl::Nickname(), [=](bool isOk, const std::string& nickname) {
      comeBack();
      if (menu && isOk) menu->RefreshNickname(nickname);
    });
  });
  bind(EVENT::ProfileEdit, [=] {
    menu->Hide();
    ChangeGroupAssist::Open(true, [=](bool isOk, int32_t profileCode) {
      comeBack();
      if (menu && isOk) menu->RefreshProfile(ViewControl::ToProfilePath(profileCode));
    });
  });
  bind(EVENT::StatusEdit, [=] {
    menu->Hide();
    ChangeStatusMessageAssist::Open(UserControl::StatusMessage(), comeBack);
  });
  bind(EVENT::ColorEdit, [=] {
    menu->Hide();
    ChangeInfoPopupColorAssist::Open(comeBack);
  });
  bind(EVENT::BGEdit, [=] {
    // Has to be set before Close, because the closing callback reads it.
    exits->goToBGStore = true;
    menu->Close();
  });
  bind(EVENT::CardAndThemeEdit, [=] {
    exits->goToInven = true;
    menu->Close();
  });
}

}  // namespace

void EditAssist::Open(CompleteCallback completed) {
  auto params = std::make_shared<EditPopup::Params>();
  params->icon = T(40201001);
  params->title = T(40202001);
  params->message = T(40203001);
  params->nicknameTitle = T(40204001);
  params->profileTitle = T(40204002);
  params->statusEditTitle = T(40103732);
  params->colorEditTitle = T(40103734);
  params->bgEditTitle = T(40103737);
  params->cardAndThemeEditTitle = T(40103738);
  params->nickname = UserControl::Nickname();
  params->profilePath = ViewControl::ToProfilePath(UserControl::ProfileCode());

  // Shared, since the buttons write to it and the closing callback reads it after Open has
  // returned.
  auto exits = std::make_shared<Exits>();
  auto closed = [=] { completed(exits->goToBGStore, exits->goToInven); };
  ViewControl::OpenPopup("Custom/Popup_Info_Edit", params, ViewControl::Telling(closed),
                         [=](const Ref<Popup>& menu) { Bind(menu.as<EditPopup>(), exits); });
}
