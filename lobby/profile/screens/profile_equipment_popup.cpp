#include "lobby/profile/screens/profile_equipment_popup.h"

COMPONENT(ProfileEquipmentPopup)
static const Layouts::For<ProfileEquipmentPopup> popup{"Prefabs/Popup/Custom/Popup_Profile_Equipment"};

void ProfileEquipmentPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  size_t shown = params->isTutorial ? 1 : 0;
  for (size_t i = 0; i < innerContents.size(); ++i) innerContents[i]->setActive(i == shown);
  profiles[shown]->UpdateFace(params->profilePath, false);
  profiles[shown]->UpdateProfileName(params->artistName);
  if (!params->isTutorial) return;
  SetTitleString(params->bgTitle);
  SetMessageVisible(false);  // it asks for the picture alone, `bgSelectText` for both
  bgName->text = params->bgName;
  bgSelectText->text = params->bgSelectText;
  bg->UpdateBG(params->bgPath);
}
