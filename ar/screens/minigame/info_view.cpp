#include "ar/screens/minigame/info_view.h"

COMPONENT(ARMiniGameSubView_Info)

void ARMiniGameSubView_Info::Open(Shared<Param> p) {
  paramBuffer_ = std::move(p);
  auto texts = paramBuffer_->localeData;
  infoHeaderText->text = texts ? texts->Title() : "";
  infoContext->text = texts ? texts->GetMessage(0) : "";
  infoBtnText->text = texts ? texts->GetButton(0) : "";
}

void ARMiniGameSubView_Info::OnClickStart() {
  if (auto param = paramBuffer_) Tell(param->onClickStartButton, param->view);
}
