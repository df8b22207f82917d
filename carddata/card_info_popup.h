#pragma once
#include "app/popups/view_control.h"
#include "carddata/master/card_control.h"
#include "carddata/widgets/card_view.h"

// "Custom/Popup_Card_Info": a card in its full size, and who is on it. A tap on the card leads on to its photo, its
// video or its space.
class CardInfoPopup : public Popup {
 public:
  enum class EVENT : int32_t { ClickCard };  // without an argument

  struct Params : PopupParams {
    CardLargeViewParams cardLargeParam;
    std::string artistHeader, artist, birthdayHeader, birthday, debutDayHeader, debutDay, debutWorkHeader, debutWork;
    bool videoOn = false, card3DOn = false;  // it has these
  };
  // With all texts. Null: nothing is known of a card.
  static Shared<Params> NewParams(const Shared<CardControl::Data>&, CardLargeViewParams);

  // `clicked`: the card, as long as the popup is open.
  static Ref<Popup> Open(Shared<Params>, std::function<void(Ref<Popup>)> clicked, ViewControl::Done closed);

  void OnClickCard() { DoEvent(EVENT::ClickCard); }
  void OnBuild() override;

  Ref<CardLargeView> card;
  Ref<Label> artistHeader, artist, birthdayHeader, birthday, debutDayHeader, debutDay, debutWorkHeader, debutWork;
  Ref<Object> videoIcon, card3DIcon;
  FIELDS(CardInfoPopup, Popup, card, artistHeader, artist, birthdayHeader, birthday, debutDayHeader, debutDay,
         debutWorkHeader, debutWork, videoIcon, card3DIcon, OnClickCard)
};
