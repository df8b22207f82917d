#pragma once
#include "login/quarv_account/quarv_account_assist.h"

// What the player has typed and ticked for an account of the maker.
struct QuarvTyped {
  std::string id{}, pw{}, pwConfirm{};
  std::string email{}, emailConfirm{};
  std::string code{};  // that was mailed
  bool isPrivacyAgreed = false;
};

bool IsGoodQuarvID(std::string_view);
bool IsGoodQuarvPassword(std::string_view);  // of a new account
bool IsGoodQuarvEmail(std::string_view);

bool MayContinue(QuarvAccountAssist::STATE page, const QuarvTyped&);
QuarvAccountAssist::STATE PageAfter(QuarvAccountAssist::STATE);  // the last one stays
