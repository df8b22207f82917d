/*
 * Multiplies local scales up a chain of parents, puts pictures on texture widgets and places two
 * widgets side by side. For pictures, a request counter and the pending load are kept with the
 * widget in one of its tag slots. A new request first goes through ClearTexture, which drops the
 * old load, and then raises the counter, so that an answer with an older number is ignored.
 */
#include "widgets/widget_extension.h"

#include "widgets/ui_root.h"

namespace {

// Includes the object's own scale and leaves out that of `end`: 100 below a parent of 2 gives 200.
// With an empty `end`, or one that is no ancestor, it multiplies up to the top of the tree.
Vec3 ScaleBelow(Ref<Object> object, const Ref<Object>& end) {
  Vec3 product{1, 1, 1};
  for (; object && object != end; object = object->parent()) {
    Vec3 scale = object->localScale();
    product = {product.x * scale.x, product.y * scale.y, product.z * scale.z};
  }
  return product;
}

}  // namespace

Vec3 WidgetExtension::LastWidgetScale(UIWidget& widget) {
  auto panel = widget.Panel();
  return ScaleBelow(widget.object(), panel ? panel->object() : Ref<Object>());
}

Vec3 WidgetExtension::LastRootScale(Ref<Object> object) {
  auto& roots = UIRoot::List();
  return ScaleBelow(object, roots.empty() ? Ref<Object>() : roots.front()->object());
}

// --- Pictures.

namespace {

struct WWWGeneration {  // kept with the widget
  int32_t value = -1;   // number of the newest request
  bool isAutoVisible = false;
  Shared<TextureLoad> result;
};
constexpr size_t generationTag = 1;

// Null until the first CountUp. The cast is unchecked, so this slot may hold nothing but a
// WWWGeneration.
WWWGeneration* Known(UITexture& widget) { return static_cast<WWWGeneration*>(widget.uiTag[generationTag].get()); }

WWWGeneration& CountUp(UITexture& widget) {
  if (!Known(widget)) widget.uiTag[generationTag] = std::make_shared<WWWGeneration>();
  auto& generation = *Known(widget);
  ++generation.value;
  return generation;
}

void Show(UITexture& widget, Shared<Texture> texture, bool isMakePixelPerfect, bool isAutoVisible) {
  widget.SetMainTexture(std::move(texture));
  if (isMakePixelPerfect) widget.MakePixelPerfect();
  if (isAutoVisible) widget.setEnabled(true);
}

}  // namespace

Shared<TextureLoad> UIWidgetExtension::SetTexture(Ref<UITexture> widget, const TexturePath& path,
                                                  bool isMakePixelPerfect, bool isAutoVisible,
                                                  std::function<void(bool)> callback) {
  if (!widget) return nullptr;
  auto showBuiltIn = [=, builtIn = WidgetPorts::BuiltInTexture(path)] {
    if (builtIn) SetTextureFromBuiltIn(widget, builtIn, isMakePixelPerfect, isAutoVisible);
  };
  if (!WidgetPorts::IsDownload(path)) {
    showBuiltIn();
    if (callback) callback(false);
    return nullptr;
  }

  // Has to come before the widget is disabled: it enables one that an earlier request still keeps
  // hidden, and would undo the setEnabled(false) below.
  ClearTexture(widget);
  auto& generation = CountUp(*widget);
  int32_t request = generation.value;
  if (isAutoVisible) widget->setEnabled(false);
  generation.isAutoVisible = isAutoVisible;

  auto isNewest = [=] { return widget && Known(*widget)->value == request; };
  auto load = WidgetPorts::LoadTexture(path, [=](Shared<Texture> texture) {
    if (!isNewest()) return;
    // Dropped first, so that ClearTexture, reached through showBuiltIn, finds no load to cancel.
    Known(*widget)->result = nullptr;
    if (texture) {
      Known(*widget)->isAutoVisible = false;
      Show(*widget, texture, isMakePixelPerfect, isAutoVisible);
    } else {
      showBuiltIn();
    }
    if (callback) callback(bool(texture));
  });
  // Allows for an answer within LoadTexture, whose callback may already have started another
  // request: that one's load must not be overwritten.
  if (load && !load->IsFinished() && isNewest()) Known(*widget)->result = load;
  return load;
}

void UIWidgetExtension::ClearTexture(Ref<UITexture> widget) {
  auto generation = widget ? Known(*widget) : nullptr;
  // Without a counter nothing was requested through here, and the widget keeps its texture.
  if (!generation) return;
  if (auto load = std::exchange(generation->result, nullptr); load && !load->IsFinished()) load->Cancel();
  widget->SetMainTexture(nullptr);
  if (std::exchange(generation->isAutoVisible, false)) widget->setEnabled(true);
}

void UIWidgetExtension::SetTextureFromBuiltIn(Ref<UITexture> widget, Shared<Texture> texture, bool isMakePixelPerfect,
                                              bool isAutoVisible) {
  if (!widget) return;
  ClearTexture(widget);
  CountUp(*widget);  // a load that can't be cancelled any more comes too late
  Show(*widget, std::move(texture), isMakePixelPerfect, isAutoVisible);
}

// --- Two side by side.

UIWidgetExtension::CenterPositionAB UIWidgetExtension::CalculateCenterLeftRight(UIWidget& left, UIWidget& right,
                                                                                double leftPadding) {
  auto width = [](UIWidget& widget) { return widget.RelativeSize().x * widget.object()->localScale().x; };
  auto column = [](UIWidget& widget) { return widget.pivot % 3 / 2.0; };            // 0, 0.5 or 1 of the width
  // Widths 100 and 60 with padding 20 span -90 to 90, so this edge lies at 10; with centred pivots
  // the places are -40 and 60.
  double rightEdge = width(left) - (width(left) + leftPadding + width(right)) / 2;  // of the left one
  return {rightEdge - width(left) * (1 - column(left)), rightEdge + leftPadding + width(right) * column(right)};
}
