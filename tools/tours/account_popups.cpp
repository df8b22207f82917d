/*
 * Registers the popups around the maker's account, and those for the player's own account, with
 * the gallery. Each entry joins a name, a function that opens the popup, and the layout and texts
 * that belong to it. Where an assist class already opens a popup, the entry calls it; where none
 * is used here, a function of this file fills the parameters with example texts and pictures and
 * opens the layout itself. Whatever shape the answer has, it is brought down to the one call of
 * Heard that the gallery passes in.
 */
#include "app/popups/input_popup.h"
#include "app/popups/notices/notice.h"
#include "app/records/account.h"
#include "login/account/change_email_assist.h"
#include "login/account/change_password_assist.h"
#include "login/account/clear_data_assist.h"
#include "login/account/date_of_birth_assist.h"
#include "login/account/info_login_assist.h"
#include "login/account/leave_assist.h"
#include "login/account/screens/info_logout_popup.h"
#include "login/account/sign_up_assist.h"
#include "login/quarv_account/login_assist.h"
#include "login/quarv_account/quarv_account_assist.h"
#include "login/quarv_account/quarv_account_info_update_assist.h"
#include "tools/tours/gallery_popups.h"

// The maker's account, and what the settings offer for the player's own.
namespace {

using Heard = PopupGallery::Heard;
using Entry = PopupGallery::Entry;
using Line = PopupGallery::Line;
using namespace PopupTexts;

// Text codes for the usual OK and Cancel, shared by the parameters and the expected texts below,
// so the two can't drift apart.
constexpr int32_t ok = 21600000, cancel = 114004349;

// The number becomes a file name under extra/, so 1005 asks the gallery for "extra/1005.png".
Shared<DownloadPath> Picture(int code) { return PopupGallery::Picture(fmt::format("extra/{}.png", code)); }

// Makes the entry for one page of the account popup. The pages share a layout and, unless the
// caller gives another code, a title; only the page for an older account passes its own,
// 114004380.
Entry PageOfMaker(QuarvAccountAssist::STATE page, const char* name, int32_t title = 114004306) {
  // The page is captured by value because the closure is kept in the entry and runs after this
  // function has returned.
  auto open = [page](const Heard& heard) {
    QuarvAccountAssist::Open(page, false, false, [heard](const QuarvAccountAssist::PopupResult& result) {
      // Heard takes a plain yes or no here, so any state other than SUCCESS counts as no.
      heard(result.state == QuarvAccountAssist::RESULT_STATE::SUCCESS);
    });
  };
  // The page that offers the ways to sign in expects 0 in the place of Cancel, while the other
  // pages expect the cancel code.
  bool isFirst = page == QuarvAccountAssist::STATE::SELECT_LOGIN_TYPE;
  return {
      fmt::format("The maker's account: {}", name),
      open,
      {"Custom/Popup_QuarvAccount", title, {}, "", isFirst ? 0 : cancel}
  };
}

// Makes the entry for signing out of one kind of account. The texts all come from code 41, where
// button 0 is Cancel and button 1 is OK; the expected texts at the end must use the same numbers
// as the parameters.
Entry SignOut(ACCOUNT_TYPE type, const char* name) {
  auto open = [type](const Heard& heard) {
    auto params = std::make_shared<InfoLogoutPopup::Params>();
    params->title = TitleOf(41);
    params->message = MessageOf(41);
    params->btnCancelText = ButtonOf(41, 0);
    params->btnOkText = ButtonOf(41, 1);
    params->type = type;
    // Only the maker's own account gets this additional text; for Google and Facebook the field
    // keeps its default.
    if (type == ACCOUNT_TYPE::RegularQuarvAccount) params->regularText = LocaleControl::GetString(40103085);
    ViewControl::OpenPopup("Custom/Popup_LogoutImg_2Btn", params, ViewControl::TellingIsOk(heard));
  };
  // The expected texts put OK before Cancel, so button 1 comes before button 0 here.
  return {
      fmt::format("Sign out of {}", name),
      open,
      {"Custom/Popup_LogoutImg_2Btn", TitleOf(41), {MessageOf(41)}, ButtonOf(41, 1), ButtonOf(41, 0)}
  };
}

// Opens the invitation with a picture from the gallery in place of a real one. No Cancel text is
// set, and the entry in the table names none either.
void ShowEvent(const Heard& heard) {
  auto params = std::make_shared<QuarvAccountEventPopupParams>();
  params->title = LocaleControl::GetString(114004362);
  params->btnOkText = LocaleControl::GetString(114004374);
  params->imagePath = Picture(1005);
  ViewControl::OpenPopup("Custom/Popup_QuarvAccountEvent", params, ViewControl::TellingIsOk(heard));
}

// Fills every text of the popup that closes the making of an account: the three steps, then four
// lines of content. The entry below lists only title and OK, so a changed code in the steps or the
// content has no counterpart to change there.
void ShowJoinComplete(const Heard& heard) {
  auto params = std::make_shared<QuarvAccountJonCompletePopupParams>();
  auto text = [](int32_t code) { return LocaleControl::GetString(code); };
  params->title = text(114004306);
  params->btnOkText = text(ok);
  params->join = text(114004307);
  params->verify = text(114004308);
  params->joinComplete = text(114004309);
  params->completeContent1 = text(114004320);
  params->completeContent2 = text(114004321);
  params->completeContent3 = text(114004322);
  params->completeContent4 = text(114004323);
  params->imagePath = Picture(1006);
  ViewControl::OpenPopup("Custom/Popup_QuarvAccountJoinComplete", params, ViewControl::TellingIsOk(heard));
}

// The same four codes appear in the entry "Find the account", so a change here must be made there
// too.
void AskWhatIsForgotten(const Heard& heard) {
  ViewControl::OpenPopup("Custom/Popup_FindQuarvAccountInfo",
                         ViewControl::Texts{0, 114004345, 114004346, ok, cancel}.Params(),
                         ViewControl::TellingIsOk(heard));
}

// Texts.Fill writes into parameters that already exist, unlike Params above, because this popup
// needs the input fields of InputPopupParams as well.
void AskForAddress(const Heard& heard) {
  auto params = std::make_shared<InputPopupParams>();
  ViewControl::Texts{0, 114004347, 114004352, ok, cancel}.Fill(*params);
  // One element in this list describes one input field; it gets only a placeholder and no text to
  // begin with.
  params->defaultInputValues = {{.placeHolder = LocaleControl::GetString(114004353)}};
  ViewControl::OpenPopup("Custom/Popup_Input_Email", params, ViewControl::TellingIsOk(heard));
}

// Fits Heard to openers that also tell the kind of account. The gallery needs only whether it went
// well, so the kind is dropped. Heard is copied into the closure, as the answer comes after this
// call is over.
auto ByType(const Heard& heard) {
  return [heard](bool isOk, ACCOUNT_TYPE) { heard(isOk); };
}
// Does the same for the sign-in openers, whose answer carries two strings besides the yes or no;
// both are dropped.
auto ByName(const Heard& heard) {
  return [heard](bool isOk, const std::string&, const std::string&) { heard(isOk); };
}

// The entries come from a function, so the texts looked up in it, such as those of code 41, are
// read when it is called.
PopupGallery popups{[]() -> PopupGallery::Entries {
  using enum QuarvAccountAssist::STATE;
  // After the name and the opener come layout, title, list of messages, OK and, where there is
  // one, Cancel. A popup with several messages lists them in order, as "Link the account" does
  // with MessageOf(46) and 114004026. Leaving as a member carries one more word, "asks further",
  // after those texts.
  return {
      PageOfMaker(SELECT_LOGIN_TYPE, "the ways"),
      PageOfMaker(CONVERSION_QUARV_ACCOUNT, "an older one", 114004380),
      PageOfMaker(NOTICE, "a notice"),
      PageOfMaker(EMAIL_RECEIVED_CHECK, "agreements"),
      PageOfMaker(CREATE_ID_PW, "id and password"),
      PageOfMaker(INPUT_EMAIL, "the address"),
      PageOfMaker(CERTIFICATE, "the code"),
      {"Sign in with the maker's account",
                                 [](Heard heard) { LoginAssist::OpenQuarvAccountLogin(ByName(heard)); },
                                 {"Custom/Popup_Login", 110102001, {}, 110104001}},
      {"Sign in by e-mail",
                                 [](Heard heard) { LoginAssist::OpenLogin(false, ByName(heard)); },
                                 {"Custom/Popup_Login", 110102001, {}, 110104001}},
      {"A purchase isn't settled",
                                 [](Heard heard) { LoginAssist::OpenIapRecoveryFaieldPopup(heard, true); },
                                 {ViewControl::Notice2, 123502001, {123503001}, 123504001, 123504002}},
      {"Find the account",
                                 AskWhatIsForgotten, {"Custom/Popup_FindQuarvAccountInfo", 114004345, {114004346}, ok, cancel}},
      {"Find the id", AskForAddress, {"Custom/Popup_Input_Email", 114004347, {114004352}, ok, cancel}},
      {"Manage the maker's account",
                                 [](Heard heard) { QuarvAccountInfoUpdateAssist::Open(heard); },
                                 {"Custom/Popup_QuarvAccountInfoUpdate", 114004366, {114004367}, ok, cancel}},
      {"Invitation to the maker's account", ShowEvent, {"Custom/Popup_QuarvAccountEvent", 114004362, {}, 114004374}},
      {"The maker's account is made", ShowJoinComplete, {"Custom/Popup_QuarvAccountJoinComplete", 114004306, {}, ok}},
      {"Become a member", [](Heard heard) { SignUpAssist::Open(heard); }, {"Custom/Popup_Sign_Up", 110402001, {}, ""}},
      {"Change e-mail",
                                 [](Heard heard) { ChangeEmailAssist::Open(heard); },
                                 {"Custom/Popup_Info_ChangeEmail", 111002001, {}, 111004001}},
      {"Change password",
                                 [](Heard heard) { ChangePasswordAssist::Open(heard); },
                                 {"Custom/Popup_Info_ChangePassword", 111302001, {}, 111304001}},
      {"Leave as a member",
                                 [](Heard heard) { LeaveAssist::Open(true, heard); },
                                 {"Custom/Popup_Leave_Regular", 111902001, {}, 111904001, 111904002},
                                 "asks further"},
      {"Leave as a guest",
                                 [](Heard heard) { LeaveAssist::Open(false, heard); },
                                 {"Custom/Popup_Leave_Guest", 112202001, {112203001}, 112204001, 112204002}},
      {"Link the account",
                                 [](Heard heard) { InfoLoginAssist::Open(ByType(heard), false); },
                                 {"Custom/Popup_SelectAccount", TitleOf(46), {MessageOf(46), 114004026}, ButtonOf(46, 1), ButtonOf(46, 0)}},
      SignOut(ACCOUNT_TYPE::RegularQuarvAccount, "the maker's account"),
      SignOut(ACCOUNT_TYPE::RegularGoogle, "Google"),
      SignOut(ACCOUNT_TYPE::RegularFacebook, "Facebook"),
      {"Free some room",
                                 [](Heard heard) { ClearDataAssist::Open(heard); },
                                 {"Custom/Popup_Clear_Data", 21700025, {21700026}, 21700027}},
      {"Date of birth",
                                 [](Heard heard) { DateOfBirthAssist::Open(heard); },
                                 {"Custom/Popup_Input_Bday", 123302001, {21700224}, 123304001, 41304002}},
  };
}};

}  // namespace
