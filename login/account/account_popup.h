#pragma once
#include "app/popups/input_popup.h"
#include "app/popups/notices/notice.h"
#include "login/account/rules/typed_texts.h"

// A popup in which the player types for an account: it says what is wrong, and sends nothing until all is well. While a
// request runs it stays open, out of sight; a refusal brings it back.
class AccountPopup : public InputPopup {
 public:
  struct Params : InputPopup::Params {  // `verify` is shown while there is nothing to say
    std::string email;                  // of the account as it is, where the popup shows it
    std::function<Verdict(const AccountPopup&)> judge;
    std::function<void(Ref<AccountPopup>)> send;  // at OK, out of sight; none: the popup closes

    Params() { isAutoDisableIfEmpty = true; }
  };

  void Return(const std::vector<int>& emptied);  // after a refusal, without what was typed into these fields
  virtual void SetSendable(bool isValid) { btnOk.SetInteractable(isValid); }

  void OnCheckEmpty(const std::string&) override;  // after every change
  void OnBuild() override;
  bool OnClickOverride(Ref<Object>) override;

  std::vector<Ref<Label>> header;  // of each field
  Ref<Label> email;
  FIELDS(AccountPopup, InputPopup, header, email)

 protected:
  bool Send();  // false: it has nothing to send to

 private:
  void Blame(const std::vector<int>& fields);
};

// One request with what was typed. The player is told how it ended; then the popup closes as OK, or comes back.
struct AccountRequest {
  struct Refusal {
    int32_t result;
    ViewControl::Texts texts;
    bool namesAddress = false;  // before the message
  };

  std::function<void(std::function<void(int32_t result)>)> ask;
  ViewControl::Notice success;
  std::span<const Refusal> refusals;  // other codes get the notice of a server error
  std::vector<int> emptied{};         // the fields that are typed anew after a refusal
  std::string address{};

  void TellRefusal(int32_t result, std::function<void()> closed) const;
  static Task Run(AccountRequest, Ref<AccountPopup>);
};
