/*
 * Turns fingers and simulated touches into messages such as OnPress, OnDrag and OnClick for the
 * objects under them. In a frame the handling camera fits its view, frees touches whose finger is
 * gone and finds an entry for a finger. Raycast then asks the cameras from the highest depth down
 * what lies there, and ProcessTouch leads the entry through Press, Move and Release. Messages go
 * out in the middle of this, so receivers can read currentTouch and currentCamera, and can call
 * back in.
 */
#include "widgets/ui_camera.h"

#include "widgets/ui_root.h"
#include "widgets/widget_position.h"

COMPONENT(UICamera)

namespace {

constexpr int32_t leftMouse = -1;

// Shared by all cameras, so touches and the selection outlast a change of the handling camera.
struct {
  std::vector<Ref<UICamera>> cameras;  // the one with the highest depth first
  std::vector<Ref<UIPanel>> panels;
  std::array<UICamera::MouseOrTouch, 10> touches;
  Ref<Object> selected;
  std::vector<RayHit> hits;  // keeps its storage

  struct {
    UICamera::MouseOrTouch touch{-200};
    bool isDue = false, isNew = false;
    int32_t remainFrameCount = 0;
  } custom;
} state;

}  // namespace

// --- The cameras.

Ref<Camera> UICamera::CachedCamera() { return object()->get<Camera>(); }

Ref<UICamera> UICamera::EventHandler() {
  for (auto& camera : state.cameras)
    if (camera && camera->active()) return camera;
  return {};
}

Ref<Camera> UICamera::MainCamera() {
  auto handler = EventHandler();
  return handler ? handler->CachedCamera() : Ref<Camera>();
}

Ref<UICamera> UICamera::FindCameraForLayer(int layer) {
  for (auto& camera : state.cameras)
    if (auto view = camera ? camera->CachedCamera() : Ref<Camera>(); view && (view->cullingMask >> layer & 1))
      return camera;
  return {};
}

void UICamera::whenCreated() {
  Super::whenCreated();
  useMouse = useKeyboard = useController = false;  // as on a phone: the engine's fingers are all that it has
  // Equal depths keep the order of creation, and a camera without a Camera goes last. The list is
  // not sorted again when a depth changes later.
  auto depth = [](const Ref<UICamera>& c) { return c && c->CachedCamera() ? c->CachedCamera()->depth : INT_MIN; };
  auto place =
      std::find_if(state.cameras.begin(), state.cameras.end(), [&](auto& c) { return depth(c) < depth(this); });
  state.cameras.insert(place, this);
}

void UICamera::whenDestroyed() {
  std::erase(state.cameras, Ref<UICamera>(this));
  Super::whenDestroyed();
}

// --- What lies under a touch.

void UICamera::AddRaycastingPanel(Ref<UIPanel> panel) {
  if (std::find(state.panels.begin(), state.panels.end(), panel) == state.panels.end()) state.panels.push_back(panel);
}
void UICamera::RemoveRaycastingPanel(Ref<UIPanel> panel) { std::erase(state.panels, panel); }

namespace {

bool Shows(const Camera& camera, Vec2 screen) {
  Vec2 p{screen.x / Screen::width(), screen.y / Screen::height()};
  auto& view = camera.viewport;
  return p.x >= view.xMin() && p.y >= view.yMin() && p.x <= view.xMax() && p.y <= view.yMax();
}

// A panel whose clip area was missed takes no touches, nor does any panel inside it.
bool IsCutOff(const Object& object) {
  auto panel = object.getInParents<UIPanel>();
  while (panel) {
    if (panel->active() && !panel->isHit) return true;
    auto above = panel->object()->parent();
    panel = above ? above->getInParents<UIPanel>() : Ref<UIPanel>();
  }
  return false;
}

// Its place in the order of drawing: the largest lies on top.
std::tuple<int, int, int32_t, int32_t> DrawingPlace(const Object& object) {
  auto widget = object.getInChildren<UIWidget>();
  auto panel = widget ? widget->Panel() : Ref<UIPanel>();
  auto call = panel ? panel->FindDrawCallByMaterial(widget->GetMaterial()) : Ref<UIDrawCall>();
  if (!call) return {INT_MIN, 0, 0, 0};
  return {call->material->queue, call->object()->get<MeshRenderer>()->order, widget->depth,
          panel->Widgets().IndexOf(widget)};
}

const RayHit* Topmost(const std::vector<RayHit>& hits) {  // nearest first
  constexpr double sameDepth = 1e-6;
  const RayHit* top = nullptr;
  for (auto& hit : hits) {
    // Hits come nearest first, so one clearly behind the best ends the search: of distances 5, 5
    // and 7, only the first two compete. A hit that is cut off sets no depth, so one behind it can
    // win.
    if (top && hit.distance > top->distance + sameDepth) break;
    if (IsCutOff(*hit.object)) continue;
    if (!top || DrawingPlace(*hit.object) > DrawingPlace(*top->object)) top = &hit;
  }
  return top;
}

}  // namespace

