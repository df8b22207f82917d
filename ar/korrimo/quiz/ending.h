/*
 * Declares two components that divide the ending between them: one owns the pictures over the film
 * and their animations, the other owns the film, its timing and the way back to the game. The
 * player calls the effect through its reference, and the effect knows nothing of the player.
 * defaultSetting brings both to their hidden state and has to run before Begin.
 */
#pragma once
#include "ar/korrimo/quiz/cues.h"
#include "engine/engine.h"

// The film after the balance game, with hearts, words, and for the best result a signature.
namespace korrimo {

class quiz_VideoEffect : public Component {
 public:
  Ref<Image> img_Heart_seq, img_Heart_left, img_Heart_right, img_Heart_center;
  Ref<Object> videoBG, EndingDialogue;
  Ref<Image> img_Sign;
  std::vector<Ref<RawImage>> img_Endingdialogue;  // places for words

  void objectActive(bool isOn);
  void InitEndingDialogue();
  void PlayHeart(int32_t num);
  void ShowSign(int32_t num);
  void ShowEndingText(int32_t spritenum, int32_t imagenum, double DestroyDealyTime);
  FIELDS(quiz_VideoEffect, Component, img_Heart_seq, img_Heart_left, img_Heart_right, img_Heart_center, videoBG,
         EndingDialogue, img_Sign, img_Endingdialogue)

 private:
  // Kept so that a new pop can stop the one before.
  TaskHandle pop_;
  Task Pop();
  Task CenterHeart();
  Task EndingText(Ref<RawImage>, double DestroyDealyTime);
};

class quiz_VideoPlayer : public Component {
 public:
  Ref<RawImage> img_VideoCapture, film;
  Ref<Image> img_Black;
  Ref<VideoPlayer> Allvideoplayer;
  Ref<quiz_VideoEffect> effect;
  // Seconds between the end or failure of the film and the end of the game.
  double endDelayTime = 2;

  void Begin(int32_t membercode, int32_t correctAnswerCount);
  void defaultSetting();
  void fullImageActive(bool isOn);
  int32_t EndingNumber() const { return endingNumber_; }

  void whenCreated() override;
  void eachFrameLate() override;
  FIELDS(quiz_VideoPlayer, Component, img_VideoCapture, film, img_Black, Allvideoplayer, effect, endDelayTime)

 private:
  int32_t endingNumber_ = 0;
  // Set once the cues are started and a signature is shown; until then a finished film does not
  // end the game.
  bool isEndAwaited_ = false;
  Task CRT_Ending(int32_t membercode);
  Task EndingRoutine(int32_t membercode);
  Task FilmIsAt(double second);
  Task SoundPlay(SoundCue);
  Task TextShow(TextCue);
  Task QuitGame();
  void OnVideoEvent(Ref<VideoPlayer>, VideoPlayer::What);
};

}  // namespace korrimo
