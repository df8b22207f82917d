#include "lobby/profile/screens/profile_purchase_popups.h"

#include "foundation/string.h"
#include "lobby/profile/rules/price.h"

COMPONENT(ProfilePurchasePopup)
COMPONENT(ProfilePurchaseCompletePopup)
COMPONENT(ProfilePurchaseNonePopup)

namespace {

const Layouts::For<ProfilePurchasePopup> purchase{"Prefabs/Popup/Custom/Popup_Profile_Purchase"};
const Layouts::For<ProfilePurchaseCompletePopup> complete{"Prefabs/Popup/Custom/Popup_Profile_Purchase_Complete"};
const Layouts::For<ProfilePurchaseNonePopup> none{"Prefabs/Popup/Custom/Popup_Profile_Purchase_None"};

}  // namespace

void ProfilePurchasePopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  profile->UpdateFace(params->profilePath, false);
  profile->UpdateProfileName(params->artistName);
  priceText->text = StringExtension::ToCommaSeparatedStringI(params->price, 3);
  cashTypeImage->sprite = cashTypeSprites->GetSprite(CurrencyOf(params->paymentType) == Currency::RhythmPoint);
}

void ProfilePurchaseCompletePopup::OnBuild() {
  Super::OnBuild();
  if (auto params = GetParam<Params>()) profile->UpdateFace(params->profilePath, false);
}

void ProfilePurchaseNonePopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  profile->UpdateFace(params->profilePath, false);
  profile->UpdateProfileName(params->artistName);
}
