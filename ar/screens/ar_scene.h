#pragma once
#include "app/scenes/scene.h"
#include "ar/screens/ar_view.h"

// Looks through the camera for pictures that come alive.
class ARScene : public Scene {
 public:
  enum class STATE : int32_t { LoadingData, Wait, ARInitializing, UnSupported, Done };

  // --- Of the scene that was opened last; nothing happens once it is gone.
  static void TurnOffCloseButton(), TurnOnCloseButton();
  static void StopARForcely(), ProcceedARForcely();

  void OnOpen() override;
  void OnClose() override;
  void OnBack() override;

 private:
  static std::weak_ptr<Scene> Instance;
  static Ref<ARView> LatestView();
  Ref<ARView> sceneView;
  struct ScreenCamera {
    int depth;
    bool clears;
  };
  std::optional<ScreenCamera> screenCamera_;  // as it was before

  void LoadingData();
  void ARInitializing();
  void UnSupported();
};
