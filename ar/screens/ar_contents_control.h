#pragma once
#include "ar/ar_control.h"
#include "ar/screens/ar_tracked_control.h"
#include "ar/tracking/tracking.h"

// Starts what belongs to a picture when the camera sees it, and stops it when it is lost.
class ARContentsControl : public Component {
 public:
  Ref<PictureTracker> arTrackedImageManager;
  Ref<AR2DVideoView> fullScreenVideoView;
  Ref<Object> arSceneCloseBtn;

  void OnTrackedImagesChanged(const Changes&);
  void OnARData(Ref<ARTrackedControl>, int32_t code);
  Shared<ARTrackedControl::Param> GetParam(Shared<ARControl::Data>) const;

  void whenEnabled() override;
  void whenDisabled() override;
  FIELDS(ARContentsControl, Component, arTrackedImageManager, fullScreenVideoView, arSceneCloseBtn)

 private:
  void Listen(bool);
};
