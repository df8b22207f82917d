#include "wallet/text_lengths.h"

#include "data/ports.h"

static const ConfiguredSetting settings[] = {
    {"LoginControl.NicknameMinLength",        &LoginControl::NicknameMinLength       },
    {"LoginControl.NicknameMaxLength",        &LoginControl::NicknameMaxLength       },
    {"LoginControl.PasswordMinLength",        &LoginControl::PasswordMinLength       },
    {"LoginControl.PasswordMaxLength",        &LoginControl::PasswordMaxLength       },
    {"LoginControl.QuarvAccountID_MinLength", &LoginControl::QuarvAccountID_MinLength},
    {"LoginControl.QuarvAccountID_MaxLength", &LoginControl::QuarvAccountID_MaxLength},
};
