#pragma once
#include "ar/korrimo/quiz/member.h"
#include "ar/korrimo/quiz/quiz_ui_manager.h"

// The balance game: a classroom on the picture. Door and blackboard lead into it, a member asks ten questions, and the
// film at the end goes by how many answers that member likes.
namespace korrimo {

class QuizManager : public Component {
 public:
  Ref<Camera> gameCam;
  Ref<BoxCollider> go_BoardScreen, go_Door;
  Ref<Animation> animator_Door;
  Ref<SpriteRenderer> lightPlate, classy_Effect, touch_None, touch_Effect;  // the latter three glow on the board
  Ref<Object> CurtainParents, ClassRoom, CameraMovePosition_Door, CameraMovePosition_Game;
  Ref<quiz_Member> MemberPrefab;
  Ref<QuizUIManager> _ui;
  Ref<ParticleSystem> particle_Heart, particle_Rain, particle_Star, particle_QestionStart;
  Ref<Object> particle_StarAura_Blackboard, particle_StarAura_Door;
  double boardEffectDelaytime = 0.8;

  static Ref<QuizManager> instance();  // that was enabled last; null after its end
  int32_t returnMember() const { return _QuizMemberNum_; }
  const Ref<quiz_Member>& SelectMember() const { return selectMember_; }

  void BalanceGameStart();  // the member has risen
  void NextQuiz(double delayTime, bool isPlayingAnim);
  void VideoStart() { ClassRoom->setActive(false); }
  void GameEnd();  // and the content goes
  void pp_Heart(), pp_Rain();

  void whenCreated() override;
  void whenEnabled() override;
  void whenDisabled() override;
  void eachFrame() override;
  void eachFrameLate() override;
  FIELDS(QuizManager, Component, gameCam, go_BoardScreen, go_Door, animator_Door, lightPlate, classy_Effect, touch_None,
         touch_Effect, CurtainParents, ClassRoom, CameraMovePosition_Door, CameraMovePosition_Game, MemberPrefab, _ui,
         particle_Heart, particle_Rain, particle_Star, particle_QestionStart, particle_StarAura_Blackboard,
         particle_StarAura_Door, boardEffectDelaytime)

 private:
  Ref<Camera> arCam_;
  bool canRotate_ = false, isGame_ = false, isActive_ = false;
  int32_t _QuizMemberNum_ = 0;
  Ref<quiz_Member> selectMember_;

  void defaultSetting();
  void CreateCharacter();
  void ClickObject();
  void clickFunc_Door(), clickFunc_Screen();
  Task CRT_DoorOpen(), CRT_LightChange(), CRT_BoardEffect(), CRT_Flight();
  Task CRT_NextQuiz(double delayTime, bool isPlayingAnim);
};

}  // namespace korrimo
