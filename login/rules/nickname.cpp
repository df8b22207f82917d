#include "login/rules/nickname.h"

#include "foundation/string.h"
#include "foundation/types.h"

NicknameFault WhyNotNickname(std::string_view typed, int32_t least, int32_t most) {
  if (typed.empty()) return NicknameFault::Empty;
  auto length = TextLength(typed);
  if (length < least || length > most + 1) return NicknameFault::Length;  // one too many is cut later
  return StringExtension::IsSpace(typed) ? NicknameFault::Space : NicknameFault::None;
}

std::string CutNickname(const std::string& typed, int32_t most) {
  return TextLength(typed) < most ? typed : ToUtf8(ToUtf16(typed).substr(0, size_t(most)));
}
