#include "lobby/profile/screens/edit_popup.h"

COMPONENT(EditPopup)
static const Layouts::For<EditPopup> popup{"Prefabs/Popup/Custom/Popup_Info_Edit"};

void EditPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  textNickTitle->text = params->nicknameTitle;
  textProfileTitle->text = params->profileTitle;
  statusEditTitle->text = params->statusEditTitle;
  colorEditTitle->text = params->colorEditTitle;
  bgEditTitle->text = params->bgEditTitle;
  cardAndThemeEditTitle->text = params->cardAndThemeEditTitle;
  RefreshNickname(params->nickname);
  RefreshProfile(params->profilePath);
}

void EditPopup::RefreshNickname(const std::string& nickname) { textNickname->text = nickname; }
void EditPopup::RefreshProfile(const Shared<DownloadPath>& path) { profile->UpdateFace(path, false); }
