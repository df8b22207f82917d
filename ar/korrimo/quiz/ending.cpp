/*
 * Runs the film that ends the game and lays hearts, words and a signature over it.
 * quiz_VideoPlayer picks an ending from the score, fades to black, shows a still while the film
 * opens and then starts one task for each cue. Those tasks wait on the film's own clock and call
 * quiz_VideoEffect, which animates the pictures. The way out is QuitGame, reached when the film
 * finishes, fails or is not there, and it hands control to QuizManager::GameEnd.
 */
#include "ar/korrimo/quiz/ending.h"

#include "ar/film_surface.h"
#include "ar/korrimo/quiz/quiz_manager.h"
#include "ar/korrimo/quiz/rules.h"
#include "ar/korrimo/quiz/tweens.h"
#include "ar/korrimo/sound_manager.h"
#include "content/bundles.h"
#include "content/extra_resources.h"
#include "foundation/format.h"
#include "foundation/log.h"

namespace korrimo {

COMPONENT(quiz_VideoEffect)
COMPONENT(quiz_VideoPlayer)

namespace {

Shared<Texture> Picture(std::string_view pattern, int32_t member, int32_t number = 0) {
  return AssetLoader::LoadTexture("KORRIMO/" + Text::Format(pattern, member, number));
}

}  // namespace

// --- Hearts, words and the signature

void quiz_VideoEffect::objectActive(bool isOn) {
  for (auto& heart : {img_Heart_seq, img_Heart_left, img_Heart_right, img_Heart_center, img_Sign})
    heart->object()->setActive(isOn);
  videoBG->setActive(isOn);
  EndingDialogue->setActive(isOn);
}

// Clears the words by alpha alone; EndingText fades a slot in again when its cue comes.
void quiz_VideoEffect::InitEndingDialogue() {
  for (auto& slot : img_Endingdialogue) slot->color = {1, 1, 1, 0};
}

// 0 is the popping heart, 1 the left, 2 the right and 3 the centre. The last branch binds the
// right heart for whatever is not 1, and its condition then turns away unknown numbers, which do
// nothing.
void quiz_VideoEffect::PlayHeart(int32_t num) {
  if (num == 0) {
    // A pop lasts 0.85 s, so a cue that comes sooner would leave two of them scaling the same
    // heart.
    stop(pop_);
    pop_ = startTask(Pop());
  } else if (num == 3) {
    startTask(CenterHeart());
  } else if (auto& heart = num == 1 ? img_Heart_left : img_Heart_right; num == 1 || num == 2) {
    heart->object()->setActive(true);
    startTask(Move(0.3, Ease::Linear, Fading(Ref<Graphic>(heart), 1, 0)));
    startTask(Move(0.4, Ease::Linear, Scaling(heart->object(), {1, 1}, {5, 5})));
  }
}

// The awaited moves set the pace, and the started ones run beside them. The heart pops up, is
// squashed, stretched and set straight, then bursts: 0.1 + 0.1 + 0.05 + 0.1 + 0.5 = 0.85 s.
Task quiz_VideoEffect::Pop() {
  auto heart = img_Heart_seq->object();
  heart->setActive(true);
  SetAlpha(img_Heart_seq, 0);
  heart->setLocalScale({0, 0, 1});
  startTask(Move(0.1, Ease::OutQuad, Fading(Ref<Graphic>(img_Heart_seq), 0, 1)));
  startTask(Move(0.1, Ease::OutQuad, Rolling(heart, 0, -10)));
  co_await Move(0.1, Ease::OutQuad, Scaling(heart, {0, 0}, {1, 1}));
  startTask(Move(0.1, Ease::OutQuad, Rolling(heart, -10, -20)));
  co_await Move(0.1, Ease::OutQuad, Scaling(heart, {1, 1}, {1.2, 0.8}));
  co_await Move(0.05, Ease::Linear, Scaling(heart, {1.2, 0.8}, {0.8, 1.2}));
  startTask(Move(0.1, Ease::Linear, Rolling(heart, -20, 0)));
  co_await Move(0.1, Ease::Linear, Scaling(heart, {0.8, 1.2}, {1, 1}));
  // The fade is over after 0.3 s, so the last 0.2 s of the growth are not seen.
  startTask(Move(0.3, Ease::OutQuad, Fading(Ref<Graphic>(img_Heart_seq), 1, 0)));
  co_await Move(0.5, Ease::OutQuad, Scaling(heart, {1, 1}, {7, 7}));
}

Task quiz_VideoEffect::CenterHeart() {
  auto heart = img_Heart_center->object();
  heart->setActive(true);
  startTask(Move(0.3, Ease::Linear, Fading(Ref<Graphic>(img_Heart_center), 0, 0.8)));
  co_await Move(0.3, Ease::OutQuad, Scaling(heart, {1, 1}, {0.8, 0.8}));
  startTask(Move(0.3, Ease::Linear, Fading(Ref<Graphic>(img_Heart_center), 0.8, 0)));
  co_await Move(0.3, Ease::Linear, Scaling(heart, {0.8, 0.8}, {5, 5}));
}

void quiz_VideoEffect::ShowSign(int32_t num) {
  img_Sign->object()->setActive(true);
  img_Sign->sprite = SpriteOf(Picture("Signs/{0}", num + 1), 1);
  startTask(Move(1, Ease::OutQuad, [sign = img_Sign](double part) { sign->fillAmount = float(part); }));
}

void quiz_VideoEffect::ShowEndingText(int32_t spritenum, int32_t imagenum, double DestroyDealyTime) {
  EndingDialogue->setActive(true);
  // at() throws for a place outside the list; a negative number turns into a huge index and throws
  // too.
  auto& slot = img_Endingdialogue.at(size_t(imagenum));
  slot->texture = Picture("Words/{0}", spritenum + 1);
  startTask(EndingText(slot, DestroyDealyTime));
}

// The last argument of Move is a delay, so with a DestroyDealyTime of 2 the words are gone after
// 0.5 + 2 + 0.5 = 3 s.
Task quiz_VideoEffect::EndingText(Ref<RawImage> slot, double DestroyDealyTime) {
  startTask(Move(0.5, Ease::OutQuad, Fading(Ref<Graphic>(slot), 0, 1)));
  co_await Move(0.5, Ease::OutBack, Scaling(slot->object(), {0, 0}, {1, 1}));
  co_await Move(0.5, Ease::OutQuad, Fading(Ref<Graphic>(slot), 1, 0), DestroyDealyTime);
}

// --- The film

void quiz_VideoPlayer::whenCreated() {
  Super::whenCreated();
  Allvideoplayer->told.add({this, &quiz_VideoPlayer::OnVideoEvent});
}

void quiz_VideoPlayer::fullImageActive(bool isOn) {
  img_VideoCapture->object()->setActive(isOn);
  img_Black->object()->setActive(isOn);
}

void quiz_VideoPlayer::defaultSetting() {
  fullImageActive(false);
  effect->objectActive(false);
  effect->InitEndingDialogue();
  Allvideoplayer->close();
  Allvideoplayer->object()->setActive(false);
  isEndAwaited_ = false;
}

// Takes the texture over in each frame, as the player has one only once a film is open. Without it
// the image is disabled.
void quiz_VideoPlayer::eachFrameLate() {
  Super::eachFrameLate();
  film->texture = Allvideoplayer->texture;
  film->setEnabled(film->texture != nullptr);
}

void quiz_VideoPlayer::Begin(int32_t membercode, int32_t correctAnswerCount) {
  // A count for which EndingOf has no ending keeps the number from before, at first 0.
  endingNumber_ = EndingOf(correctAnswerCount).value_or(endingNumber_);
  startTask(CRT_Ending(membercode));
}

Task quiz_VideoPlayer::CRT_Ending(int32_t membercode) {
  co_await seconds(1);
  img_Black->object()->setActive(true);
  co_await Move(1, Ease::Linear, Fading(Ref<Graphic>(img_Black), 0, 1));
  // The classroom goes only when the black is opaque, so nobody sees it vanish.
  QuizManager::instance()->VideoStart();
  auto path = ExtraResourceControl::FindPath(int16_t(FilmOf(membercode, endingNumber_)));
  if (!path || !std::filesystem::exists(path->FilePath())) {
    DebugX::LogWarning("the film {0} of the balance game is missing", FilmOf(membercode, endingNumber_));
    startTask(QuitGame());
    co_return;
  }
  co_await EndingRoutine(membercode);
  Allvideoplayer->object()->setActive(true);
  Allvideoplayer->open(path->FilePath(), false);
  // The still stays in front until the film has a texture to show.
  co_await until([this] { return Allvideoplayer->texture != nullptr; });
  Allvideoplayer->play();
  // Gives eachFrameLate the chance to hand the texture to the film image before the still is taken
  // away.
  co_await endOfFrame();
  img_VideoCapture->object()->setActive(false);
  auto& cues = CuesOf(membercode, endingNumber_);
  // Each cue gets a task of its own, so the lists need no order and cues may overlap.
  for (auto& cue : cues.sounds) startTask(SoundPlay(cue));
  for (auto& cue : cues.texts) startTask(TextShow(cue));
  if (endingNumber_ == 4) {
    co_await FilmIsAt(SignatureDelay(membercode));
    effect->ShowSign(membercode);
  }
  isEndAwaited_ = true;
}

// The film stands still while the game is away, and its cues with it.
Task quiz_VideoPlayer::FilmIsAt(double second) {
  // A frame may jump past the second, so the test is >= and not equality.
  co_await until([=, this] { return Allvideoplayer->time() >= second; });
}

Task quiz_VideoPlayer::EndingRoutine(int32_t membercode) {
  // Ending 4 shares the still of ending 3: for member 0 both load "Stills/1_3".
  img_VideoCapture->texture = Picture("Stills/{0}_{1}", membercode + 1, std::min(endingNumber_, 3));
  effect->EndingDialogue->setActive(true);
  co_await seconds(0.5);
  img_VideoCapture->object()->setActive(true);
  // Runs from 0.5 s to 1.3 s, within the 1.5 s of this routine, so the still is opaque before the
  // film is opened.
  startTask(Move(0.8, Ease::Linear, Fading(Ref<Graphic>(img_VideoCapture), 0, 1)));
  co_await seconds(0.5);
  effect->videoBG->setActive(true);
  co_await seconds(0.5);
}

Task quiz_VideoPlayer::SoundPlay(SoundCue cue) {
  co_await FilmIsAt(cue.at);
  SoundManager::Instance()->PlaySound(cue.clip == SoundCue::Bubble ? "Bubble" : "VideoHeart", 1);
  effect->PlayHeart(cue.heart);
}

Task quiz_VideoPlayer::TextShow(TextCue cue) {
  co_await FilmIsAt(cue.at);
  effect->ShowEndingText(cue.picture, cue.slot, cue.shown);
}

void quiz_VideoPlayer::OnVideoEvent(Ref<VideoPlayer>, VideoPlayer::What what) {
  // A finish counts only after CRT_Ending has run through. An error counts at any time, since a
  // film that failed would not finish.
  bool isOver = what == VideoPlayer::FinishedPlaying && isEndAwaited_;
  if (isOver || what == VideoPlayer::Error) startTask(QuitGame());
}

Task quiz_VideoPlayer::QuitGame() {
  co_await seconds(endDelayTime);
  // Looked up after the wait, because the game may have been left meanwhile and the instance is
  // then null.
  if (auto quiz = QuizManager::instance()) quiz->GameEnd();
}

}  // namespace korrimo
