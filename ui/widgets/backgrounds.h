#pragma once
#include "ui/view.h"
#include "ui/widgets/particles.h"

// A slideshow that dissolves each picture into the next.
class ChangeBackgroundView : public ManagedComponent {
 public:
  Ref<DissolveComponent> dissolve;
  Ref<Animation> anim;  // its clip drives the dissolve
  int index = 0;        // the picture that is shown; a new show goes on from it

  void Play(std::vector<Shared<Texture>> textures, int refreshTime);  // whole seconds
  void Stop();
  void ResetIndex() { index = 0; }

  void whenDestroyed() override;
  FIELDS(ChangeBackgroundView, ManagedComponent, dissolve, anim, index)

 private:
  std::vector<Shared<Texture>> textures_;
  std::optional<TaskHandle> task_;
  static Task Show(Ref<ChangeBackgroundView>, int refreshTime);
};

// Sparks where the player touches the screen, in the whole app.
class TouchScreen : public View {
 public:
  Ref<ParticleSystem> system;
  Ref<Camera> cam;
  Vec3 Pos;  // of the last touch, in the world

  static Ref<TouchScreen> Instance();
  static void PlayParticle();

  void Show() override { Active(); }
  void Hide() override { Inactive(); }
  void whenCreated() override;
  void eachFrame() override;
  void whenDestroyed() override;
  FIELDS(TouchScreen, View, system, cam)
};

// Lets touches pass through an image where it is more transparent than this.
class ImageAlphaHit : public Component {
 public:
  float alpha = 0;

  void Set();
  void whenFirstFrame() override;
  FIELDS(ImageAlphaHit, Component, alpha, Set)
};
