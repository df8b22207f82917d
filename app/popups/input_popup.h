#pragma once
#include "app/popups/popup.h"

class InputPopup;

struct InputPopupParams : PopupParams {
  struct DefaultInput {
    int32_t characterLimit = 0;  // UTF-16 units; 0: none
    std::string text{};
    std::optional<std::string> placeHolder{};  // none: that of the layout
  };
  using TextCallback = std::function<void(Ref<InputPopup>, const std::string& text)>;

  bool isAutoDisableIfEmpty = false;  // OK can't be pressed while a field is empty
  std::string verify;                 // a line below the fields

  // For each field, by its number; there may be fewer.
  std::vector<DefaultInput> defaultInputValues;
  std::vector<TextCallback> updateCallback;   // at every change
  std::vector<TextCallback> endEditCallback;  // when the player leaves the field

  std::function<bool(Ref<InputPopup>)> tryConfirmCallback;  // asked at OK; false keeps the popup open
};

// Asks for texts. The opener reads them in its result callback; after that the fields are emptied.
class InputPopup : public Popup {
 public:
  using Params = InputPopupParams;
  using DefaultInput = InputPopupParams::DefaultInput;

  // --- The fields. An unknown number is no field, or an empty text.
  int InputCount() const { return int(input.size()); }
  Ref<InputField> Input() const { return GetInputField(0); }
  Ref<InputField> GetInputField(int index) const;
  std::string InputString() const { return GetInputString(0); }
  void SetInputString(const std::string& text) { SetInputString(0, text); }
  std::string GetInputString(int index) const;
  void SetInputString(int index, const std::string&);
  void ClearInputFields();  // out of sight

  // --- The line below them, which is there when it has a text.
  Ref<Label> Verify() const { return verify; }
  std::string VerifyString() const;
  void SetVerifyString(const std::string&);
  bool VerifyVisible() const;
  void SetVerifyVisible(bool);

  virtual void OnCheckEmpty(const std::string&);  // after a change: may OK be pressed?

  void OnBuild() override;
  void OnClose() override;
  bool OnClickOverride(Ref<Object>) override;

  Ref<Object> inputBase, verifyBase;
  std::vector<Ref<InputField>> input;
  Ref<Label> verify;
  FIELDS(InputPopup, Popup, inputBase, verifyBase, input, verify)

 private:
  using TextListener = Delegate<void(const std::string&)>;
  struct Listening {
    Ref<InputField> field;
    Event<const std::string&> InputField::* event;
    TextListener listener;
  };
  std::vector<Listening> listening_;

  void Listen(Ref<InputField>, Event<const std::string&> InputField::*, TextListener);
  void Listen(const std::vector<Params::TextCallback>&, Event<const std::string&> InputField::*);
  void ListenNoMore();
};