std::optional<RayHit> UICamera::Raycast(Vec2 inPos) {
  for (auto& camera : state.cameras) {
    auto view = camera && camera->active() ? camera->CachedCamera() : Ref<Camera>();
    if (!view) continue;
    // Set before the tests, so it stays on the last camera tried even when nothing is hit.
    currentCamera = view;
    if (!Shows(*view, inPos)) continue;
    Vec3 p = view->toWorld(inPos);
    // The marks must belong to this camera's point before Topmost reads them through IsCutOff; the
    // one point serves as all four corners.
    for (auto& panel : state.panels)
      if (panel) panel->isHit = panel->clipping == UIDrawCall::None || panel->IsVisible({p, p, p, p});
    raycastAll(state.hits, *view, inPos, view->cullingMask & camera->eventReceiverMask, camera->rangeDistance);
    if (auto hit = Topmost(state.hits)) return *hit;
  }
  return {};
}

void UICamera::SeeWhatLiesUnder(MouseOrTouch& touch) {
  auto hit = Raycast(touch.pos);
  // A miss keeps the former `lastHit`, while `current` falls back to a substitute that may be
  // null.
  if (hit) lastHit = *hit;
  touch.current = hit ? hit->object : fallThrough ? fallThrough : genericEventHandler;
  lastTouchPosition = touch.pos;
}

// --- A frame.

void UICamera::eachFrame() {
  Super::eachFrame();
  if (!HandlesEvents()) return;
  FitView();
  current = this;
  if (AllowUseMouse()) ProcessMouse();
  if (AllowUseTouch())
    ProcessTouches();
  else
    wasProcessing_ = false, NoteLostTouches();
  ProcessKeys();
  if (AllowUseMouse() || AllowUseTouch()) ProcessCustomInput();
  current = nullptr;
}

// The root's widgets stand in a world that is 2 units high for so many of them as its active height says.
void UICamera::FitView() {
  double width = Screen::width(), height = Screen::height();
  auto root = UIRoot::List().empty() ? Ref<UIRoot>() : UIRoot::List().front();
  View now{width, height, root ? root->ActiveHeight() : height};
  if (std::exchange(view_, now) == now) return;
  // The larger ratio makes the whole manual area fit: 1000 by 600 on a screen of 1000 by 800 with
  // 600 units gives max(1, 0.75) * 800 / 600, about 1.33.
  if (ManualWidth && ManualHeight && CachedCamera())
    CachedCamera()->size = std::max(ManualWidth / width, ManualHeight / height) * height / now.unitsHigh;
  WidgetPosition::Update();
}

// --- Touches.

std::optional<int32_t> UICamera::IdOf(const Touch& finger) const {
  if (allowMultiTouch) return finger.id;
  return finger.id == 0 ? std::optional(1) : std::nullopt;
}

