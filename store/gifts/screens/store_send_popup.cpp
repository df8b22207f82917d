#include "store/gifts/screens/store_send_popup.h"

#include "content/managed.h"
#include "foundation/string.h"

COMPONENT(StoreSendPopup)
static Layouts::For<StoreSendPopup> popup{"Prefabs/Popup/Custom/Popup_Store_Send"};

void StoreSendPopup::OnBuild() {
  InputPopup::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  headerNickname->text = params->headerNickname;
  headerMessage->text = params->headerMessage;
  guide->text = params->guide;
  price->text = StringExtension::ToCommaSeparatedStringI(params->price, 3);

  bool isPack = params->itemType == TYPE::CardPack;
  cardPack->object()->setActive(isPack);
  productImage->object()->setActive(!isPack);
  if (isPack)
    cardPack->UpdateImage(params->iconPath, [pack = cardPack](bool) {
      if (pack) pack->Refresh(CardPackView::TYPE::Premium, true);
    });
  else
    WWWManaged::SetCdnTexture(productImage, params->productPath, nullptr, {}, false);
  RefreshInput();
}

// --- Its three states

void StoreSendPopup::Enter(STATE state, const std::string& ok, const std::string& cancel) {
  state_ = state;
  for (size_t i = 0; i < parts.size(); i++) parts[i]->setActive(i == size_t(state));
  SetBtnOkString(ok);
  SetBtnCancelString(cancel);
  constexpr double besideCancel = 132;
  btnOk.gameObject->setAnchoredPosition({cancel.empty() ? 0 : besideCancel, btnOk.gameObject->anchoredPosition().y});
}

void StoreSendPopup::RefreshInput() {
  if (auto p = GetParam<Params>()) Enter(STATE::Input, p->btnOkTextInput, p->btnCancelTextInput);
}

void StoreSendPopup::RefreshConfirm(const Shared<DownloadPath>& face, const std::string& nickname,
                                    const std::string& message) {
  auto p = GetParam<Params>();
  if (!p) return;
  profile->UpdateFace(face, false);
  receiver->text = nickname;
  confirmMessage->text = message;
  confirmMessageBox->setActive(!message.empty());
  Enter(STATE::Confirm, p->btnOkTextConfirm, p->btnCancelTextConfirm);
}

void StoreSendPopup::RefreshResult(const std::string& detailed, const std::string& message) {
  auto p = GetParam<Params>();
  if (!p) return;
  resultText->text = detailed;
  resultMessage->text = message;
  resultMessageBox->setActive(!message.empty());
  Enter(STATE::Result, p->btnOkTextResult, "");
}

bool StoreSendPopup::OnClickOverride(Ref<Object> what) {
  if (state_ == STATE::Input) return InputPopup::OnClickOverride(what);
  if (state_ == STATE::Result) return true;
  auto params = GetParam<Params>();
  if (!GetResult().isOk)
    RefreshInput();
  else if (params && params->onSendClicked)
    params->onSendClicked(this);
  return false;
}

void StoreSendPopup::OnBack() {
  if (state_ == STATE::Confirm) return RefreshInput();
  InputPopup::OnBack();
}
