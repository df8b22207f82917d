#pragma once
#include "engine/engine.h"

// The member who asks, in the classroom: a picture that rises, hops and reacts.
namespace korrimo {

struct quiz_MemberData {  // of one member, and the questions of the present game
  Shared<Sprite> sprite_Normal, sprite_O, sprite_X;
  Vec3 startPos, defaultPos, oxPos;
  std::vector<int32_t> QuizList;
  size_t questCount = 0;  // that were asked

  void QuizListReset();
  void QuizCreate(int32_t questions = 43);  // draws those of a game
};

class quiz_Member : public Component {
 public:
  enum Motion : int32_t { Normal, Good, Bad };

  quiz_MemberData data;

  static Ref<quiz_Member> Instance();  // null once its object is gone
  void LoadData(int32_t member);
  void SetMotion(int32_t);
  void SetPosition(int32_t);  // 0: where it asks, 1: where it reacts
  void tween_Start(std::function<void()> risen);
  void tween_Sad(), tween_Question();

  void whenEnabled() override;
  void whenDestroyed() override;
  FIELDS(quiz_Member, Component)

 private:
  void SetHeight(double y);
  Task Rise(std::function<void()> risen);
};

}  // namespace korrimo
