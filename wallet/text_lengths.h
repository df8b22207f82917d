#pragma once
#include <cstdint>

// How long texts may be that players type for their accounts, in UTF-16 units. The downloaded configuration changes
// most of them.
namespace LoginControl {

inline int32_t NicknameMinLength = 2, NicknameMaxLength = 12;
inline int32_t PasswordMinLength = 6, PasswordMaxLength = 20;  // of members
inline int32_t QuarvAccountID_MinLength = 6, QuarvAccountID_MaxLength = 20;

inline constexpr int32_t QuarvAccountPassword_MinOldLength = 6;  // older accounts have short ones
inline constexpr int32_t QuarvAccountPassword_Min1Length = 8;    // with letters, digits and symbols mixed
inline constexpr int32_t QuarvAccountPassword_Min2Length = 10;   // of one kind
inline constexpr int32_t QuarvAccountPassword_MaxLength = 20;

}  // namespace LoginControl