UICamera::MouseOrTouch* UICamera::GetTouch(const Touch& finger) {
  auto id = IdOf(finger);
  if (!id) return nullptr;
  // A finger keeps its entry while it is in use. A new one takes the first free entry, and with
  // none free it is ignored.
  for (auto& touch : state.touches)
    if (touch.use && touch.id == id) return &touch;
  for (auto& touch : state.touches) {
    if (touch.use) continue;
    touch = MouseOrTouch(*id);
    touch.finger = finger.id;
    touch.use = true;
    // A finger already down when listening resumes is no press; with nothing pressed, it drags and
    // clicks nothing until it lifts.
    touch.touchBegan = !isResumed_ || finger.phase == TouchPhase::Began;
    return &touch;
  }
  return nullptr;
}

void UICamera::ProcessTouches() {
  // True only in the first frame after a pause. Lost touches go before the loop, else a new finger
  // with an old id would continue the old press.
  isResumed_ = !std::exchange(wasProcessing_, true);
  FreeLostTouches();
  for (auto& finger : Input::touches()) {
    auto touch = GetTouch(finger);
    if (!touch) continue;
    bool pressed = std::exchange(touch->touchBegan, false);
    // The entry holds no earlier position of this finger at a press, so the movement begins at
    // zero.
    touch->delta = pressed ? Vec2() : finger.position - touch->pos;
    touch->pos = finger.position;
    SeeWhatLiesUnder(*touch);
    bool released = finger.phase == TouchPhase::Ended || finger.phase == TouchPhase::Cancelled;
    ProcessTouch(*touch, pressed, released);
    if (released) touch->use = false;
  }
}

// A finger that lifts while nobody listens tells nothing, and its id goes to the next one.
void UICamera::NoteLostTouches() {
  for (auto& touch : state.touches) {
    auto& fingers = Input::touches();
    auto finger = std::find_if(fingers.begin(), fingers.end(), [&](auto& f) { return f.id == touch.finger; });
    // The mark stays once set, even if the id is seen again. A change of allowMultiTouch also
    // loses a touch, since its id no longer fits.
    touch.isLost |= finger == fingers.end() || finger->phase == TouchPhase::Began || IdOf(*finger) != touch.id;
  }
}

void UICamera::FreeLostTouches() {
  NoteLostTouches();
  for (auto& touch : state.touches) {
    if (!touch.use || !touch.isLost) continue;
    LetGo(touch);
    touch.use = false;
  }
}

// --- Simulated ones.

void UICamera::SetCustomInput(Ref<Object> object, int32_t frameCount) {
  auto camera = object ? FindCameraForLayer(object->layer) : Ref<UICamera>();
  if (camera) SetCustomInput(camera->CachedCamera()->toScreen(object->position()), frameCount);
}

void UICamera::SetCustomInput(Vec2 pos, int32_t frameCount) {
  auto& custom = state.custom;
  // A simulated press that is still held ends first, so its object hears the release.
  LetGo(custom.touch);
  custom.touch.pos = pos;
  custom.isDue = custom.isNew = true;
  custom.remainFrameCount = frameCount;
}

void UICamera::ProcessCustomInput() {
  auto& custom = state.custom;
  if (!custom.isDue) return;
  // A count of 3 presses in the first frame and releases in the third; 1 or less does both in one.
  custom.remainFrameCount = std::max(0, custom.remainFrameCount - 1);
  bool pressed = std::exchange(custom.isNew, false), released = custom.remainFrameCount == 0;
  custom.isDue = !released;
  SeeWhatLiesUnder(custom.touch);
  ProcessTouch(custom.touch, pressed, released);
}

// --- Telling the objects.

void UICamera::Notify(Ref<Object> object, std::string_view funcName, const Value& value) {
  if (object) object->send(funcName, value);
  if (genericEventHandler && genericEventHandler != object) genericEventHandler->send(funcName, value);
}

Ref<Object> UICamera::SelectedObject() { return state.selected; }

void UICamera::SetSelectedObject(Ref<Object> object) {
  if (state.selected == object) return;
  auto before = current;
  auto tell = [](const Ref<Object>& changed, bool isSelected) {
    if (!changed) return;
    current = FindCameraForLayer(changed->layer);
    Notify(changed, "OnSelect", isSelected);
  };
  tell(std::exchange(state.selected, object), false);
  tell(object, true);
  current = before;
}

