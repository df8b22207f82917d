#include "app/popups/popup.h"
#include "app/texts/locale.h"

// Some openers have nothing to say. Then it shows texts of its own, whose codes its layout holds.
class NoticePopup : public Popup {
 public:
  int32_t ownTitle = 0, ownMessage = 0, ownOk = 0;

  void OnBuild() override {
    Super::OnBuild();
    auto& p = *GetParam();
    bool isEmpty = p.title.empty() && p.message.empty() && p.messageList.empty() && p.btnOkText.empty() &&
                   !p.btnOkIsImage && !p.imageTexture;
    if (!isEmpty) return;
    SetTitleString(LocaleControl::GetString(ownTitle));
    SetMessageString(LocaleControl::GetString(ownMessage));
    SetMessageVisible(true);
    SetBtnOkString(LocaleControl::GetString(ownOk));
  }
  FIELDS(NoticePopup, Popup, ownTitle, ownMessage, ownOk)
};
COMPONENT(NoticePopup)
