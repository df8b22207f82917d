/*
 * Switches groups of widgets on and off by comparing their rectangles with the panel's clip area.
 * A group is measured in the panel's space when it is added, and a dynamic layout measures it
 * again in every late update before the test. `Panel` must be set before groups are added, or
 * their rectangles stay empty.
 */
#include "widgets/ui_rect_culling.h"

#include "widgets/kit/widget_math.h"

COMPONENT(UIRectCulling)

namespace {

struct Span {
  double middle, size;
  bool Overlaps(Span o) const {  // sizes may be negative
    // Spans that just touch count as overlapping: middles 80 apart with sizes 100 and 60 give 160
    // <= 160.
    return std::abs(middle - o.middle) * 2 <= std::abs(size) + std::abs(o.size);
  }
};

}  // namespace

void UIRectCulling::Add(Ref<Object> group, bool includeInactive) {
  List.push_back({group, group->allInChildren<UIWidget>(includeInactive), {}});
  Measure(List.back());
}

void UIRectCulling::AddParents(Ref<Object> group, bool includeInactive) {
  List.push_back({group, {}, {}});
  for (auto above = group; above; above = above->parent())
    if (auto widget = above->get<UIWidget>(); widget && (includeInactive || above->activeInHierarchy()))
      List.back().widgets.push_back(widget);
  Measure(List.back());
}

void UIRectCulling::Measure(CullingInfo& group) const {
  if (!Panel) return;
  std::optional<Rect> bounds;
  for (auto& widget : group.widgets) {
    // Asks for the widget's own switch, not its parents', so widgets below a switched-off group
    // are still measured.
    if (!widget || !widget->object()->activeSelf()) continue;
    for (Vec3 corner : widget->WorldCorners()) Enclose(bounds, Panel->object()->toLocal().point(corner));
  }
  group.rect = bounds.value_or(Rect());
}

void UIRectCulling::eachFrameLate() {
  Super::eachFrameLate();
  if (!Panel) return;
  if (IsDynamicLayout)
    for (auto& group : List) Measure(group);
  bool isClipped = Panel->clipping != UIDrawCall::None;
  Vec4 clip = isClipped ? Panel->clipRange : Vec4();
  Vec2 screen = Panel->ScreenSize(), padding = isClipped ? Padding : Vec2();
  // A size of 0 means the screen around the origin. Padding counts in total: 20 adds 10 on either
  // side.
  Span across = clip.z != 0 ? Span{clip.x, clip.z + padding.x} : Span{0, screen.x + padding.x};
  Span up = clip.w != 0 ? Span{clip.y, clip.w + padding.y} : Span{0, screen.y + padding.y};
  for (auto& [parent, widgets, rect] : List) {
    if (!parent) continue;
    Vec2 middle = rect.center();
    bool isInside = across.Overlaps({middle.x, rect.width}) && up.Overlaps({middle.y, rect.height});
    if (isInside != parent->activeSelf()) parent->setActive(isInside);
  }
}
