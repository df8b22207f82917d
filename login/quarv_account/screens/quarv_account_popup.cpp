#include "login/quarv_account/screens/quarv_account_popup.h"

#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "device/audio/sound_fx.h"
#include "wallet/text_lengths.h"

COMPONENT(QuarvAccountPopup)

namespace {

std::string Lowered(std::string text) {
  std::ranges::transform(text, text.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 'a' - 'A') : c; });
  return text;
}

}  // namespace

void QuarvAccountPopup::OnAwake() {
  Super::OnAwake();
  for (auto& field : {conversionID, conversionPW, id, pw, pwConfirm})
    field->input->changed.add([this](const std::string&) { Judge(); });
  for (auto& field : {email, emailConfirm})
    field->input->changed.add([this, input = field->input](const std::string& text) {
      if (auto small = Lowered(text); small != text) return input->set(small);  // which comes here again
      Judge();
    });
  verifyEmailCodeInput->changed.add([this](const std::string&) { Judge(); });
  for (auto& toggle : {emailReceivedCheck, privacyPolicyCheck, ageCheck})
    toggle->changed.add([this](bool) {
      SoundFx::Play(AssetControl::SOUND_SELECT);
      Judge();
    });
}

void QuarvAccountPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  for (auto& field : {conversionID, id}) field->input->limit = LoginControl::QuarvAccountID_MaxLength;
  for (auto& field : {conversionPW, pw, pwConfirm}) field->input->limit = LoginControl::QuarvAccountPassword_MaxLength;
  ResetConsent();  // a sign-up that goes on later doesn't come to that page
  SetContent(params->startState);
}

void QuarvAccountPopup::OnClose() {
  Super::OnClose();
  for (auto& field : {conversionID, conversionPW, id, pw, pwConfirm, email, emailConfirm}) field->Empty();
}

void QuarvAccountPopup::ResetConsent() {
  emailReceivedCheck->set(true, false);
  privacyPolicyCheck->set(false, false);
  ageCheck->set(true, false);
}

void QuarvAccountPopup::SetContent(STATE state, const std::string& mailedTo) {
  state_ = state;
  for (size_t i = 0; i < innerContents.size(); ++i) innerContents[i]->setActive(int(i) == int(state));
  bool isChoice = state == STATE::SELECT_LOGIN_TYPE;
  SetTitleString(LocaleControl::GetString(state == STATE::CONVERSION_QUARV_ACCOUNT ? 114004380 : 114004306));
  btnJoin.gameObject->setActive(isChoice);
  btnCreateAccount.gameObject->setActive(isChoice);
  SetBtnXVisible(isChoice);
  SetBtnCancelVisible(!isChoice);
  btnContinue.gameObject->setActive(!isChoice);
  SetBtnOkVisible(false);

  if (state == STATE::CONVERSION_QUARV_ACCOUNT)
    for (auto& field : {conversionID, conversionPW}) field->Empty();
  if (state == STATE::CREATE_ID_PW)
    for (auto& field : {id, pw, pwConfirm}) field->Empty();
  if (state == STATE::INPUT_EMAIL)
    for (auto& field : {email, emailConfirm}) field->Empty();
  if (state == STATE::EMAIL_RECEIVED_CHECK) ResetConsent();
  if (state == STATE::CERTIFICATE) {
    certificateEmail->text = mailedTo;
    verifyEmailCodeInput->set("", false);
  }
  btnContinue.SetInteractable(MayContinue(state, Typed()));
}

QuarvTyped QuarvAccountPopup::Typed() const {
  bool isOld = state_ == STATE::CONVERSION_QUARV_ACCOUNT;
  return {.id = isOld ? conversionID->Text() : id->Text(),
          .pw = isOld ? conversionPW->Text() : pw->Text(),
          .pwConfirm = pwConfirm->Text(),
          .email = email->Text(),
          .emailConfirm = emailConfirm->Text(),
          .code = verifyEmailCodeInput->text(),
          .isPrivacyAgreed = privacyPolicyCheck->isOn()};
}

void QuarvAccountPopup::Judge() {
  for (auto& field : {conversionID, id}) field->Mark(IsGoodQuarvID(field->Text()));
  for (auto& field : {conversionPW, pw}) field->Mark(IsGoodQuarvPassword(field->Text()));
  pwConfirm->Mark(pwConfirm->Text() == pw->Text());
  email->Mark(IsGoodQuarvEmail(email->Text()));
  emailConfirm->Mark(emailConfirm->Text() == email->Text());
  btnContinue.SetInteractable(MayContinue(state_, Typed()));
}

void QuarvAccountPopup::Press(BUTTON button) {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  if (auto params = GetParam<Params>(); params && params->pressed && IsOpened()) params->pressed(button);
}
