/*
 * Holds one row of functions for each outside platform, and finds a row by the way of login or by
 * a finished result. The title calls through the row and needs no switch over platforms.
 */
#include "login/title/outside_sign_in.h"

#include "login/apple_login_control.h"
#include "login/facebook_control.h"
#include "login/google_sign_in_control.h"
#include "login/quarv_account/quarv_account_control.h"

namespace {

using Result = SNSLoginResult;

// The rows must keep the order of SNSLoginResult::LoginType, because Of(result) uses that value as
// the index. Each reader dereferences its own platform's record, so a row may only be given a
// result of its own type. Apple alone has two different tokens: the identity token for a known
// account, the authorization code for a new player. The lambdas capture nothing, as they have to
// convert to plain function pointers.
constexpr OutsideSignIn all[] = {
    {
     .index = LOGIN_INDEX::Google,
     .platform = SNSPlatformType::GOOGLE,
     .step = LoginControl::ConnectingGoogleStep,
     .signIn = [](auto done) { GoogleSignInControl::OnSignIn(done); },
     .signOut = &GoogleSignInControl::OnSignOut,
     .isSuccess = [](const Result& r) { return r.googleResult->isSuccess; },
     .token = [](const Result& r) { return r.googleResult->idToken; },
     .creationToken = [](const Result& r) { return r.googleResult->idToken; },
     },
    {
     .index = LOGIN_INDEX::Facebook,
     .platform = SNSPlatformType::FACEBOOK,
     .step = LoginControl::ConnectingFacebookStep,
     .signIn = [](auto done) { FacebookControl::OnSignIn(done); },
     .signOut = &FacebookControl::OnSignOut,
     .isSuccess = [](const Result& r) { return r.facebookResult->isSuccess; },
     .token = [](const Result& r) { return r.facebookResult->accessToken; },
     .creationToken = [](const Result& r) { return r.facebookResult->accessToken; },
     },
    {
     .index = LOGIN_INDEX::Apple,
     .platform = SNSPlatformType::APPLE,
     .step = LoginControl::ConnectingAppleStep,
     .signIn = [](auto done) { AppleLoginControl::Open(false, done); },
     .signOut = [] { AppleLoginControl::Close(true); },
     .isSuccess = [](const Result& r) { return r.appleResult->isSuccess; },
     .token = [](const Result& r) { return r.appleResult->GetIdentityToken(); },
     .creationToken = [](const Result& r) { return r.appleResult->GetAuthorizationCode(); },
     },
    {
     .index = LOGIN_INDEX::QuarvAccount,
     .platform = SNSPlatformType::QUARV_ACCOUNT,
     .step = LoginControl::ConnectingQuarvAccountStep,
     .signIn = nullptr,
     .signOut = &QuarvAccountControl::DeleteQuarvAccountData,
     .isSuccess = [](const Result& r) { return r.quarvResult->isSuccess; },
     .token = [](const Result& r) { return r.quarvResult->token; },
     .creationToken = [](const Result& r) { return r.quarvResult->token; },
     },
};

}  // namespace

// The span stays valid throughout the run, as the table is static.
std::span<const OutsideSignIn> OutsideSignIn::All() { return all; }

const OutsideSignIn& OutsideSignIn::Of(LOGIN_INDEX index) {
  // A search and not an index, since LOGIN_INDEX also has values without a row; those end in the
  // exception.
  auto found = std::ranges::find(all, index, &OutsideSignIn::index);
  if (found == std::end(all)) throw std::invalid_argument(fmt::format("way {} has no platform", int32_t(index)));
  return *found;
}

const OutsideSignIn& OutsideSignIn::Of(const SNSLoginResult& result) {
  // A result of type APPLE has the value 2 and gets the third row. Nothing is searched or checked
  // here.
  return all[size_t(result.currentLoginType)];  // both are in the platforms' order
}
