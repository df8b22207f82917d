#include "widgets/ui_camera.h"

COMPONENT(UICamera)

namespace {

struct {
  std::vector<Ref<UICamera>> cameras;  // the one with the highest depth first
  std::vector<Ref<UIPanel>> panels;
} state;

}  // namespace

Ref<Camera> UICamera::CachedCamera() { return object()->get<Camera>(); }

Ref<UICamera> UICamera::FindCameraForLayer(int layer) {
  for (auto& camera : state.cameras)
    if (auto view = camera ? camera->CachedCamera() : Ref<Camera>(); view && (view->cullingMask >> layer & 1))
      return camera;
  return {};
}

void UICamera::AddRaycastingPanel(Ref<UIPanel> panel) {
  if (std::find(state.panels.begin(), state.panels.end(), panel) == state.panels.end()) state.panels.push_back(panel);
}
void UICamera::RemoveRaycastingPanel(Ref<UIPanel> panel) { std::erase(state.panels, panel); }

void UICamera::whenCreated() {
  Super::whenCreated();
  auto depth = [](const Ref<UICamera>& c) { return c && c->CachedCamera() ? c->CachedCamera()->depth : INT_MIN; };
  auto place =
      std::find_if(state.cameras.begin(), state.cameras.end(), [&](auto& c) { return depth(c) < depth(this); });
  state.cameras.insert(place, this);
}

void UICamera::whenDestroyed() {
  std::erase(state.cameras, Ref<UICamera>(this));
  Super::whenDestroyed();
}
