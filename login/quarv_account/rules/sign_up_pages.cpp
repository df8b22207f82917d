#include "login/quarv_account/rules/sign_up_pages.h"

#include "foundation/string.h"
#include "wallet/text_lengths.h"

using enum QuarvAccountAssist::STATE;

bool IsGoodQuarvID(std::string_view id) {
  return StringExtension::IsValidID(id, LoginControl::QuarvAccountID_MinLength, LoginControl::QuarvAccountID_MaxLength);
}

bool IsGoodQuarvPassword(std::string_view password) {
  return StringExtension::IsValidPassword(password, LoginControl::QuarvAccountPassword_Min1Length,
                                          LoginControl::QuarvAccountPassword_Min2Length,
                                          LoginControl::QuarvAccountPassword_MaxLength);
}

bool IsGoodQuarvEmail(std::string_view address) {
  return StringExtension::IsValidEmail(address, StringExtension::EmailType::Quarv);
}

bool MayContinue(QuarvAccountAssist::STATE page, const QuarvTyped& typed) {
  switch (page) {
    case EMAIL_RECEIVED_CHECK:
      return typed.isPrivacyAgreed;
    case CREATE_ID_PW:
      return typed.pw == typed.pwConfirm && IsGoodQuarvID(typed.id) && IsGoodQuarvPassword(typed.pw);
    case INPUT_EMAIL:
      return typed.email == typed.emailConfirm && IsGoodQuarvEmail(typed.email);
    case CERTIFICATE:
      return StringExtension::IsValidCode(typed.code);
    default:
      return true;
  }
}

QuarvAccountAssist::STATE PageAfter(QuarvAccountAssist::STATE page) {
  return page == CERTIFICATE ? page : QuarvAccountAssist::STATE(int32_t(page) + 1);
}
