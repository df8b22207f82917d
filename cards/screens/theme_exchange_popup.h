#pragma once
#include "app/popups/popup.h"
#include "carddata/widgets/card_view.h"

// "Custom/Popup_Theme_Exchange": the card that is given away, and then the new one, which turns until its face is seen.
// OK can be pressed from then on.
class ThemeExchangePopup : public Popup {
 public:
  enum class EVENT : int32_t { Exchange };  // the player wants it

  struct Params : PopupParams {
    CardLargeViewParams cardParam;
    std::string btnExchangeText;
  };

  // `shown`: once, when the card's face is seen, or the popup has been closed before.
  void RefreshCard(const CardLargeViewParams&, Action shown);
  void OnExhange() { DoEvent(EVENT::Exchange); }
  void OnBuild() override;

  Ref<Object> ready, result;  // before the exchange, and after it
  Ref<CardLargeView> card, beforeCard, afterCard;
  ButtonCache btnExchange;
  Ref<Animation> resultAnim;                                    // turns the card
  Ref<Object> resultCardBase, resultCardRear, resultCardFront;  // that card, its back and its face
  FIELDS(ThemeExchangePopup, Popup, ready, result, card, beforeCard, afterCard, btnExchange, resultAnim, resultCardBase,
         resultCardRear, resultCardFront, OnExhange)

 private:
  void ShowSide(bool isFront);
  static Task Reveal(Ref<ThemeExchangePopup>, Action shown);
};

// Lets the sparks around the new card sway from side to side as they rise. A clip sets it off.
class ThemeParticleVelocity : public ManagedComponent {
 public:
  void VelocitySetting();

  Ref<ParticleSystem> particleSystem;
  bool isReverse = true;  // to the left first
  int32_t frequency = 1;  // how often, in their life
  float resolution = 20;  // points of the curve
  float amplitude = 1;
  float posY = 0;  // they rise with speeds from 10 to this
  FIELDS(ThemeParticleVelocity, ManagedComponent, particleSystem, isReverse, frequency, resolution, amplitude, posY,
         VelocitySetting)
};
