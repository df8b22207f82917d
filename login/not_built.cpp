#include "login/login_control.h"

AuthProvider LoginControl::Provider() { return AuthProvider::GUEST; }
std::string LoginControl::AccountCode() { return ""; }
void LoginControl::ClearAccount(bool) {}
