#pragma once
#include "login/login_control.h"
#include "login/title/title_login_assist.h"

// The platforms with whose accounts players sign in. What differs between them stands in their rows, so that the title
// has one flow for all.
struct OutsideSignIn {
  LOGIN_INDEX index;
  SNSPlatformType platform;
  LoginControl::ConnectingStep step;

  void (*signIn)(std::function<void(SNSLoginResult)>);  // null: the maker's account has a flow of its own
  void (*signOut)();
  bool (*isSuccess)(const SNSLoginResult&);
  std::string (*token)(const SNSLoginResult&);          // by which the game server knows the account
  std::string (*creationToken)(const SNSLoginResult&);  // ... and makes a new player

  static std::span<const OutsideSignIn> All();  // in the order in which the title looks for links left half done
  static const OutsideSignIn& Of(LOGIN_INDEX);  // throws std::invalid_argument for the ways without a platform
  static const OutsideSignIn& Of(const SNSLoginResult&);
};