void UICamera::ProcessTouch(MouseOrTouch& touch, bool pressed, bool released) {
  currentTouch = &touch;
  currentTouchID = touch.id;
  // The ray has just set currentCamera for what lies under the finger now; a held touch goes back
  // to the camera of its press.
  if (pressed)
    touch.pressedCam = currentCamera;
  else if (touch.pressed)
    currentCamera = touch.pressedCam;

  if (pressed)
    Press(touch);
  else if (touch.pressed && touch.delta != Vec2())
    Move(touch);
  if (released) Release(touch);
  currentTouch = nullptr;
}

void UICamera::Press(MouseOrTouch& touch) {
  touch.pressed = touch.current;
  // Set before OnPress, so the receiver can change it through currentTouch and have it count.
  touch.clickNotification = ClickNotification::Always;
  touch.totalDelta = {};
  touch.dragStarted = false;
  Notify(touch.pressed, "OnPress", true);
  if (touch.pressed != SelectedObject()) SetSelectedObject({});
}

double UICamera::DragThreshold(const MouseOrTouch& touch) const {
  return touch.id == leftMouse ? mouseDragThreshold : touchDragThreshold;
}
double UICamera::ClickThreshold(const MouseOrTouch& touch) const {
  return touch.id == leftMouse ? mouseClickThreshold : std::max(touchClickThreshold, Screen::height() / 10.0f);
}

void UICamera::Move(MouseOrTouch& touch) const {
  touch.totalDelta = touch.totalDelta + touch.delta;
  double moved = length(touch.totalDelta);
  // With a threshold of 40, steps of 30 and 20 in one direction send nothing at first, then one
  // OnDrag of 50.
  if (!touch.dragStarted) {
    if (moved <= DragThreshold(touch)) return;
    touch.dragStarted = true;
    touch.delta = touch.totalDelta;  // what was held back so far comes at once
  }
  // Read before OnDrag, so a receiver cannot bring back a click already denied; it stays denied
  // until the next press.
  bool isDenied = touch.clickNotification == ClickNotification::None;
  Notify(touch.pressed, "OnDrag", touch.delta);
  bool isTooFar = touch.clickNotification == ClickNotification::BasedOnDelta && moved > ClickThreshold(touch);
  if (isDenied || isTooFar) touch.clickNotification = ClickNotification::None;
}

void UICamera::Release(MouseOrTouch& touch) const {
  if (auto object = touch.pressed) {
    bool isHidden = !object->activeSelf();  // only active ones react in full
    if (isHidden) object->setActive(true);
    Notify(object, "OnPress", false);
    // The receiver may have destroyed the object, hence the second test.
    if (isHidden && object) object->setActive(false);

    bool clicks = touch.clickNotification != ClickNotification::None;
    // A short movement counts as a release on the object even when that slid away from under the
    // finger. With the click denied, a release on the object still selects it.
    if (touch.pressed == touch.current || (clicks && length(touch.totalDelta) < DragThreshold(touch))) {
      if (std::exchange(state.selected, touch.pressed) != touch.pressed) Notify(touch.pressed, "OnSelect", true);
      if (clicks) Notify(touch.pressed, "OnClick");
      if (clicks) touch.clickTime = Time::unscaledNow();
    } else {
      Notify(touch.current, "OnDrop", touch.pressed);
    }
  }
  touch.dragStarted = false;
  touch.pressed = nullptr;
}

// Ends a press without a click.
void UICamera::LetGo(MouseOrTouch& touch) {
  if (!touch.pressed) return;
  // A receiver handling another touch can get here through SetCustomInput, so its current touch is
  // put back afterwards.
  auto before = std::pair(currentTouch, currentTouchID);
  currentTouch = &touch;
  currentTouchID = touch.id;
  // Emptied before the message goes out, so a receiver that gets back here does not end the press
  // twice.
  Notify(std::exchange(touch.pressed, nullptr), "OnPress", false);
  std::tie(currentTouch, currentTouchID) = before;
}
