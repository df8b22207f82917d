#pragma once
#include "app/popups/popup.h"
#include "content/types.h"
#include "foundation/types.h"

// "Custom/Popup_Collect_Event": the player's tickets, and two boxes.
class CollectEventPopup : public Popup {
 public:
  enum class BUTTON : int32_t {
    General,
    Free,
    Tickets,
    Diamonds
  };  // ways to open a box; all but the first a premium one
  struct Look {
    std::string ticketText, openText1, openText2, normalText, premiumText;
    std::string remainedText;  // with a place for the time until the premium box is free; empty: it is now, or
    std::string doneText;      // not again today
    DateTime nextTime = DateNone;
    Shared<DownloadPath> iconPath, bgPath;
    int32_t totalTicket = 0, normalTicket = 0, premiumTicket = 0, premiumDiamond = 0;
  };
  struct Params : PopupParams {
    std::function<Look()> look;
    DateTime endTime = DateNone;  // then it closes
    std::function<void(Ref<CollectEventPopup>, BUTTON)> onOpen;
    std::function<void(Ref<CollectEventPopup>, int32_t box)> onInfo;  // 0: general, 1: premium
    std::function<void(Ref<CollectEventPopup>)> onNewDay;
  };

  void RefreshLook();

  void OnBuild() override;
  void eachFrame() override;
  void OnOpen(Ref<Object> button);
  void OnInfo(int32_t box);

  Ref<Label> ticketText, totalCount, normalBoxText, premiumBoxText, remainedText, doneText;
  Ref<RawImage> bgIcon, ownedIcon;
  std::vector<Ref<RawImage>> ticketIcons;  // of prices
  Ref<Object> remainTime, doneObject;
  std::vector<ButtonCache> openButtons;  // by BUTTON
  FIELDS(CollectEventPopup, Popup, ticketText, totalCount, normalBoxText, premiumBoxText, remainedText, doneText,
         bgIcon, ownedIcon, ticketIcons, remainTime, doneObject, openButtons, OnOpen, OnInfo)

 private:
  Look look_;
  DateTime lastTime_ = DateNone;
  int64_t shownSecond_ = -1;
  void UpdateRemainingTime(DateTime now);
};
