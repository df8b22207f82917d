/*
 * Blends from one colour to another and writes the result to whatever the object has: widget,
 * first material, light, and the widgets added by hand. Begin starts from the colour that Color
 * reads now, and Apply hands each step to SetColor.
 */
#include "widgets/controls/tween_color.h"

COMPONENT(TweenColor)

Ref<TweenColor> TweenColor::Begin(Ref<Object> object, double duration, engine::Color to) {
  return Start<TweenColor>(object, duration, [&](TweenColor& tween) {
    tween.from = tween.Color();
    tween.to = to;
  });
}

void TweenColor::Find() {
  // Looked up once, at the first read or write; components added to the object later aren't
  // noticed.
  if (std::exchange(isFound_, true)) return;
  widget_ = object()->getInChildren<UIWidget>(true);
  renderer_ = object()->get<MeshRenderer>();
  light_ = object()->get<Light>();
}

Shared<Material> TweenColor::OwnMaterial() const {
  return renderer_ && !renderer_->materials.empty() ? renderer_->materials.front() : nullptr;
}

engine::Color TweenColor::Color() {
  Find();
  if (widget_) return widget_->color;
  if (light_) return light_->color;
  if (auto material = OwnMaterial()) return material->color;
  return {0, 0, 0};
}

void TweenColor::SetColor(engine::Color color) {
  Find();
  if (widget_) widget_->color = color;
  std::erase(addWidgets_, nullptr);
  for (auto& widget : addWidgets_) widget->color = color;
  if (auto material = OwnMaterial()) material->color = color;
  if (!light_) return;
  constexpr float dark = 0.01f;
  light_->color = color;
  // Alpha doesn't count: 0.003 in each of red, green and blue makes 0.009, and the light goes off.
  light_->setEnabled(color.r + color.g + color.b > dark);
}

void TweenColor::AddWidget(Ref<UIWidget> widget) { addWidgets_.push_back(widget); }
void TweenColor::RemoveWidget(Ref<UIWidget> widget) { std::erase(addWidgets_, widget); }

void TweenColor::Apply(double factor) {
  auto between = [&](float engine::Color::* part) { return float(lerp(from.*part, to.*part, factor)); };
  SetColor(
      {between(&engine::Color::r), between(&engine::Color::g), between(&engine::Color::b), between(&engine::Color::a)});
}
