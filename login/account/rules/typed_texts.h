#pragma once
#include "foundation/string.h"

// What is said of the texts that a player has typed for an account so far, and whether they may be sent. One function
// for each popup; fields are counted as they stand in it.
struct Verdict {
  bool isValid = false;
  int32_t message = 0;       // the code of a text; 0: nothing is said
  std::vector<int> blame{};  // the fields that it speaks of

  bool operator==(const Verdict&) const = default;
};

struct TextLimits {  // in UTF-16 units
  int32_t least, most;
  bool Hold(std::string_view text) const { return StringExtension::IsValidLength(text, least, most); }
};

// 0: the address, 1: the password.
Verdict JudgeAddressAndPassword(std::string_view address, std::string_view password, StringExtension::EmailType,
                                TextLimits);
// 0: the address, 1: the password, 2: the password again.
Verdict JudgeSignUp(std::string_view address, std::string_view password, std::string_view again, TextLimits);
// 0: the present password, 1: the new one, 2: the new one again.
Verdict JudgeNewPassword(std::string_view present, std::string_view changed, std::string_view again, TextLimits);
// 0: the password, 1: the password again.
Verdict JudgeLeaving(std::string_view password, std::string_view again, TextLimits);
// 0: the own name.
Verdict JudgeLeavingGuest(std::string_view nickname, TextLimits);
