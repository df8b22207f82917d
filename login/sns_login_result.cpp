/*
 * Sets up the record of the one platform a sign-in went through, and turns the bytes of Apple's
 * credential into text.
 */
#include "login/sns_login_result.h"

namespace {

// The member pointer picks the field, so both getters share the checks. Without success the text
// is empty even if a credential is there.
std::string TextOf(bool isSuccess, const std::optional<AppleIdCredential>& credential,
                   const std::vector<uint8_t> AppleIdCredential::* bytes) {
  if (!isSuccess || !credential) return "";
  auto& text = *credential.*bytes;
  return {text.begin(), text.end()};
}

}  // namespace

// Exactly one record is filled, still with isSuccess false; code that goes by currentLoginType may
// therefore dereference it unchecked.
SNSLoginResult::SNSLoginResult(LoginType type) : currentLoginType(type) {
  switch (type) {
    case LoginType::GOOGLE:
      googleResult.emplace();
      break;
    case LoginType::FACEBOOK:
      facebookResult.emplace();
      break;
    case LoginType::APPLE:
      appleResult.emplace();
      break;
    case LoginType::QUARV_ACCOUNT:
      quarvResult.emplace();
      break;
  }
}

std::string SNSLoginRecords::Apple::GetAuthorizationCode() const {
  return TextOf(isSuccess, appleIdCredential, &AppleIdCredential::authorizationCode);
}
std::string SNSLoginRecords::Apple::GetIdentityToken() const {
  return TextOf(isSuccess, appleIdCredential, &AppleIdCredential::identityToken);
}
void SNSLoginRecords::Apple::SetCodeNToken(std::string code, std::string token) {
  accountCode = std::move(code);
  accessToken = std::move(token);
}
