/*
 * Shows or hides a scene's collected canvases through their groups' alpha and touch, so that
 * hidden ones stay enabled.
 */
#include "app/scenes/scene_view.h"

COMPONENT(SceneView)

namespace {

void SetVisible(const std::vector<Ref<Canvas>>& canvases, bool isVisible) {
  for (auto& canvas : canvases) {
    if (!canvas) continue;
    if (auto group = canvas->object()->get<CanvasGroup>()) {
      group->alpha = isVisible ? 1 : 0;
      group->touchable = isVisible;
    } else {
      // Without a group there is no alpha to set, so the canvas itself goes off.
      canvas->setEnabled(isVisible);
    }
  }
}

}  // namespace

void SceneView::CollectCanvases() { canvases = object()->allInChildren<Canvas>(); }
void SceneView::ShowCanvases() { SetVisible(canvases, true); }
void SceneView::HideCanvases() { SetVisible(canvases, false); }
