#pragma once
#include "app/scenes/scene_view.h"
#include "ar/screens/ar_contents_control.h"
#include "ar/tracking/tracking.h"

class ARView : public SceneView {
 public:
  enum class EVENT : int32_t { Back, UnSupported };

  Ref<Object> closeBtn;
  Ref<Camera> arCamera;
  Ref<TrackingRun> arSession;
  Ref<PictureTracker> arTrackedImageManager;
  Ref<Object> trackedImagePrefab;  // that stands on each picture
  Ref<ARContentsControl> arContentsControl;

  void OnBack();
  void OnUnsupportedEvent() { DoEvent(EVENT::UnSupported); }
  void SetTracking(bool isOn);  // everything that it takes; off, pictures stay as they are

  FIELDS(ARView, SceneView, closeBtn, arCamera, arSession, arTrackedImageManager, trackedImagePrefab, arContentsControl,
         OnBack)
};
