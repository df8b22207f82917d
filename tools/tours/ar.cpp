// The AR stage as a player sees it: from the lobby's button through both downloads to the pictures that come alive.
// Pictures are held into the camera by the keys.
#include "ar/korrimo/quiz/quiz_manager.h"
#include "ar/korrimo/video_call_controller.h"
#include "ar/korrimo/video_play_controller.h"
#include "ar/screens/ar_scene.h"
#include "device/kits/stand_ins.h"
#include "tools/tours/signed_in_walk.h"
#include "wallet/user_wallet.h"

namespace {

struct ARWalk : SignedInWalk {
  using SignedInWalk::SignedInWalk;

  void press(Key key) {
    for (bool isDown : {true, false}) game.press(key, isDown), game.step();
  }
  void hold(char picture) { press(Key(picture)); }  // 0 takes it away
  void stopOnAllScreens(const std::string& name) {
    onAllScreens([&](auto& width) { game.stop(name + " " + width); });
  }

  void agreeTo(const std::string& download) {
    awaitObject("Popup_Notice_2Btn");
    game.stop(download + ", asked");
    tap("Popup_Notice_2Btn/btnOk");
    awaitObject("Popup_Gauge");
    game.stop(download + ", running");
    tap("Popup_Gauge/btnOk", 120);
  }
  void enter(bool isFirst) {
    if (isFirst) tap("LobbyScene/right/arrow");  // the menu stays open
    tap("LobbyScene/arButtonObj");
    if (isFirst) agreeTo("studio's files"), agreeTo("pictures");
    reach(SCENE_TYPE::AR);
    awaitObject("Popup_Notice_1Btn");
    if (isFirst) stopOnAllScreens("notice");
    tap("Popup_Notice_1Btn/btnOk");
    await("the library", [] { return SceneControl::SceneInstance()->State() == int32_t(ARScene::STATE::Done); });
  }
  void leave() {
    tap("ARScene/closeBtn");
    reachHub();
  }

  void watchAFilm() {
    stopOnAllScreens("empty table");
    hold('1');
    await("the film", [] {
      auto film = findFirst<AR3DVideoView>();
      return film && film->IsPlay();
    });
    game.run(1);
    stopOnAllScreens("film on its picture");
    auto before = UserControl::RhythmPoint();
    awaitObject("Popup_Reward", 20);
    game.run(1);
    game.stop("reward");
    tap("Popup_Reward/btnOk");
    game.run(1);
    game.stop("film goes on");
    if (UserControl::RhythmPoint() != before + 300) throw std::runtime_error("the reward isn't in the wallet");
    hold('0');
    game.run(1);
  }

  // What stands on pictures, or before the camera, lies outside of the usual screen.
  template <class Panel>
  void awaitPanel() {
    await(std::string(Panel::type().name), [] { return bool(findFirst<Panel>()); });
    game.run(0.5);
  }
  void answer(bool isRight) {
    auto quiz = findFirst<ARMiniGameSubView_OXQuiz>();
    bool isTrue = quiz->GetParam()->IsRight(true) == isRight;
    game.tap((isTrue ? quiz->trueBtnObj : quiz->falseBtnObj)->object());
  }
  void playTheQuiz() {
    hold('2');
    awaitPanel<ARMiniGameSubView_Info>();
    stopOnAllScreens("rules of the quiz");
    game.tap(findFirst<ARMiniGameSubView_Info>()->miniGameStartBtnObj);
    game.run(0.5);
    stopOnAllScreens("first question");
    answer(true);
    game.run(0.2);
    game.stop("right answer");
    game.run(1.5);
    answer(false);
    game.run(0.2);
    game.stop("wrong answer");
    game.run(1.5);
    for (int i = 2; i < 6; ++i) answer(i % 2 == 0), game.run(1.5);
    awaitPanel<ARMiniGameSubView_Result>();
    game.run(1.5);
    stopOnAllScreens("result of the quiz");
    game.tap(findFirst<ARMiniGameSubView_Result>()->retryBtnObj);
    awaitPanel<ARMiniGameSubView_Info>();
    hold('0');
    game.run(1);
  }

