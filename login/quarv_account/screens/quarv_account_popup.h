#pragma once
#include "app/popups/popup.h"
#include "login/quarv_account/rules/sign_up_pages.h"
#include "login/quarv_account/screens/marked_input.h"

// "Custom/Popup_QuarvAccount": the pages of the maker's account. It looks after what is typed; where a button leads is
// its opener's business.
class QuarvAccountPopup : public Popup {
 public:
  using STATE = QuarvAccountAssist::STATE;
  enum class BUTTON : int32_t {
    CREATE_ACCOUNT,
    JOIN,
    CONVERSION,
    CONTINUE,
    PRIVACY_POLICY_INFO,
    REFRESH_CERTIFICATE_CODE
  };
  struct Params : PopupParams {
    STATE startState = STATE::SELECT_LOGIN_TYPE;
    std::function<void(BUTTON)> pressed;
  };

  void SetContent(STATE,
                  const std::string& email = "");  // that page, as it is at first. email: whom the code was sent to
  STATE Content() const { return state_; }
  QuarvTyped Typed() const;
  bool IsEmailReceived() const { return emailReceivedCheck->isOn(); }
  bool IsOver14() const { return ageCheck->isOn(); }

  void OnCreateAccount() { Press(BUTTON::CREATE_ACCOUNT); }
  void OnJoin() { Press(BUTTON::JOIN); }
  void OnConversion() { Press(BUTTON::CONVERSION); }
  void OnContinue() { Press(BUTTON::CONTINUE); }
  void OnPrivacyPolicyInfo() { Press(BUTTON::PRIVACY_POLICY_INFO); }
  void OnRefreshCode() { Press(BUTTON::REFRESH_CERTIFICATE_CODE); }

  void OnAwake() override;
  void OnBuild() override;
  void OnClose() override;

  std::vector<Ref<Object>> innerContents;  // by STATE
  ButtonCache btnContinue, btnJoin, btnCreateAccount;
  Ref<MarkedInput> conversionID, conversionPW;
  Ref<Toggle> emailReceivedCheck, privacyPolicyCheck, ageCheck;
  Ref<MarkedInput> id, pw, pwConfirm, email, emailConfirm;
  Ref<Label> certificateEmail;
  Ref<InputField> verifyEmailCodeInput;
  FIELDS(QuarvAccountPopup, Popup, innerContents, btnContinue, btnJoin, btnCreateAccount, conversionID, conversionPW,
         emailReceivedCheck, privacyPolicyCheck, ageCheck, id, pw, pwConfirm, email, emailConfirm, certificateEmail,
         verifyEmailCodeInput, OnCreateAccount, OnJoin, OnConversion, OnContinue, OnPrivacyPolicyInfo, OnRefreshCode)

 private:
  STATE state_ = STATE::SELECT_LOGIN_TYPE;

  void Press(BUTTON);
  void ResetConsent();
  void Judge();  // after every change
};
