#pragma once
#include "app/popups/popup_params.h"
#include "app/viewdata/params.h"

// "Custom/Popup_Card_Get": the player opens a pack and sees its cards, one after another.
struct CardGetPopup {
  enum class TYPE : int32_t { One, Normal, Premium, Prism, CardRefresh };

  struct Params : PopupParams {
    std::string btnEquipText, btnNextText, touchText;
    std::string openNormalSound, openPremiumSound, receiveWindSound, cardReceiveSound, equipSound;
    bool isMaterialCard = false;  // can't be equipped
    std::string cardKind;         // for the reports of events
    std::vector<CardLargeViewParams> itemParams;
    Shared<DownloadPath> iconPath;  // of the pack
    TYPE itemType{};
    bool preEquip = false;  // the cards are equipped already
  };

  struct Result : PopupResult {
    bool isEquip = false;  // the player wants them equipped
    void Clear() override {
      PopupResult::Clear();
      isEquip = false;
    }
  };
};
