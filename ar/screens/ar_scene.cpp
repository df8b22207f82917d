#include "ar/screens/ar_scene.h"

#include "app/background/video_control.h"
#include "app/overlays/fade.h"
#include "app/overlays/loading_indicator.h"
#include "app/popups/popup_root.h"
#include "app/scenes/scene_control.h"
#include "ar/ar_assist.h"
#include "ar/korrimo/vx_ar_control.h"
#include "ar/tracked_image_library.h"
#include "device/audio/bgm_player.h"
#include "ui/screen/two_d_system.h"

COMPONENT(ARView)

static const SceneControl::Factory<ARScene> scene{SCENE_TYPE::AR};

std::weak_ptr<Scene> ARScene::Instance;

Ref<ARView> ARScene::LatestView() {
  auto latest = std::static_pointer_cast<ARScene>(Instance.lock());
  return latest ? latest->sceneView : nullptr;
}

void ARView::OnBack() {
  if (auto studio = korrimo::VXARControl::Instance()) studio->OnCloseBtn();
  DoEvent(EVENT::Back);
}

void ARView::SetTracking(bool isOn) {
  arContentsControl->setEnabled(isOn);
  arTrackedImageManager->setEnabled(isOn);
  arSession->setEnabled(isOn);
  arCamera->setEnabled(isOn);
}

// --- For what runs in it

void ARScene::TurnOffCloseButton() {
  if (auto view = LatestView(); view && view->closeBtn) view->closeBtn->setActive(false);
}
void ARScene::TurnOnCloseButton() {
  if (auto view = LatestView(); view && view->closeBtn) view->closeBtn->setActive(true);
}
void ARScene::StopARForcely() {
  if (auto view = LatestView()) view->SetTracking(false);
}
void ARScene::ProcceedARForcely() {
  if (auto view = LatestView()) view->SetTracking(true);
}

// --- Its way

void ARScene::OnOpen() {
  Instance = SceneControl::SceneInstance();
  sceneView = SceneViewComponent.as<ARView>();
  sceneView->BindEvent(ARView::EVENT::Back, [this](auto&&...) { OnBack(); });
  sceneView->BindEvent(ARView::EVENT::UnSupported, [this](auto&&...) { UnSupported(); });
  // The camera's picture lies below the canvases, where otherwise a film or the stage is.
  if (auto video = VideoControl::Instance()) video->HideDisplay();
  if (auto camera = _2DSystem::Camera()) {
    screenCamera_ = {camera->depth, camera->clears};
    camera->depth = 2;
    camera->clears = false;
  }
  sceneView->Hide();
  BgmPlayer::StopAll();
  LoadingIndicator::Complete();
  Fade::Close();
  SceneControl::IsEnableBackButton = true;
  LoadingData();
}

void ARScene::OnClose() {
  if (sceneView) {  // a reset takes the objects first
    sceneView->RemoveEvent(ARView::EVENT::Back);
    sceneView->RemoveEvent(ARView::EVENT::UnSupported);
  }
  ARTrackedImageInfoRuntimeControl::Close();
  sceneView = nullptr;
  auto camera = _2DSystem::Camera();
  if (!camera || !screenCamera_) return;
  camera->depth = screenCamera_->depth;
  camera->clears = screenCamera_->clears;
}

void ARScene::OnBack() { SetStateOpenScene(SCENE_TYPE::Lobby); }

void ARScene::LoadingData() {
  SetState(STATE::LoadingData);
  sceneView->arCamera->setEnabled(false);
  sceneView->closeBtn->setActive(false);
  ARAssist::OpenPopup([this, alive = Instance] {
    auto self = alive.lock();
    if (!self || !sceneView) return;  // left with the popup open
    auto view = sceneView;
    view->arCamera->setEnabled(true);
    view->closeBtn->setActive(true);
    view->arSession->Reset();
    ARInitializing();
  });
}

void ARScene::ARInitializing() {
  SetState(STATE::ARInitializing);
  sceneView->Show();
  ARTrackedImageInfoRuntimeControl::Open();
  sceneView->arTrackedImageManager->setEnabled(false);
  sceneView->arContentsControl->setEnabled(false);
  auto done = [this, view = sceneView](bool isSucess, std::shared_ptr<PictureLibrary> library) {
    if (!isSucess) return view->OnUnsupportedEvent();
    auto& manager = view->arTrackedImageManager;
    manager->library = std::move(library);
    manager->mostMoving = 1;
    manager->pattern = view->trackedImagePrefab;
    manager->setEnabled(true);
    view->arContentsControl->setEnabled(true);
    SetState(STATE::Done);
  };
  ARTrackedImageInfoRuntimeControl::ARImageInit(sceneView->arTrackedImageManager, done);
}

void ARScene::UnSupported() {
  SetState(STATE::UnSupported);
  sceneView->arCamera->setEnabled(false);
  if (auto popups = PopupRoot::Instance()) popups->ClosePopupForce();
  ARAssist::OpenUnsupportedPopup([this, alive = Instance] {
    auto self = alive.lock();
    if (self && sceneView) OnBack();
  });
}
