#pragma once
#include "app/popups/view_control.h"
#include "app/texts/locale.h"

// Popups that differ in their texts are rows, opened like functions:
//   ViewControl::OpenDiamondShortagePopup(done);
// Numbers are codes of texts; 0 is none.
namespace ViewControl {

inline constexpr const char* Notice1 = "System/Popup_Notice_1Btn";
inline constexpr const char* Notice2 = "System/Popup_Notice_2Btn";
inline constexpr const char* Exception1 = "System/Popup_Exception_1Btn";
inline constexpr const char* Exception2 = "System/Popup_Exception_2Btn";

struct Texts {
  int32_t icon = 0, title = 0, message = 0, ok = 0, cancel = 0;

  void Fill(PopupParams&) const;
  Shared<PopupParams> Params() const;
};

// Tells the player something.
struct Notice {
  Texts texts;
  const char* popup = Notice1;

  Ref<Popup> operator()(const Done& = {}) const;
};

// Shows the texts of a popup code: title, first message and the first button, and what `amend` makes of them. Without
// such texts the opener hears of it at once, as when a popup can't be loaded.
using Amend = std::function<void(PopupParams&, const LocalePopupControl::Data& texts)>;
Ref<Popup> OpenDescribed(int32_t code, const char* popup, Popup::OnResultCallback, const Amend& = {});

struct CodedNotice {
  int32_t code;
  bool hasIcon = true;

  Ref<Popup> operator()(Done = {}) const;
};

// The opener gets the result as it is, and goes on by it.
struct Question {
  Texts texts;
  const char* popup;
  bool endsLoading = false;  // takes the loading indicator away first

  Ref<Popup> operator()(Popup::OnResultCallback = {}) const;
};

// Something failed. Below the message stand the code and, when there is one, the comment.
struct Failure {
  Question question;
  bool darkens = false;  // what lies behind it

  Ref<Popup> operator()(int32_t code, Popup::OnResultCallback = {}, std::string_view comment = "") const;
  Ref<Popup> WithDetail(std::string detail, Popup::OnResultCallback) const;
};
// The same for an opener who only waits for its end.
struct FailureNotice {
  Texts texts;

  Ref<Popup> operator()(int32_t code, const Done& = {}, std::string_view comment = "") const;
};

}  // namespace ViewControl
