/*
 * Runs the popup through three states: the pair of cards, the wait for an answer, and the results
 * one by one. OnTry starts the wait and calls the opener, which answers with IntensifyResult,
 * MissMatchPrice or TakeBack. Results are only stored at first; eachFrame shows them once the
 * starting clip has run out. `index_` counts the results already shown and so names the next
 * material.
 */
#include "cards/screens/card_intensify_popup.h"

#include "device/audio/voice_control.h"
#include "ui/ports.h"

COMPONENT(CardIntensifyPopup)
static const Layouts::For<CardIntensifyPopup> popup{"Prefabs/Popup/Custom/Popup_Card_Intensify"};
static const Layouts::For<CardIntensifyPopup> popupOfR{"Prefabs/Popup/Custom/Popup_Card_Intensify_R"};

namespace {

void ShowWithoutEffect(const Ref<CardLargeView>& view, const CardLargeViewParams& params) {
  view->Refresh(params);
  if (view->effect) view->effect->object()->setActive(false);
}

}  // namespace

void CardIntensifyPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  // A popup that is built again must not find the answer to an earlier try.
  contextList_.reset();
  index_ = 0;
  btnTry.SetText(params->isRCard      ? params->ratingupText
                 : params->isMaxLevel ? params->upgradeText
                                      : params->powerupText);
  formerStat->Refresh(params->selectedStatParams);
  Enter(STATE::Arrow);
  ShowPair();
}

// The buttons of each state: what was tried can't be left halfway.
void CardIntensifyPopup::Enter(STATE state) {
  State = state;
  bool isOpen = state == STATE::Arrow, isDone = state == STATE::Result;
  before->setActive(!isDone);
  after->setActive(isDone);
  btnTry.gameObject->setActive(isOpen);
  SetBtnCancelVisible(isOpen);
  SetBtnXVisible(isOpen && GetParam()->useBtnX);
  SetBtnOkVisible(isDone);
  // Only the wait locks the back button; in Result, OnBack gives it another meaning.
  GetParam()->backBtnLock = state == STATE::Starting;
}

void CardIntensifyPopup::ShowPair() {
  auto params = GetParam<Params>();
  ShowWithoutEffect(selectedCard, params->selectedCardParams);
  ShowWithoutEffect(materialCard, params->materialCardParams(index_));
  Play(ANIM_ARROW);
}

void CardIntensifyPopup::Play(int clip) {
  anim->SetSelectedIndex(clip);
  EngineExtension::ForcePlay(anim->animation, true);
}

// --- The try

void CardIntensifyPopup::OnTry() {
  if (!IsOpened() || State != STATE::Arrow) return;
  // Comes before the callback, which may answer at once: a TakeBack from there must not be
  // overwritten by Starting.
  Enter(STATE::Starting);
  Play(ANIM_STARTING);
  GetParam<Params>()->onEventTry(this);
}

void CardIntensifyPopup::IntensifyResult(bool isMaxLevel, std::vector<bool> contextList) {
  static_cast<Result&>(GetResult()).isMaxLevel = isMaxLevel;
  // Without steps there is nothing to show, so Result is skipped.
  if (contextList.empty()) return OnOk();
  contextList_ = std::move(contextList);
}

void CardIntensifyPopup::MissMatchPrice() {
  static_cast<Result&>(GetResult()).isMissMatchPrice = true;
  Close();
}

void CardIntensifyPopup::TakeBack() {
  Enter(STATE::Arrow);
  Play(ANIM_ARROW);
}

void CardIntensifyPopup::eachFrame() {
  if (!IsOpened() || State != STATE::Starting || IsPlaying()) return;
  if (!contextList_) return Play(ANIM_STARTING);  // until the answer is there
  Enter(STATE::Result);
  ShowStep();
}

// --- What came of it

void CardIntensifyPopup::ShowStep() {
  auto params = GetParam<Params>();
  // Moves the index past this step, so the button text below depends on whether another follows:
  // with two results, the first shows `nextText` and the second `btnOkText`.
  bool isSuccess = contextList_->at(index_++);
  if (isSuccess) {
    bool isMaxLevel = static_cast<Result&>(GetResult()).isMaxLevel;
    auto voice = isMaxLevel ? VoiceType::Card_Upgrade : VoiceType::Card_PowerUp;
    if (VoiceControl::IsVoiceUse(voice)) VoiceControl::PlayVoice(voice);
    params->onResultSucceed(this, params->isRCard);
  } else {
    params->onResultFailed(this);
  }
  UIPorts::PlaySound(isSuccess ? params->soundSucceed : params->soundFailed);
  header->sprite = headerSprites->GetSprite(isSuccess ? SPRITE_SUCCEED : SPRITE_FAILED);
  header->setNativeSize();
  btnOk.SetIsSweep(false);
  btnOk.SetText(index_ < contextList_->size() ? params->nextText : params->btnOkText);
  Play(isSuccess ? ANIM_SUCCEED : ANIM_FAILED);
}

bool CardIntensifyPopup::OnClickOverride(Ref<Object> clicked) {
  if (State == STATE::Arrow) return true;
  // Clicks during a clip are dropped, so a result can't be skipped before it has played.
  if (State == STATE::Starting || clicked != btnOk.gameObject || IsPlaying()) return false;
  if (index_ == contextList_->size()) return true;
  // Must come before ShowStep, which moves `index_` on to the material after this one.
  ShowWithoutEffect(materialCard, GetParam<Params>()->materialCardParams(index_));
  ShowStep();
  return false;
}

// In Result, back acts as the OK button, so it also leads through the remaining steps.
void CardIntensifyPopup::OnBack() {
  if (State == STATE::Result)
    OnClick(btnOk.gameObject);
  else
    Super::OnBack();
}
