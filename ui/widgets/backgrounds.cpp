/*
 * Runs a slideshow as a task, plays sparks at the pointer and sets the alpha threshold of an
 * image. Play stores the pictures and starts Show, which works on the same list and index until
 * Stop removes the task or the view is gone. The sparks go through one static reference, held by
 * the TouchScreen created last.
 */
#include "ui/widgets/backgrounds.h"

#include "foundation/task_manager.h"

// --- ChangeBackgroundView

COMPONENT(ChangeBackgroundView)

void ChangeBackgroundView::Play(std::vector<Shared<Texture>> textures, int refreshTime) {
  textures_ = std::move(textures);
  if (textures_.empty()) Stop();  // there is nothing left to show
  // With pictures but no positive time, a show that is already running goes on with the new list.
  if (textures_.empty() || refreshTime <= 0) return;
  // Only one task may run, as two would both advance index.
  Stop();
  if (index < 0 || size_t(index) >= textures_.size()) index = 0;
  task_ = CoroutineTaskManager::AddTask(Show(this, refreshTime));
}

Task ChangeBackgroundView::Show(Ref<ChangeBackgroundView> self, int refreshTime) {
  self->dissolve->SetTextures(self->textures_[0], nullptr);
  while (true) {
    co_await seconds(refreshTime);
    if (!self) co_return;
    auto& textures = self->textures_;
    if (size_t(self->index) >= textures.size()) self->index = 0;  // the list may have changed meanwhile
    auto previous = textures[size_t(self->index)];
    // Wraps around: with three pictures, 2 is followed by 0.
    self->index = (self->index + 1) % int(textures.size());
    self->dissolve->SetTextures(previous, textures[size_t(self->index)]);
    EngineExtension::ForcePlay(self->anim, true);
    while (self && self->anim && self->anim->isPlaying()) co_await nextFrame();
    if (!self) co_return;
  }
}

void ChangeBackgroundView::Stop() {
  if (task_) CoroutineTaskManager::RemoveTask(std::exchange(task_, std::nullopt));
  if (anim && anim->isPlaying()) anim->stop();
}

void ChangeBackgroundView::whenDestroyed() {
  Stop();
  Super::whenDestroyed();
}

// --- TouchScreen

COMPONENT(TouchScreen)

static Ref<TouchScreen> latest;

Ref<TouchScreen> TouchScreen::Instance() { return latest; }

void TouchScreen::whenCreated() {
  Super::whenCreated();
  latest = this;
  Pos = {};
}
void TouchScreen::whenDestroyed() {
  // A newer TouchScreen may have taken over already and must keep its place.
  if (latest == this) latest = nullptr;
  Super::whenDestroyed();
}
void TouchScreen::eachFrame() {
  Super::eachFrame();
  if (Input::pointerDown()) PlayParticle();
}

void TouchScreen::PlayParticle() {
  if (!latest || !latest->cam || !latest->system) return;
  latest->Pos = latest->cam->toWorld(Input::pointerPosition());
  // Drops the depth that came from the camera, so the sparks lie in the plane z = 0.
  latest->Pos.z = 0;
  latest->system->object()->setPosition(latest->Pos);
  for (auto& system : latest->system->object()->allInChildren<ParticleSystem>()) system->play();
}

// --- ImageAlphaHit

COMPONENT(ImageAlphaHit)

void ImageAlphaHit::Set() {
  if (auto image = object()->get<Image>()) image->alphaHit = alpha;
}
void ImageAlphaHit::whenFirstFrame() {
  Super::whenFirstFrame();
  Set();
}
