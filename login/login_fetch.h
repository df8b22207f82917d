#pragma once
#include "login/login_control.h"

// Asks for all that the lobby needs, one thing after another, then answers whoever signed in.
void FetchAfterLogin(LoginControl::LoginCallback);
