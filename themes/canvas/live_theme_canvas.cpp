#include "themes/canvas/live_theme_canvas.h"

#include <numbers>

#include "content/managed.h"

COMPONENT(AddTorque)
COMPONENT(LiveThemeAuraItem)
COMPONENT(LiveThemeCanvas)

namespace {

bool IsTurnedRight() { return Screen::orientation() == Orientation::LandscapeRight; }

void SetPicture(const Ref<MeshRenderer>& part, const Shared<Texture>& texture) {
  part->materials.front()->mainTexture = texture;
  part->setEnabled(texture != nullptr);
}

// A part of the card that shows pictures. They lie over each other in the order of their making.
void MakePicture(const Ref<MeshRenderer>& part, int order, const char* sprite = nullptr) {
  auto material = Material::create("Lit/Transparent");
  part->mesh = Mesh::quad();
  part->materials = {material};
  part->order = order;
  part->setEnabled(sprite != nullptr);
  if (!sprite) return;
  auto picture = Resources::load<Sprite>(sprite);
  Rect uv = picture->uv();
  material->mainTexture = picture->texture;
  material->textureOffset = {uv.x, uv.y};
  material->textureScale = {uv.width, uv.height};
}

}  // namespace

// --- The finger

void AddTorque::InitTouchValue(CardDirection direction) {
  direction_ = direction;
  body_.speed = turn_ = 0;
  Show();
}

void AddTorque::ReadTouch() {
  auto& touches = Input::touches();
  if (!isAvailableRotate || touches.empty()) return;
  auto& touch = touches.front();
  if (touch.phase == TouchPhase::Began) body_.speed = 0;
  if (touch.phase != TouchPhase::Moved) return;
  bool isUpright = direction_ == CardDirection::PORTRAIT;
  double step = isUpright ? touch.delta.y : touch.delta.x;
  double torque = -std::copysign(step * step * double(amount), step);
  if (isUpright && Screen::orientation() != Orientation::LandscapeLeft) torque = -torque;
  body_.greatest = double(value);
  body_.Push(torque, Time::delta());
}

void AddTorque::eachFrame() {
  Super::eachFrame();
  ReadTouch();
  turn_ += body_.Turn(Time::delta());
  Show();
}

void AddTorque::Show() {
  double upright = direction_ != CardDirection::PORTRAIT ? 0 : IsTurnedRight() ? -90 : 90;
  object()->setLocalRotation(Quat::degrees({0, 0, upright}) * Quat::degrees({0, turn_ * 180 / std::numbers::pi, 0}));
}

// --- The aura

// What layouts make lies on a canvas. These particles stand in depth, behind the card.
void LiveThemeAuraItem::whenEnabled() {
  Super::whenEnabled();
  if (!particles_) particles_ = Make(22), sparks_ = Make(8);
  particles_->startColor = color_;
  sparks_->startColor = Color(color_.r, color_.g, color_.b, std::min(1.f, 4 * color_.a));
}

Ref<ParticleSystem> LiveThemeAuraItem::Make(float size) {
  constexpr double unitOfScreen = 1.0 / 144;
  auto specks = Object::create("specks", object());
  specks->setLocalScale({unitOfScreen, unitOfScreen, 1});
  specks->layer = object()->layer;
  auto particles = specks->add<ParticleSystem>();
  particles->rate = rate;
  particles->speed = speed;
  particles->lifetime = 4;
  particles->startSize = size;
  particles->most = 200;
  return particles;
}

// --- The card

constexpr double width = 0.707;  // of a card that is one unit high

void LiveThemeCanvas::whenCreated() {
  Super::whenCreated();
  slab_ = std::make_unique<CardBody>(width, 0.016, 0.034);
  body->mesh = slab_->mesh();
  body->materials = {Material::create("Lit/Texture")};
  body->materials.front()->color = Color32{0x8E, 0xA6, 0xFF, 255};
  MakePicture(back, 1, "cards/back");
  back->object()->setLocalRotation(Quat::degrees({0, 180, 0}));
  MakePicture(meshRenderer, 1);
  MakePicture(mainMeshRenderer, 2);
  MakePicture(fade, 3, "kit/card_fade");
  MakePicture(name, 4);
  MakePicture(signature, 5);
  MakePicture(frame, 6, "themes/card_front");
  for (size_t i = 0; i < lights.size(); ++i) lights[i]->intensity = i == 0 ? 0.79f : 0.69f;
}

void LiveThemeCanvas::eachFrame() {
  Super::eachFrame();
  if (!Layout->activeSelf()) return;
  auto& picture = camera->target;
  if (!picture || picture->width != Screen::width() || picture->height != Screen::height())
    picture = Texture::target(Screen::width(), Screen::height());
}

// The edge that turns towards the camera would leave its picture: the card steps back by as much.
void LiveThemeCanvas::eachFrameLate() {
  Super::eachFrameLate();
  if (!Layout->activeSelf()) return;
  auto card = body->object();
  double facing = (card->rotation() * Vec3(0, 0, 1)).z;
  double turned = std::sqrt(std::max(0.0, 1 - facing * facing));
  automatic->object()->setLocalPosition({0, 0, turned * width / 2 * card->parent()->localScale().x});
}

void LiveThemeCanvas::SetLiveThemeCard(const Params& params) {
  Load(mainMeshRenderer, params.photoPath);
  Load(name, params.namePath);
  signature->setEnabled(false);
  if (params.signaturePath) Load(signature, params.signaturePath);
}

void LiveThemeCanvas::Load(Ref<MeshRenderer> part, const Shared<DownloadPath>& path) {
  if (!path) return;
  WWWManaged::GetCdnTexture(path, [part](bool isSucceed, const Shared<Texture>& texture) {
    if (part && isSucceed) SetPicture(part, texture);
  });
}

void LiveThemeCanvas::ShowVideo(const Shared<Texture>& texture) { SetPicture(meshRenderer, texture); }