  // --- The outside studio's cards

  void lookTurned(const std::string& name) {  // with the other end of the phone up
    game.setScreen(1136, 640, {}, Orientation::LandscapeRight);
    game.run(0.1);
    game.stop(name);
    game.setScreen(1136, 640);
    game.run(0.1);
  }

  void touch(Vec2 place) {
    for (auto phase : {TouchPhase::Began, TouchPhase::Ended}) game.touch(0, phase, place), game.step();
  }
  void takeACall() {
    press(Key::Down);
    hold('5');
    awaitObject("IntroUI");
    game.run(1);
    stopOnAllScreens("a member calls");
    hold('0');
    tap("IntroUI/btnAccept");
    game.run(2);
    touch({300, 500});
    game.run(0.2);
    game.stop("call, touched");
    stopOnAllScreens("call");
    touch({300, 500});  // the buttons have hidden
    tap("enterButtons/btnHangUp");
    game.run(4);
    stopOnAllScreens("messages");
    await("the end of the call", [] { return !findFirst<korrimo::VideoCallController>(); });
  }
  void writeOnACard() {
    press(Key::Down);
    hold('4');
    await("the card", [] { return bool(findFirst<korrimo::VideoPlayController>()); });
    game.run(2);
    stopOnAllScreens("member on a card");
    touch({568, 320});
    game.run(0.5);
    game.stop("written on");
    game.run(1);
    touch({568, 320});
    game.run(0.5);
    game.stop("it goes on");
    hold('0');
    game.run(1);
  }
  void playTheBalanceGame() {
    for (int i = 0; i < 2; ++i) press(Key::Up);
    hold('7');
    await("the classroom", [] { return bool(findFirst<korrimo::QuizManager>()); });
    game.run(1);
    stopOnAllScreens("classroom");
    auto quiz = findFirst<korrimo::QuizManager>();
    auto on = [&](Ref<BoxCollider> part) { return quiz->gameCam->toScreen(part->object()->position()); };
    touch(on(quiz->go_Door));
    game.run(3);
    game.stop("door open");
    game.run(3);
    game.stop("lights on");
    touch(on(quiz->go_BoardScreen));
    hold('0');
    game.run(1);
    game.stop("flight");
    for (int i = 0; i < 10; ++i) {
      await("a question", [&] { return quiz->_ui->btn_1->interactable(); });
      game.run(0.2);
      if (i == 0) stopOnAllScreens("question of the member");
      if (i == 9) lookTurned("question, phone turned");
      game.tap((i % 3 ? quiz->_ui->btn_1 : quiz->_ui->btn_2)->object());
      game.run(0.8);
      if (i < 2) game.stop(fmt::format("choice {}", i + 1));
    }
    await("the film", [&] { return quiz->_ui->player->Allvideoplayer->isPlaying(); });
    game.run(2);
    stopOnAllScreens("ending");
    await("the end of the game", [&] { return !quiz; });
    game.run(0.5);
  }
};

void WalkAR(Headless& game) {
  {
    ARWalk walk(game);
    walk.signIn();
    walk.enter(true);
    walk.watchAFilm();
    walk.playTheQuiz();
    walk.takeACall();
    walk.writeOnACard();
    walk.playTheBalanceGame();
    walk.leave();
    game.stop("lobby again");
    walk.enter(false);
    walk.leave();

    StandIns::Set("camera", "none");
    walk.tap("LobbyScene/arButtonObj");
    walk.tap("Popup_Notice_1Btn/btnOk");
    game.run(0.5);
    game.stop("without a camera");
    walk.tap("Popup_Notice_1Btn/btnOk");
    walk.reachHub();
    StandIns::Clear();
  }
  UserControl::Close();
}

Tour tour{"ar", WalkAR};

}  // namespace
