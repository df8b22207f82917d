#pragma once
#include "ar/korrimo/ar_quiz_control.h"
#include "ar/korrimo/quiz/ending.h"

// What lies over the classroom while the balance game runs: question, answers, and a heart that the good ones fill.
namespace korrimo {

class QuizManager;

class QuizUIManager : public Component {
 public:
  Ref<Button> btn_Exit, btn_1, btn_2;
  Ref<Object> buttonrect;
  Ref<Image> img_SelectAnim, img_question, img_MalBalloon, heartBack, heartFill;
  Ref<Slider> slider_Heart;
  Ref<Label> text_a1, text_a2, text_q, text_Heartrate;
  std::vector<Shared<Sprite>> sprite_Balloon;  // the first half after a good choice, the others after a bad one
  Shared<Sprite> ap, an_1, an_2;               // of a pressed button, and of both as usual
  Ref<quiz_VideoPlayer> player;
  double delayTime = 1.2, btnTime = 0.1;
  int32_t maxQuestionCount = 10;

  Ref<QuizManager> main;
  int32_t CorrectAnswerCount = 0;
  int32_t QuestionCount = 0;  // answered ones that another followed

  void PlayBalanceGame();
  void Question(int32_t num);
  void btnActive(bool isOn);
  void ShowExitButton() { btn_Exit->object()->setActive(true); }

  void btnFunc1() { Answer(btn_1, !answerIsRight_); }
  void btnFunc2() { Answer(btn_2, answerIsRight_); }
  void btnFunc_Exit();

  void whenCreated() override;
  void whenEnabled() override;
  FIELDS(QuizUIManager, Component, btn_Exit, btn_1, btn_2, buttonrect, img_SelectAnim, img_question, img_MalBalloon,
         heartBack, heartFill, slider_Heart, text_a1, text_a2, text_q, text_Heartrate, sprite_Balloon, ap, an_1, an_2,
         player, delayTime, btnTime, maxQuestionCount, btnFunc1, btnFunc2, btnFunc_Exit)

 private:
  std::vector<ARQuizControl::Data> datas_;  // of the member who asks
  bool answerIsRight_ = false;              // the member prefers the second answer
  double buttonHeight_ = 0;                 // where both stand

  void defaultSetting();
  void btnSpriteReset();
  void Answer(Ref<Button>, bool isGood);
  void goodChoice(), badChoice();
  void ShowBalloon(bool isGood);
  Task btnAnimation(Ref<Button>, bool isGood);
  Task CRT_VideoStart();
  void EndBalanceGame();
};

}  // namespace korrimo
