/*
 * Shows the questions and answers of the game, counts the ones the member likes and hands the
 * count to the ending. PlayBalanceGame loads the questions, Question fills in the texts, and
 * Answer locks the buttons, then asks the manager for the next question or starts the film. The
 * reaction comes a moment later from btnAnimation, so the count rises after the press and not with
 * it. Enabling the component resets the whole, the film player included.
 */
#include "ar/korrimo/quiz/quiz_ui_manager.h"

#include "ar/korrimo/quiz/quiz_manager.h"
#include "ar/korrimo/quiz/tweens.h"
#include "ar/korrimo/sound_manager.h"
#include "foundation/format.h"
#include "foundation/system.h"

namespace korrimo {

COMPONENT(QuizUIManager)

namespace {

void Play(const char* clip) { SoundManager::Instance()->PlaySound(clip, 1); }

Step Lifting(Ref<Object> object, double from, double to) {
  return [=](double part) {
    // Changes the height alone and stops touching an object that has gone.
    if (object) object->setAnchoredPosition({object->anchoredPosition().x, from + (to - from) * part});
  };
}

}  // namespace

void QuizUIManager::whenCreated() {
  Super::whenCreated();
  ARQuizControl::Load();
  // The resting height, read before any animation moves the button; each lift is measured from it.
  buttonHeight_ = btn_1->object()->anchoredPosition().y;
}

void QuizUIManager::whenEnabled() {
  Super::whenEnabled();
  defaultSetting();
}

void QuizUIManager::defaultSetting() {
  for (Ref<Object> hidden : {img_MalBalloon->object(), btn_1->object(), btn_2->object(), img_question->object(),
                             slider_Heart->object(), btn_Exit->object(), img_SelectAnim->object()})
    hidden->setActive(false);
  slider_Heart->most = float(maxQuestionCount);
  slider_Heart->set(0);
  text_Heartrate->text = "0%";
  btnSpriteReset();
  btnActive(false);
  QuestionCount = CorrectAnswerCount = 0;
  answerIsRight_ = false;
  // Together with the colours below, this undoes the fades of EndBalanceGame, or a second game
  // would start with these parts invisible.
  SetAlpha(heartFill, 1);
  for (Ref<Graphic> clear : {Ref<Graphic>(img_SelectAnim), Ref<Graphic>(text_Heartrate), Ref<Graphic>(heartBack)})
    SetAlpha(clear, 0);
  for (auto& text : {text_a1, text_a2}) text->color = {0, 0, 0, 1};
  player->defaultSetting();
}

void QuizUIManager::btnSpriteReset() {
  btn_1->object()->get<Image>()->sprite = an_1;
  btn_2->object()->get<Image>()->sprite = an_2;
}

// --- It begins

void QuizUIManager::PlayBalanceGame() {
  datas_ = ARQuizControl::GetARQuizData(main->returnMember() + 1);
  slider_Heart->object()->setActive(true);
  startTask(Move(delayTime, Ease::Linear, Fading(Ref<Graphic>(heartBack), 0, 1)));
  startTask(Move(delayTime, Ease::Linear, Fading(Ref<Graphic>(text_Heartrate), 0, 1)));

  for (auto& text : {text_a1, text_a2, text_q}) text->text.clear();
  img_question->object()->setActive(true);
  buttonrect->setActive(true);
  img_SelectAnim->object()->setActive(true);
  double half = delayTime / 2;
  for (Ref<Graphic> shown : {Ref<Graphic>(img_question), Ref<Graphic>(text_q)})
    startTask(Move(half, Ease::Linear, Fading(shown, 0, 1)));
  for (auto& button : {btn_1, btn_2}) {
    button->object()->setActive(true);
    button->setInteractable(false);  // until there is something to answer
    // The buttons come up from 600 below their place in half of delayTime.
    startTask(Move(half, Ease::Linear, Lifting(button->object(), buttonHeight_ - 600, buttonHeight_)));
    startTask(Move(half, Ease::Linear, Fading(Ref<Graphic>(button->object()->get<Image>()), 0, 1)));
  }
}

void QuizUIManager::Question(int32_t num) {
  btnSpriteReset();
  // A number outside the list keeps the earlier texts and the earlier right answer; only the
  // button pictures are reset.
  if (num < 0 || num >= std::ssize(datas_)) return;
  auto& question = datas_[size_t(num)];
  // An answer that is missing in the data shows as empty text.
  auto answer = [&](size_t i) { return i < question.AnswerContext.size() ? question.AnswerContext[i] : ""; };
  text_a1->text = answer(0);
  text_a2->text = answer(1);
  text_q->text = question.Context;
  // 2 names the second text; for other values the flag is false.
  answerIsRight_ = question.Answer == 2;
}

// Switching off works at once. Switching on takes a pulse of 0.1 + 0.12 = 0.22 s first, and a
// press counts only after it.
void QuizUIManager::btnActive(bool isOn) {
  for (auto& button : {btn_1, btn_2}) {
    if (!isOn) {
      button->setInteractable(false);
      continue;
    }
    // The button is a parameter and not a capture: parameters live on in the coroutine, while
    // captures would go with the temporary lambda at its first wait.
    startTask([](Ref<Button> pulsing) -> Task {
      co_await Move(0.1, Ease::Linear, Scaling(pulsing->object(), {1, 1}, {1.1, 1.1}));
      co_await Move(0.12, Ease::Linear, Scaling(pulsing->object(), {1.1, 1.1}, {1, 1}));
      pulsing->setInteractable(true);
    }(button));
  }
}

// --- An answer

void QuizUIManager::Answer(Ref<Button> button, bool isGood) {
  // Comes first, so that a second press cannot answer the same question twice.
  btnActive(false);
  Play("Bubble");
  // QuestionCount holds the answers before this one. With a maximum of 10 the tenth answer finds 9
  // here and starts the film.
  if (maxQuestionCount == QuestionCount + 1) {
    startTask(CRT_VideoStart());
  } else {
    main->NextQuiz(2, true);
    ++QuestionCount;
  }
  startTask(btnAnimation(button, isGood));
}

Task QuizUIManager::btnAnimation(Ref<Button> button, bool isGood) {
  auto pressed = button->object();
  img_SelectAnim->object()->setAnchoredPosition(pressed->anchoredPosition());
  startTask(Move(0.4, Ease::Linear, Scaling(img_SelectAnim->object(), {1, 1}, {1.3, 1.3})));
  startTask(Move(0.6, Ease::InExpo, Fading(Ref<Graphic>(img_SelectAnim), 1, 0)));
  co_await Move(btnTime, Ease::Linear, Lifting(pressed, buttonHeight_, buttonHeight_ + 25));
  // The member reacts when the button is at its highest, btnTime after the press.
  isGood ? goodChoice() : badChoice();
  pressed->get<Image>()->sprite = ap;
  co_await Move(btnTime, Ease::Linear, Lifting(pressed, buttonHeight_ + 25, buttonHeight_));
}

void QuizUIManager::goodChoice() {
  main->SelectMember()->SetMotion(quiz_Member::Good);
  main->SelectMember()->SetPosition(1);
  main->pp_Heart();
  ++CorrectAnswerCount;
  slider_Heart->set(float(CorrectAnswerCount));
  // Ten points for each liked answer, so 7 of them show "70%".
  text_Heartrate->text = Text::Format("{0}%", CorrectAnswerCount * 10);
  auto heart = slider_Heart->object();
  startTask([](Ref<Object> heart) -> Task {
    co_await Move(0.08, Ease::Linear, Rolling(heart, 0, 15));
    Play("Heart");
    co_await Move(0.15, Ease::Linear, Rolling(heart, 15, -15));
    co_await Move(0.1, Ease::Linear, Rolling(heart, -15, 0));
  }(heart));
  startTask(Move(0.12, Ease::Linear, Scaling(heart, {1, 1}, {1.2, 1.2})));
  // Delayed by the length of the growth, so the two do not scale the heart at the same time.
  startTask(Move(0.12, Ease::Linear, Scaling(heart, {1.2, 1.2}, {1, 1}), 0.12));
  ShowBalloon(true);
}

void QuizUIManager::badChoice() {
  main->SelectMember()->SetMotion(quiz_Member::Bad);
  main->SelectMember()->SetPosition(1);
  main->SelectMember()->tween_Sad();
  main->pp_Rain();
  ShowBalloon(false);
}

void QuizUIManager::ShowBalloon(bool isGood) {
  auto half = int32_t(sprite_Balloon.size() / 2);
  // The first half of the pictures is for good choices, the second for bad ones. With 8 pictures a
  // bad choice adds 4 to the number drawn.
  img_MalBalloon->sprite = sprite_Balloon[size_t(SystemExtension::RandomRange(0, half) + (isGood ? 0 : half))];
  img_MalBalloon->object()->setActive(true);
  startTask([](Ref<Graphic> balloon, bool isGood) -> Task {
    co_await Move(0.35, Ease::Linear, Fading(balloon, 0, 1));
    if (!isGood) Play("Rain");
    // With both fades the balloon is there for 0.35 + 1.15 + 0.35 = 1.85 s.
    co_await seconds(1.15);
    co_await Move(0.35, Ease::Linear, Fading(balloon, 1, 0));
  }(Ref<Graphic>(img_MalBalloon), isGood));
}

// --- It ends

Task QuizUIManager::CRT_VideoStart() {
  // Also gives btnAnimation time to count the last answer before the score is read; btnTime has to
  // stay below these 2 s.
  co_await seconds(2);
  // Its fades take 1 s, the same time that the player waits before it turns the screen black.
  EndBalanceGame();
  player->Begin(main->returnMember(), CorrectAnswerCount);
}

void QuizUIManager::EndBalanceGame() {
  for (Ref<Graphic> leaving :
       {Ref<Graphic>(heartBack), Ref<Graphic>(heartFill), Ref<Graphic>(text_Heartrate), Ref<Graphic>(img_question),
        Ref<Graphic>(text_q), Ref<Graphic>(text_a1), Ref<Graphic>(text_a2), Ref<Graphic>(btn_1->object()->get<Image>()),
        Ref<Graphic>(btn_2->object()->get<Image>())})
    startTask(Move(1, Ease::Linear, Fading(leaving, 1, 0)));
  startTask([](std::array<Ref<Object>, 4> hidden) -> Task {
    // As long as the fades above; hiding the objects earlier would cut them off.
    co_await seconds(1);
    for (auto& object : hidden) object->setActive(false);
  }({slider_Heart->object(), img_question->object(), img_MalBalloon->object(), buttonrect}));
}

// Leaving early takes the same way out as the end of the film.
void QuizUIManager::btnFunc_Exit() { main->GameEnd(); }

}  // namespace korrimo
