#pragma once
#include "ui/view.h"

// On the root object of a scene that stands on canvases.
class SceneView : public View {
 public:
  std::vector<Ref<Canvas>> canvases;

  const std::vector<Ref<Canvas>>& Canvases() const { return canvases; }
  Ref<Canvas> FirstCanvas() const { return canvases.empty() ? Ref<Canvas>() : canvases.front(); }
  void CollectCanvases();  // all active ones below it
  void ShowCanvases();
  void HideCanvases();  // out of sight and out of reach; they keep their clips and tasks

  FIELDS(SceneView, View, canvases)
};
