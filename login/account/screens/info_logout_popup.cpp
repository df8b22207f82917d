#include "login/account/screens/info_logout_popup.h"

COMPONENT(InfoLogoutPopup)

void InfoLogoutPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  regularText->text = params->regularText;
  const std::pair<Ref<Object>, ACCOUNT_TYPE> pictures[] = {
      {regular,         ACCOUNT_TYPE::RegularQuarvAccount},
      {regularGoogle,   ACCOUNT_TYPE::RegularGoogle      },
      {regularFacebook, ACCOUNT_TYPE::RegularFacebook    },
      {regularApple,    ACCOUNT_TYPE::RegularApple       },
  };
  for (auto& [picture, type] : pictures) picture->setActive(type == params->type);
}
