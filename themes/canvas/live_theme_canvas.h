#pragma once
#include "content/types.h"
#include "themes/canvas/card_body.h"
#include "themes/canvas/spin_body.h"
#include "ui/view.h"

// The card that stands on the canvas of live themes, with its lights and its camera.

// A finger turns it. A touch stops it.
class AddTorque : public Component {
 public:
  enum class CardDirection : int32_t { NONE, LANDSCAPE, PORTRAIT };

  float amount = 50, value = 25;  // of the torque; the greatest speed, radians a second
  static inline bool isAvailableRotate = true;

  void InitTouchValue(CardDirection);  // it stands still, upright in that view
  double Speed() const { return body_.speed; }

  void eachFrame() override;
  FIELDS(AddTorque, Component, amount, value)

 private:
  CardDirection direction_ = CardDirection::LANDSCAPE;
  SpinBody body_;
  double turn_ = 0;  // radians

  void ReadTouch();
  void Show();
};

// Specks that fly out from behind the card.
class LiveThemeAuraItem : public View {
 public:
  void SetColor(Color32 color) { color_ = color; }

  float rate = 24, speed = 110;  // a second; of what flies, in units of the screen
  void whenEnabled() override;
  FIELDS(LiveThemeAuraItem, View, rate, speed)

 private:
  Color color_;
  Ref<ParticleSystem> particles_, sparks_;  // the latter are small and bright
  Ref<ParticleSystem> Make(float size);
};

class LiveThemeCanvas : public Component {
 public:
  struct Params {
    Shared<DownloadPath> photoPath, namePath, signaturePath;  // the last may be null
    bool isVideoExsit = false;
    std::string videoFileUrl;   // a file on the device
    bool isVideoSound = false;  // it is heard
    bool isAutoPlay = false;    // it runs for ever, behind the artist
  };

  void SetLiveThemeCard(const Params&);
  void ShowVideo(const Shared<Texture>&);  // null: none
  void ShowPhoto(bool isShown) { mainMeshRenderer->setEnabled(isShown); }
  void Show(bool isShown) { Layout->setActive(isShown); }
  const Shared<Texture>& Picture() const { return camera->target; }  // with its colours multiplied by their alpha

  Ref<Object> Layout;  // inactive until there is a card: its lights would shine on all that is drawn
  Ref<MeshRenderer> body, back, meshRenderer, mainMeshRenderer, fade, name, signature, frame;
  Ref<Object> auratrans;
  std::vector<Ref<LiveThemeAuraItem>> auras;
  Ref<Animation> automatic;  // turns the card once
  Ref<Camera> camera;
  std::vector<Ref<Light>> lights;
  float defaultfarview = 25;  // degrees

  void whenCreated() override;
  void eachFrame() override;
  void eachFrameLate() override;
  FIELDS(LiveThemeCanvas, Component, Layout, body, back, meshRenderer, mainMeshRenderer, fade, name, signature, frame,
         auratrans, auras, automatic, camera, lights, defaultfarview)

 private:
  std::unique_ptr<CardBody> slab_;
  void Load(Ref<MeshRenderer>, const Shared<DownloadPath>&);
};
