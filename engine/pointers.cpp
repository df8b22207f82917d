#include "engine/canvas.h"
#include "engine/core.h"
#include "engine/scroll.h"

namespace engine {

int Pointers::dragThreshold = 20;

namespace {

struct Finger {
  int id;
  Vec2 pressedAt;
  Ref<Object> touched;  // what lay under it when it came down
  Ref<Object> pressed;  // who took the press; nobody once a drag has begun elsewhere
  Ref<Object> dragged;  // who took the drag
  bool offered = false;
  bool away = false;  // it has slid off what it pressed
};
std::vector<Finger> fingers;
Ref<Object> selection;

// Every component of the object hears of it, whoever takes it.
bool give(Ref<Object> object, const PointerEvent& event) {
  bool taken = false;
  // A handler may add components, or destroy them with their object.
  for (size_t i = 0; object && i < object->components().size(); ++i) {
    Ref<Component> component = object->components()[i];
    // What is being hidden still has to hear that it is no longer selected.
    if (!component || !(component->active() || event.kind == PointerEvent::Deselect)) continue;
    Core::guard(*component, "pointer", [&] { taken |= component->pointer(event); });
  }
  return taken;
}

// Upwards from an object to the first one that takes it.
Ref<Object> offer(Ref<Object> object, const PointerEvent& event) {
  while (object) {
    Ref<Object> parent = object->parent();
    if (give(object, event)) return object;
    object = parent;
  }
  return {};
}

bool isWithin(Ref<Object> object, Ref<Object> whole) {
  while (object && object != whole) object = object->parent();
  return object && whole;
}

PointerEvent event(PointerEvent::Kind kind, const Finger& finger, const Touch& touch) {
  return {kind, finger.id, touch.position, touch.delta, finger.pressedAt, finger.touched, bool(finger.dragged)};
}

void press(const Touch& touch) {
  Finger finger{touch.id, touch.position, Pointers::under(touch.position), {}, {}};
  // Before anybody else hears of the touch: an edited text is finished when a button reads it.
  if (!isWithin(finger.touched, selection)) Pointers::select({});
  // A list that flies stops under the finger, also when a button in it takes the touch.
  if (auto list = finger.touched ? finger.touched->getInParents<ScrollView>() : nullptr) list->velocity = {};
  finger.pressed = offer(finger.touched, event(PointerEvent::Down, finger, touch));
  if (!finger.pressed) finger.pressed = finger.touched;
  fingers.push_back(finger);
}

void beginDrag(Finger& finger, const Touch& touch) {
  finger.offered = true;
  finger.dragged = offer(finger.touched, event(PointerEvent::BeginDrag, finger, touch));
  if (!finger.dragged || finger.dragged == finger.pressed) return;
  give(finger.pressed, event(PointerEvent::Up, finger, touch));
  finger.pressed = {};
}

void move(Finger& finger, const Touch& touch) {
  // A slider follows at once: it can't be taken for a tap.
  double least = finger.pressed && finger.pressed->get<Slider>() ? 0 : Pointers::dragThreshold;
  if (!finger.offered && length(touch.position - finger.pressedAt) > least) beginDrag(finger, touch);
  if (finger.dragged) {
    give(finger.dragged, event(PointerEvent::Drag, finger, touch));
  } else if (finger.pressed) {
    bool away = !isWithin(Pointers::under(touch.position), finger.pressed);
    if (away != std::exchange(finger.away, away))
      give(finger.pressed, event(away ? PointerEvent::Leave : PointerEvent::Return, finger, touch));
  }
}

void release(const Finger& finger, const Touch& touch) {
  bool clicks = touch.phase == TouchPhase::Ended && isWithin(Pointers::under(touch.position), finger.pressed);
  give(finger.pressed, event(PointerEvent::Up, finger, touch));
  if (clicks) offer(finger.pressed, event(PointerEvent::Click, finger, touch));
  give(finger.dragged, event(PointerEvent::EndDrag, finger, touch));
}

void hear(const Touch& touch) {
  if (touch.phase == TouchPhase::Began) return press(touch);
  auto known = std::find_if(fingers.begin(), fingers.end(), [&](auto& f) { return f.id == touch.id; });
  if (known == fingers.end()) return;
  if (touch.delta != Vec2()) move(*known, touch);
  if (touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Cancelled) return;
  Finger finger = *known;
  fingers.erase(known);
  release(finger, touch);
}

// The innermost list there that scrolls upright, else the innermost of all.
Ref<ScrollView> listAt(Vec2 screen) {
  Ref<ScrollView> found;
  for (auto at = Pointers::under(screen); at; at = at->parent()) {
    auto list = at->get<ScrollView>();
    if (!list || !list->active() || !list->content) continue;
    if (list->vertical) return list;
    if (!found) found = list;
  }
  return found;
}

// Each notch flings the list a little further. It hears of a finger, so that it snaps, or tells where it came to rest,
// as after one.
void turnWheel(Vec2 at, Vec2 notches) {
  constexpr double speed = 240;  // units a second: a notch leads half as far
  constexpr int finger = 1000;   // that no touch has
  auto list = listAt(at);
  if (!list || list->isDragged()) return;
  Vec2 way = list->vertical ? Vec2{0, -notches.y} : Vec2{notches.y - notches.x, 0};
  Vec2 velocity = list->velocity + way * speed;
  PointerEvent event{PointerEvent::BeginDrag, finger, at + way, way, at, list->object(), true};
  give(list->object(), event);
  event.kind = PointerEvent::EndDrag;
  give(list->object(), event);
  if (list) list->velocity = velocity;
}

At touches{At::Input, 0, [] {
             for (size_t i = 0; i < Input::touches().size(); ++i) hear(Input::touches()[i]);
             for (auto& [at, notches] : Core::wheel()) turnWheel(at, notches);
           }};
At reset{At::Reset, 0, [] {
           fingers.clear();
           selection = {};
           Pointers::dragThreshold = 20;
         }};

}  // namespace

Ref<Object> Pointers::under(Vec2 screen) {
  Ref<Graphic> top = graphicAt(screen);
  return top ? top->object() : nullptr;
}

Ref<Object> Pointers::selected() { return selection; }

void Pointers::select(Ref<Object> object) {
  if (object == selection) return;
  Ref<Object> before = std::exchange(selection, object);
  PointerEvent event{PointerEvent::Deselect, -1, {}, {}, {}, {}, false};
  give(before, event);
  event.kind = PointerEvent::Select;
  if (selection == object) give(object, event);  // whoever was left may have selected another
}

}  // namespace engine
