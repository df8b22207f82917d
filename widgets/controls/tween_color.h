#pragma once
#include "widgets/kit/tween_base.h"
#include "widgets/ui_widget.h"

// Fades the colour of an object: of its widget, of its mesh's material and of its light.
class TweenColor : public TweenBase {
 public:
  engine::Color from, to;

  static Ref<TweenColor> Begin(Ref<Object>, double duration, engine::Color to);  // from the present colour

  engine::Color Color();  // black when there is nothing to colour
  void SetColor(engine::Color);
  void AddWidget(Ref<UIWidget>);  // takes the same colour from now on
  void RemoveWidget(Ref<UIWidget>);

  void Apply(double factor) override;
  FIELDS(TweenColor, TweenBase, from, to)

 private:
  bool isFound_ = false;
  Ref<UIWidget> widget_;
  Ref<MeshRenderer> renderer_;
  Ref<Light> light_;
  std::vector<Ref<UIWidget>> addWidgets_;
  void Find();
  Shared<Material> OwnMaterial() const;
};
