/*
 * Leads the player from a classroom in the AR view through the game to its end. Enabling the
 * object builds the room; a tap on the door opens it, and a tap on the blackboard flies the game
 * camera in and lets the member rise, which starts the questions. Three flags steer this:
 * isActive_ guards the set-up, canRotate_ lets the game camera follow the AR camera and allows
 * taps, and isGame_ holds the camera upright. The questions themselves are shown by the UI
 * manager, which calls back for the next one.
 */
#include "ar/korrimo/quiz/quiz_manager.h"

#include "ar/korrimo/ar_prefab_control.h"
#include "ar/korrimo/ar_quiz_control.h"
#include "ar/korrimo/quiz/rules.h"
#include "ar/korrimo/quiz/tweens.h"
#include "ar/korrimo/sound_manager.h"
#include "ar/korrimo/vibrate.h"
#include "ar/screens/ar_scene.h"
#include "foundation/log.h"

namespace korrimo {

COMPONENT(QuizManager)

namespace {

Ref<QuizManager> current;

constexpr int idleDepth = -2, gameDepth = 1;  // behind the AR camera, and before it

void Play(const char* clip, float volume = 1, bool isLoop = false) {
  SoundManager::Instance()->PlaySound(clip, volume, isLoop);
}
double UprightTurn() { return Screen::orientation() == Orientation::LandscapeRight ? 90 : -90; }  // of the view
void PlayUnlessPlaying(const Ref<ParticleSystem>& particles) {
  if (!particles->isPlaying()) particles->play();
}

}  // namespace

Ref<QuizManager> QuizManager::instance() { return current; }

// --- The classroom appears

void QuizManager::whenCreated() {
  Super::whenCreated();
  auto origin = object()->getInParents<TrackingOrigin>();
  // Stays null without a tracking origin above, and the game camera then follows nothing.
  arCam_ = origin ? origin->camera : nullptr;
  // The UI reaches the member number, the member and the particles through this link.
  _ui->main = this;
}

void QuizManager::whenEnabled() {
  Super::whenEnabled();
  current = this;  // also one that comes back into view
  auto contents = ARPrefabControl::Instance();
  // Does nothing if the room already stands or if some content, such as a running game, holds the
  // main place.
  if (isActive_ || !contents || contents->CurrentMainGO()) return;
  isActive_ = true;
  Play("Spawn");
  // Has to be set before the next two calls, which choose questions and pictures by it.
  _QuizMemberNum_ = contents->CurrentMemberCode();
  defaultSetting();
  CreateCharacter();
  Vibrate();
  ClassRoom->setActive(true);
  gameCam->depth = idleDepth;
}

void QuizManager::defaultSetting() {
  canRotate_ = true;
  isGame_ = false;
  ClassRoom->setActive(false);
  lightPlate->object()->setActive(true);
  lightPlate->color = {1, 1, 1, 0.65f};
  gameCam->setEnabled(false);
  go_BoardScreen->setEnabled(false);
  bool canAsk = std::ssize(ARQuizControl::GetARQuizData(_QuizMemberNum_ + 1)) >= questionsOfGame;
  if (!canAsk) DebugX::LogWarning("the member {0} has too few questions for a game", _QuizMemberNum_ + 1);
  // With too few questions the door has no collider, so no tap can lead into a game that would run
  // dry.
  go_Door->setEnabled(canAsk);
  go_Door->object()->setActive(true);
  particle_StarAura_Door->setActive(canAsk);
  particle_StarAura_Blackboard->setActive(false);
  animator_Door->play("door_close");
  for (auto& curtain : CurtainParents->children()) {
    auto at = curtain->localPosition();
    curtain->setLocalPosition({at.x, 0, at.z});
    curtain->get<SpriteRenderer>()->color.a = 1;
  }
  for (auto& glow : {classy_Effect, touch_None, touch_Effect}) {
    glow->object()->setActive(false);
    glow->color = {1, 1, 1, 0};
  }
}

void QuizManager::CreateCharacter() {
  // Removed at once, because a new member destroys itself on being enabled while another is
  // registered.
  if (selectMember_) selectMember_->object()->destroyNow();
  auto member = MemberPrefab->object()->clone(ClassRoom);
  selectMember_ = member->get<quiz_Member>();
  selectMember_->LoadData(_QuizMemberNum_);
  // Waits unseen until CRT_Flight enables it, which also puts it at its starting place.
  member->setActive(false);
}

void QuizManager::whenDisabled() {
  isActive_ = false;
  if (!App::isQuitting()) SoundManager::Instance()->StopSound();
  Super::whenDisabled();
}

void QuizManager::eachFrameLate() {
  Super::eachFrameLate();
  // Asked anew in each frame, so turning the phone over during the game turns the view along.
  if (isGame_) return gameCam->object()->setLocalRotation(Quat::degrees({0, 0, UprightTurn()}));
  // During the flight both flags are false, and the camera is left to CRT_Flight.
  if (!canRotate_ || !arCam_) return;
  // The game camera is disabled at this stage, but ClickObject casts its ray through it, so it
  // must match what the AR camera sees.
  gameCam->object()->setPosition(arCam_->object()->position());
  gameCam->object()->setRotation(arCam_->object()->rotation());
  gameCam->fieldOfView = arCam_->fieldOfView;
}

// --- Door and blackboard

void QuizManager::eachFrame() {
  Super::eachFrame();
  // A pointer over the UI is left to the UI.
  if (!isGame_ && canRotate_ && Input::pointerDown() && !Pointers::under(Input::pointerPosition())) ClickObject();
}

void QuizManager::ClickObject() {
  auto hit = raycast(*gameCam, Input::pointerPosition());
  if (!hit) return;
  if (hit->object->name.find("Door") != std::string::npos)
    clickFunc_Door();
  else if (hit->object->name.find("BoardA") != std::string::npos)
    clickFunc_Screen();
}

void QuizManager::clickFunc_Door() {
  // Switched off right away, so that a second tap during the wait cannot open the door again.
  go_Door->setEnabled(false);
  particle_StarAura_Door->setActive(false);
  Play("DoorBell", 0.6f);
  startTask(CRT_DoorOpen());
}

Task QuizManager::CRT_DoorOpen() {
  co_await seconds(1);
  Play("DoorOpen");
  animator_Door->play("door_open");
  startTask(CRT_LightChange());
  for (auto& glow : {classy_Effect, touch_None, touch_Effect}) glow->object()->setActive(true);
}

// Counted from the door's opening, the music starts at 0 s, the wind at 1.5 s, the curtains at 3
// s, and at 4.5 s the blackboard can be tapped.
Task QuizManager::CRT_LightChange() {
  constexpr double step = 1.5;
  Play("BGM", 0.6f, true);
  co_await seconds(step);
  Play("Wind");
  co_await seconds(step);
  Play("Curtain", 0.6f);
  auto& curtains = CurtainParents->children();
  for (size_t i = 0; i < std::min<size_t>(2, curtains.size()); ++i)
    startTask(Move(
        1, Ease::InQuad,
        [curtain = curtains[i]](double part) {
          auto at = curtain->localPosition();
          curtain->setLocalPosition({at.x, 3.5 * part, at.z});
          // Halfway up, at 1.75, the curtain still has an alpha of 1 - 0.25 = 0.75.
          curtain->get<SpriteRenderer>()->color.a = float(1 - part * part);  // it rolls up
        },
        0.15 * double(i)));
  startTask(Move(step, Ease::Linear, Fading(touch_None, 0, 1)));
  startTask(Move(step, Ease::InSine, Fading(lightPlate, 0.5, 0)));
  co_await seconds(step);
  lightPlate->object()->setActive(false);
  // Must come before CRT_BoardEffect, whose loop runs only while this collider is enabled.
  go_BoardScreen->setEnabled(true);
  startTask(CRT_BoardEffect());
  particle_StarAura_Blackboard->setActive(true);
}

// One pulse takes 2 * 0.8 = 1.6 s by default. The collider is tested between pulses, so a started
// pulse runs on after the tap; clickFunc_Screen hides the glows meanwhile.
Task QuizManager::CRT_BoardEffect() {
  while (go_BoardScreen->enabled())
    for (auto [from, to] : {
             std::pair(0.0, 1.0), {1.0, 0.0}
    }) {
      startTask(Move(boardEffectDelaytime, Ease::Linear, Fading(classy_Effect, from, to)));
      startTask(Move(boardEffectDelaytime, Ease::Linear, Fading(touch_Effect, from, to)));
      co_await seconds(boardEffectDelaytime);
    }
}

void QuizManager::clickFunc_Screen() {
  particle_StarAura_Blackboard->setActive(false);
  go_BoardScreen->setEnabled(false);
  classy_Effect->object()->setActive(false);
  touch_Effect->object()->setActive(false);
  startTask(Move(0.5, Ease::Linear, Fading(touch_None, 1, 0)));
  // Claims the main place, which keeps whenEnabled from setting up the room again until GameEnd
  // gives it back.
  ARPrefabControl::Instance()->SetCurrentMainGO(object());
  _ui->ShowExitButton();
  ARScene::TurnOffCloseButton();
  // The list has to exist before BalanceGameStart asks for the first question.
  selectMember_->data.QuizCreate(int32_t(ARQuizControl::GetARQuizData(_QuizMemberNum_ + 1).size()));
  // From here the camera no longer follows the phone, and taps on the room are ignored.
  canRotate_ = false;
  gameCam->setEnabled(true);
  gameCam->depth = gameDepth;
  for (auto& particles : {particle_Heart, particle_Star, particle_Rain, particle_QestionStart})
    particles->object()->setActive(true);
  Play("Bubble", 0.8f);
  startTask(CRT_Flight());
}

// To the blackboard, and round: the player holds the phone upright.
Task QuizManager::CRT_Flight() {
  constexpr double length = 2;
  auto camera = gameCam->object();
  // The flight starts from a fixed place at the door, wherever the player stands.
  Vec3 from = CameraMovePosition_Door->localPosition(), to = CameraMovePosition_Game->localPosition();
  double turn = UprightTurn();
  double field = gameCam->fieldOfView;
  startTask(Move(length, Ease::Linear, [=, cam = gameCam](double part) {
    camera->setLocalRotation(Quat::degrees({0, 0, turn * part}));
    // Goes from the AR camera's field of view to 60; from 40 it would be at 50 halfway.
    cam->fieldOfView = field + (60 - field) * part;
  }));
  co_await Move(length, Ease::OutQuad, [=](double part) { camera->setLocalPosition(from + (to - from) * part); });
  Play("GameStart");
  selectMember_->object()->setActive(true);
  selectMember_->tween_Start([self = Ref(this)] {
    // The manager may be gone by the time the member has risen.
    if (self) self->BalanceGameStart();
  });
}

// --- The game

void QuizManager::BalanceGameStart() {
  isGame_ = true;
  // Loads the member's questions, which NextQuiz needs when its second is over.
  _ui->PlayBalanceGame();
  NextQuiz(1, false);
  go_Door->object()->setActive(false);
}

void QuizManager::NextQuiz(double delayTime, bool isPlayingAnim) { startTask(CRT_NextQuiz(delayTime, isPlayingAnim)); }

Task QuizManager::CRT_NextQuiz(double delayTime, bool isPlayingAnim) {
  co_await seconds(delayTime);
  PlayUnlessPlaying(particle_QestionStart);
  auto& data = selectMember_->data;
  if (isPlayingAnim) {
    selectMember_->SetMotion(quiz_Member::Normal);
    // Before the hop, which measures from the height it finds.
    selectMember_->SetPosition(0);
    selectMember_->tween_Question();
  }
  // questCount is both index and count: the first question reads entry 0 and leaves it at 1.
  if (data.questCount < data.QuizList.size()) _ui->Question(data.QuizList[data.questCount++]);
  // The buttons open only once the new question stands there.
  _ui->btnActive(true);
}

void QuizManager::pp_Heart() {
  particle_Heart->play();
  PlayUnlessPlaying(particle_Star);
}
void QuizManager::pp_Rain() { PlayUnlessPlaying(particle_Rain); }

void QuizManager::GameEnd() {
  // First of all, so that no waiting step of this component goes on with objects that are about to
  // go.
  stopTasks();
  SoundManager::Instance()->StopSound();
  auto contents = ARPrefabControl::Instance();
  if (contents && contents->CurrentMainGO()) contents->SetCurrentMainGO(nullptr);
  if (auto member = quiz_Member::Instance()) member->object()->destroy();
  gameCam->depth = idleDepth;
  ARScene::TurnOnCloseButton();
  if (current == this) current = nullptr;
  // The object is destroyed only if the prefab control had it and let it go.
  if (contents && contents->DestroyPrefabFromDic(object())) object()->destroy();
}

}  // namespace korrimo
