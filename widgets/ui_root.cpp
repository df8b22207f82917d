/*
 * Keeps the lists of roots and panels, fits the trees to the screen and opens the panels' frame.
 * On each frame a root first corrects its own scale from the active height, then sets the panels
 * that belong to it to `Ready`. Broadcasts go out through the same list of roots.
 */
#include "widgets/ui_root.h"

#include "foundation/log.h"
#include "widgets/ui_camera.h"

COMPONENT(UIRoot)

namespace {

struct {
  std::vector<Ref<UIRoot>> roots;
  std::vector<Ref<UIPanel>> panels;
} state;

}  // namespace

const std::vector<Ref<UIRoot>>& UIRoot::List() { return state.roots; }
const std::vector<Ref<UIPanel>>& UIRoot::Panels() { return state.panels; }

void UIRoot::AddPanel(UIPanel& panel) {
  if (std::find(state.panels.begin(), state.panels.end(), &panel) == state.panels.end()) state.panels.push_back(&panel);
  UICamera::AddRaycastingPanel(&panel);
}

void UIRoot::RemovePanel(UIPanel& panel) {
  UICamera::RemoveRaycastingPanel(&panel);
  std::erase(state.panels, &panel);
}

void UIRoot::Broadcast(std::string_view name) {
  // Goes through a copy, since a receiver may create or destroy roots and so change the list
  // during the loop.
  for (auto& root : std::vector(state.roots))
    if (root) root->object()->send(name, {}, true);
}

void UIRoot::Broadcast(std::string_view name, const Value& param) {
  if (std::holds_alternative<std::monostate>(param))
    return DebugX::LogError("UIRoot.Broadcast: {0} can't be sent with a null parameter", name);
  for (auto& root : std::vector(state.roots))
    if (root) root->object()->send(name, param, true);
}

// The limits come before the mode. With the defaults a screen 1200 pixels high gives 1080, and one
// of 720 gives 720, or 800 if `automatic` is off.
int32_t UIRoot::ActiveHeight() const {
  int32_t height = std::max(2, Screen::height());
  if (height < minimumHeight) return minimumHeight;
  if (height > maximumHeight) return maximumHeight;
  return automatic ? height : manualHeight;
}

double UIRoot::PixelSizeAdjustment() const { return double(ActiveHeight()) / std::max(2, Screen::height()); }

void UIRoot::whenCreated() {
  Super::whenCreated();
  state.roots.push_back(this);
}

void UIRoot::eachFrame() {
  Super::eachFrame();
  if (ActiveHeight() != 0) Scale(2.0 / ActiveHeight());
  for (auto& panel : state.panels)
    if (panel && panel->Root() == this) panel->SetUpdateState(UIPanel::Ready);
}

// The size counts in the world. Scenes that stand on a canvas are scaled on narrow screens, and that is taken off here.
void UIRoot::Scale(double inWorld) {
  constexpr double rounding = 1e-9;
  double own = object()->localScale().x, seen = length(object()->toWorld().direction({1, 0, 0}));
  // What the parents contribute: a local scale of 0.005 seen as 0.0025 gives 0.5, so a wanted
  // 0.0025 needs 0.005 here. A scale of 0 tells nothing, and 1 is taken.
  double above = own != 0 && seen != 0 ? seen / std::abs(own) : 1;
  double scale = inWorld / above;
  // Rounding errors alone must not write the scale anew in every frame.
  Vec3 off = object()->localScale() - Vec3(scale, scale, scale);
  if (length(off) > rounding * scale) object()->setLocalScale({scale, scale, scale});
}

void UIRoot::whenDestroyed() {
  std::erase(state.roots, Ref<UIRoot>(this));
  Super::whenDestroyed();
}
