#pragma once
#include "app/popups/popup.h"
#include "carddata/widgets/card_stat_view.h"
#include "carddata/widgets/card_view.h"

// "Custom/Popup_Card_Intensify", and "…_R" for R cards: the player sees a card beside its first material, tries, and is
// then shown what came of each material, one after the other. Its opener asks the server, and fills in each step.
class CardIntensifyPopup : public Popup {
 public:
  enum class STATE : int32_t { Arrow, Starting, Result };  // before the try; until its answer; step by step

  struct Params : PopupParams {
    std::string ratingupText, upgradeText, powerupText, nextText;
    std::string soundSucceed, soundFailed;
    bool isRCard = false, isMaxLevel = false;
    CardLargeViewParams selectedCardParams;
    std::optional<CardStatInfoViewParams> selectedStatParams;
    std::function<CardLargeViewParams(size_t index)> materialCardParams;
    std::function<void(Ref<CardIntensifyPopup>, bool isRCard)> onResultSucceed;
    std::function<void(Ref<CardIntensifyPopup>)> onResultFailed;
    std::function<void(Ref<CardIntensifyPopup>)> onEventTry;  // ends in one of the three answers below
  };
  struct Result : PopupResult {
    bool isMaxLevel = false, isMissMatchPrice = false;
    void Clear() override {
      PopupResult::Clear();
      isMaxLevel = isMissMatchPrice = false;
    }
  };

  // --- Answers to a try.
  void IntensifyResult(bool isMaxLevel, std::vector<bool> contextList);  // a step each, true: it succeeded
  void MissMatchPrice();                                                 // closes it
  void TakeBack();                                                       // nothing was tried: the player may go on

  void OnTry();
  Ref<CardLargeView> NewCard() const { return newCard; }
  Ref<CardStatInfoView> Stat() const { return stat; }
  Ref<CardStatInfoView> FormerStat() const { return formerStat; }  // seen until the step has ended well or badly

  void OnBack() override;
  void OnBuild() override;
  bool OnClickOverride(Ref<Object>) override;
  Shared<Popup::Result> AllocResultType() override { return std::make_shared<Result>(); }
  void eachFrame() override;

  STATE State{};
  enum { ANIM_ARROW, ANIM_STARTING, ANIM_SUCCEED, ANIM_FAILED };
  enum { SPRITE_SUCCEED, SPRITE_FAILED };
  Ref<AnimationClips> anim;
  Ref<Object> before, after;  // what is shown until the answer, and from then on
  Ref<CardLargeView> selectedCard, materialCard, newCard;
  Ref<SpritesComponent> headerSprites;
  Ref<Image> header;
  Ref<CardStatInfoView> stat, formerStat;
  ButtonCache btnTry;
  FIELDS(CardIntensifyPopup, Popup, anim, before, after, selectedCard, materialCard, newCard, headerSprites, header,
         stat, formerStat, btnTry, OnTry)

 private:
  std::optional<std::vector<bool>> contextList_;  // none: the answer isn't there yet
  size_t index_ = 0;                              // of the next step

  void Enter(STATE);
  void ShowPair();
  void ShowStep();
  void Play(int clip);
  bool IsPlaying() const { return anim && anim->animation && anim->animation->isPlaying(); }
};
