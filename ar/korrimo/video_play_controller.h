#pragma once
#include "engine/engine.h"

// A film of a member on a card. A touch stops it and writes on the card, the next one lets it go on.
namespace korrimo {

class VideoPlayController : public Component {
 public:
  Ref<VideoPlayer> videoEventController;
  Ref<SpriteRenderer> handWriteTF, cardBackTF;
  Ref<Animation> m_handWriteAni;
  Ref<Object> m_fxRoot;  // an effect for each member

  int32_t MemberNum() const { return m_memberNum_; }
  void VideoEvent(Vec3 touchPos);  // the card was touched there
  void SelectMember(int32_t memberNum, int32_t randomNum);
  void FrameOn(bool isFrame) { handWriteTF->object()->setActive(!isFrame); }
  void BackOn(bool isOn) { cardBackTF->object()->setActive(isOn); }

  void whenCreated() override;
  void whenEnabled() override;
  FIELDS(VideoPlayController, Component, videoEventController, handWriteTF, cardBackTF, m_handWriteAni, m_fxRoot)

 private:
  bool m_switch_ = false;  // the writing is shown
  int32_t m_memberNum_ = 0;
  Ref<Object> Effect() const;
  Task Init();
};

// Tells a card where it was touched, at most once a second.
class ARTouchManager : public Component {
 public:
  Ref<Camera> arCamera;
  Ref<Object> SelectedObj;  // that was touched last

  void eachFrame() override;
  FIELDS(ARTouchManager, Component, arCamera)

 private:
  double touchTime_ = 0;  // since then
  void TochEvent();
};

}  // namespace korrimo
