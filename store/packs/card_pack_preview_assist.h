#pragma once
#include "app/popups/popup.h"

// Shows the cards that a pack may bring, before it is bought.
class CardPackPreviewAssist {
 public:
  // `parent` is hidden; whoever is called back shows it again. cardPackCode: of a CardPackYearControl::Data, 0: of
  // none. `description`: code of the text. isOk: the player wants the pack.
  static void Open(Ref<Popup> parent, int32_t cardPackCode, int32_t description, std::function<void(bool isOk)>);
};
