#include "login/account/rules/typed_texts.h"

#include "login/rules/nickname.h"

namespace {

constexpr int32_t badAddress = 111703002, notTheSame = 111703003, badPassword = 111703004;
constexpr int32_t badPresentPassword = 111703005, newOnesDiffer = 111703006, badNewPassword = 111703007;
constexpr int32_t badNameLength = 113303001, nameHasSpace = 113303002;

constexpr Verdict incomplete{};
const Verdict valid{.isValid = true};

}  // namespace

Verdict JudgeAddressAndPassword(std::string_view address, std::string_view password, StringExtension::EmailType type,
                                TextLimits limits) {
  if (address.empty()) return incomplete;
  if (!StringExtension::IsValidEmail(address, type)) return {false, badAddress, {0}};
  if (password.empty()) return incomplete;
  if (!limits.Hold(password)) return {false, badPassword, {1}};
  return valid;
}

Verdict JudgeSignUp(std::string_view address, std::string_view password, std::string_view again, TextLimits limits) {
  if (address.empty()) return incomplete;
  if (!StringExtension::IsValidEmail(address, StringExtension::EmailType::Regular)) return {false, badAddress, {0}};
  if (password.empty() || again.empty()) return incomplete;
  if (password != again)
    return {
        false, notTheSame, {1, 2}
    };
  if (!limits.Hold(password))
    return {
        false, badPassword, {1, 2}
    };
  return valid;
}

Verdict JudgeNewPassword(std::string_view present, std::string_view changed, std::string_view again,
                         TextLimits limits) {
  if (present.empty()) return incomplete;
  if (!limits.Hold(present)) return {false, badPresentPassword, {0}};
  if (changed.empty()) return incomplete;
  if (!limits.Hold(changed)) return {false, badNewPassword, {1}};
  if (again.empty()) return incomplete;
  if (changed != again)
    return {
        false, newOnesDiffer, {1, 2}
    };
  return valid;
}

Verdict JudgeLeaving(std::string_view password, std::string_view again, TextLimits limits) {
  if (password.empty() || again.empty()) return incomplete;
  if (password != again)
    return {
        false, notTheSame, {0, 1}
    };
  if (!limits.Hold(password))
    return {
        false, badPassword, {0, 1}
    };
  return valid;
}

Verdict JudgeLeavingGuest(std::string_view nickname, TextLimits limits) {
  switch (WhyNotNickname(nickname, limits.least, limits.most)) {
    case NicknameFault::Empty:
      return incomplete;
    case NicknameFault::Length:
      return {false, badNameLength, {0}};
    case NicknameFault::Space:
      return {false, nameHasSpace, {0}};
    case NicknameFault::None:
      break;
  }
  return valid;
}
