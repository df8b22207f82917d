#include "engine/canvas.h"
#include "engine/core.h"

// How groups and fitters find their sizes. Widths come first, because the height of a text depends on its width. Each
// time sizes are asked for from the leaves up, and then given from the root down.
namespace engine {

COMPONENT(LayoutGroup)
COMPONENT(ContentFitter)

namespace {

enum Axis { Across, Up };
double part(Axis axis, Vec2 v) { return axis == Across ? v.x : v.y; }
double length(Axis axis, const Object& o) { return axis == Across ? o.rect().width : o.rect().height; }

template <class T>
const T* enabled(const Object& o) {
  auto found = o.get<T>().get();
  return found && found->enabled() ? found : nullptr;
}

void setLength(Axis axis, Object& o, double wanted) {
  Vec2 size = o.sizeDelta();
  (axis == Across ? size.x : size.y) += wanted - length(axis, o);
  o.setSizeDelta(size);
}

// --- Groups.

template <class F>
void forActiveChildren(const Object& o, F each) {
  for (auto& child : o.children())
    if (child->activeSelf() && child->isLayout()) each(*child);
}

int activeChildren(const Object& o) {
  int count = 0;
  forActiveChildren(o, [&](const Object&) { ++count; });
  return count;
}

double paddingAlong(Axis axis, const LayoutGroup& g) {
  return axis == Across ? g.padding.x + g.padding.z : g.padding.y + g.padding.w;
}

Vec2 cellOf(const LayoutGroup& g) {
  if (g.cell.x > 0 && g.cell.y > 0) return g.cell;
  Vec2 first;
  forActiveChildren(*g.object(), [&](const Object& child) {
    if (first == Vec2{}) first = {child.rect().width, child.rect().height};
  });
  return {g.cell.x > 0 ? g.cell.x : first.x, g.cell.y > 0 ? g.cell.y : first.y};
}

int columnsOf(const LayoutGroup& g) {
  if (g.columns > 0) return g.columns;
  double room = g.object()->rect().width - paddingAlong(Across, g) + g.spacing.x;
  return std::max(1, int((room + 1e-6) / std::max(cellOf(g).x + g.spacing.x, 1.0)));
}

bool isMain(Axis axis, const LayoutGroup& g) {  // children stand one after the other along it
  return g.kind == (axis == Across ? LayoutGroup::Row : LayoutGroup::Column);
}

double contentLength(Axis axis, const LayoutGroup& g) {
  const Object& o = *g.object();
  int count = activeChildren(o);
  if (count == 0) return 0;
  double spacing = part(axis, g.spacing), sum = 0, largest = 0;
  if (g.kind == LayoutGroup::Grid) {
    int columns = columnsOf(g), lines = axis == Across ? std::min(columns, count) : (count + columns - 1) / columns;
    return lines * (part(axis, cellOf(g)) + spacing) - spacing;
  }
  forActiveChildren(o, [&](const Object& child) {
    sum += length(axis, child);
    largest = std::max(largest, length(axis, child));
  });
  return isMain(axis, g) ? sum + spacing * (count - 1) : largest;
}

// `from`: of the child's left side from the group's left side, or of its upper one from the upper one. A hidden child
// stays hidden, and appears at its place when it is shown.
void place(Axis axis, const Object& group, Object& child, double from) {
  constexpr double away = 1100000;
  Vec3 now = child.localPosition(), to = now;
  if (axis == Across)
    to.x = group.rect().x + from - child.rect().x + (now.x >= hiddenFrom ? away : 0);
  else
    to.y = group.rect().yMax() - from - child.rect().yMax() + (now.y >= hiddenFrom ? away : 0);
  child.setLocalPosition(to);
}

void arrange(Axis axis, const LayoutGroup& g) {
  const Object& o = *g.object();
  double room = length(axis, o) - paddingAlong(axis, g), begin = axis == Across ? g.padding.x : g.padding.w;
  double share = (axis == Across ? g.align % 3 : g.align / 3) / 2.0;
  double at = begin + (room - contentLength(axis, g)) * share;
  if (g.kind == LayoutGroup::Grid) {
    int columns = columnsOf(g), index = 0;
    double cell = part(axis, cellOf(g));
    forActiveChildren(o, [&](Object& child) {
      setLength(axis, child, cell);
      place(axis, o, child, at + (axis == Across ? index % columns : index / columns) * (cell + part(axis, g.spacing)));
      ++index;
    });
    return;
  }
  forActiveChildren(o, [&](Object& child) {
    if (isMain(axis, g)) {
      place(axis, o, child, at);
      at += length(axis, child) + part(axis, g.spacing);
    } else {
      if (g.stretch) setLength(axis, child, room);
      place(axis, o, child, begin + (room - length(axis, child)) * share);
    }
  });
}

// --- Trees.

double preferredLength(Axis axis, const Object& o) {
  if (auto group = enabled<LayoutGroup>(o)) return contentLength(axis, *group) + paddingAlong(axis, *group);
  if (auto label = enabled<Label>(o)) return axis == Across ? label->preferredWidth() : label->preferredHeight();
  if (auto graphic = enabled<Graphic>(o)) return part(axis, graphic->nativeSize());
  return length(axis, o);
}

void fitFromLeaves(Axis axis, Object& o) {
  forActiveChildren(o, [&](Object& child) { fitFromLeaves(axis, child); });
  auto fitter = enabled<ContentFitter>(o);
  if (fitter && (axis == Across ? fitter->width : fitter->height)) setLength(axis, o, preferredLength(axis, o));
}

void arrangeFromRoot(Axis axis, Object& o) {
  if (auto group = enabled<LayoutGroup>(o)) arrange(axis, *group);
  forActiveChildren(o, [&](Object& child) { arrangeFromRoot(axis, child); });
}

// Everything that the layout of a group or fitter depends on, as one number that is cheap to compare.
struct Sum {
  uint64_t value = 14695981039346656037u;
  void add(uint64_t part) { value = (value ^ part) * 1099511628211u, value ^= value >> 32; }
  void add(double part) { add(std::bit_cast<uint64_t>(part)); }
  void add(Vec2 v) { add(v.x), add(v.y); }
  void addSize(const Object& o) { add(o.rect().width), add(o.rect().height); }
};

uint64_t sumOf(const LayoutGroup& g) {
  Sum sum;
  sum.addSize(*g.object());
  for (int i : {int(g.kind), int(g.align), int(g.stretch), g.columns}) sum.add(uint64_t(i));
  sum.add(g.spacing), sum.add(g.cell), sum.add(Vec2{g.padding.x, g.padding.y}), sum.add(Vec2{g.padding.z, g.padding.w});
  forActiveChildren(*g.object(), [&](const Object& child) {
    sum.add(uint64_t(child.slot()) << 32 | child.generation());
    sum.addSize(child);
  });
  return sum.value;
}

uint64_t sumOf(const ContentFitter& f) {
  Sum sum;
  sum.addSize(*f.object());
  sum.add(f.width ? preferredLength(Across, *f.object()) : -1);
  sum.add(f.height ? preferredLength(Up, *f.object()) : -1);
  return sum.value;
}

void remember(const Object& o) {
  if (auto group = o.get<LayoutGroup>()) group->laidOut = sumOf(*group);
  if (auto fitter = o.get<ContentFitter>()) fitter->laidOut = sumOf(*fitter);
  forActiveChildren(o, remember);
}

void layOut(Object& top) {
  for (Axis axis : {Across, Up}) {
    fitFromLeaves(axis, top);
    arrangeFromRoot(axis, top);
  }
  remember(top);
}

template <class T>
bool layOutChanged() {
  bool any = false;
  for (size_t i = 0; i < T::active.size(); ++i)
    if (auto part = T::active[i]; part->laidOut != sumOf(*part)) {
      rebuildLayout(part->object());
      any = true;
    }
  return any;
}

void layOutAllChanged() {
  constexpr int most = 4;  // a tree may give another one below it a new size
  for (int i = 0; i < most; ++i) {
    bool groups = layOutChanged<LayoutGroup>(), fitters = layOutChanged<ContentFitter>();
    if (!groups && !fitters) return;
  }
}
At beforeDrawing{At::Layout, 1, layOutAllChanged};

}  // namespace

void rebuildLayout(Ref<Object> object) {
  if (!object) return;
  auto top = object;
  for (auto above = top->parent(); above && (enabled<LayoutGroup>(*above) || enabled<ContentFitter>(*above));
       above = above->parent())
    top = above;
  layOut(*top);
}

void ContentFitter::fit() { layOut(*object()); }

}  // namespace engine
