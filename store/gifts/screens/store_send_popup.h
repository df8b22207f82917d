#pragma once
#include "app/players/profile.h"
#include "app/popups/input_popup.h"
#include "carddata/widgets/card_pack_view.h"
#include "store/gifts/store_send_assist.h"

// "Custom/Popup_Store_Send": the player writes to whom a present goes, looks at it once more, and reads that it was
// sent. StoreSendAssist leads from one to the next.
class StoreSendPopup : public InputPopup {
 public:
  using TYPE = StoreSendAssist::TYPE;
  enum class STATE : int32_t { Input, Confirm, Result };
  enum { Nickname, Message };  // its fields

  struct Params : InputPopup::Params {
    std::function<void(Ref<StoreSendPopup>)> onSendClicked;  // OK when he has looked at it; the popup stays open
    TYPE itemType{};
    std::string headerNickname, headerMessage, guide;
    Shared<DownloadPath> productPath, iconPath;
    int32_t price = 0, packIndex = 0;
    std::string btnOkTextInput, btnCancelTextInput, btnOkTextConfirm, btnCancelTextConfirm, btnOkTextResult;
  };

  void RefreshInput();
  void RefreshConfirm(const Shared<DownloadPath>& profile, const std::string& nickname, const std::string& message);
  void RefreshResult(const std::string& detailed, const std::string& message);

  void OnBuild() override;
  void OnBack() override;
  bool OnClickOverride(Ref<Object>) override;

  std::vector<Ref<Object>> parts;  // by STATE
  Ref<Label> headerNickname, headerMessage, guide;
  Ref<RawImage> productImage;
  Ref<CardPackView> cardPack;
  Ref<Label> price;
  Ref<Profile> profile;
  Ref<Label> receiver, confirmMessage, resultText, resultMessage;
  Ref<Object> confirmMessageBox, resultMessageBox;
  FIELDS(StoreSendPopup, InputPopup, parts, headerNickname, headerMessage, guide, productImage, cardPack, price,
         profile, receiver, confirmMessage, resultText, resultMessage, confirmMessageBox, resultMessageBox)

 private:
  STATE state_ = STATE::Input;
  void Enter(STATE, const std::string& ok, const std::string& cancel);
};
