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
  if (TextLength(typed) < most) return typed;
  auto units = ToUtf16(typed).substr(0, size_t(most));
  bool isHalf = !units.empty() && units.back() >= 0xD800 && units.back() < 0xDC00;
  if (isHalf) units.pop_back();  // of a character that takes two units
  return ToUtf8(units);
}
