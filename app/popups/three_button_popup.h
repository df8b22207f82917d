#pragma once
#include "app/popups/popup.h"

// A question with three answers, and perhaps a button that explains them: "Custom/Popup_1Text_3Btn".
class ThreeButtonConfirmPopup : public Popup {
 public:
  enum class ClickButtonType : int32_t { Left, Center, Right, Help };

  struct Params : PopupParams {  // the left button is Cancel, the right one OK
    std::string CenterButtonText;
    bool IsEnableCancelButton = true;
  };
  struct Result : PopupResult {
    ClickButtonType ClickedButtonType = ClickButtonType::Left;
    bool IsClickedLeftButton() const { return ClickedButtonType == ClickButtonType::Left; }
    bool IsClickedCenterButton() const { return ClickedButtonType == ClickButtonType::Center; }
    void Clear() override {
      PopupResult::Clear();
      ClickedButtonType = ClickButtonType::Left;
    }
  };

  std::function<void()> OnClickHelpCallback;  // until it closes; the help leaves it open

  void OnClickLeft() { Answer(ClickButtonType::Left, btnCancel); }
  void OnClickCenter() { Answer(ClickButtonType::Center, btnCenter); }
  void OnClickRight() { Answer(ClickButtonType::Right, btnOk); }
  void OnClickHelp();

  void OnBack() override;
  void OnBuild() override;
  void OnClose() override { OnClickHelpCallback = nullptr; }
  Shared<Popup::Result> AllocResultType() override { return std::make_shared<Result>(); }

  ButtonCache btnCenter;
  FIELDS(ThreeButtonConfirmPopup, Popup, btnCenter, OnClickLeft, OnClickCenter, OnClickRight, OnClickHelp)

 private:
  void SetClicked(ClickButtonType);
  void Answer(ClickButtonType, const ButtonCache&);
};
