#pragma once
#include "app/scenes/scene_view.h"
#include "carddata/space/space_controller.h"
#include "content/types.h"

// A card in its space, for a phone that is held upright. The card is a window: one camera sees the card, another one
// what lies behind it. A finger turns the card, and the space follows a little.
class CardDetailView : public SceneView {
 public:
  enum class EVENT : int32_t { Back };
  enum class Result : int32_t { None, Success, Fail };

  struct Params {
    Shared<DownloadPath> gradePath, artistPath, spacePath;  // the frame, the artist cut out, the space
    bool isRCard = false, isPrism = false;
    Vec3 artistPosition, artistScale;
    Color32 backgroundColor;
    DateTime (*timeFunc)() = nullptr;  // by which the space changes
  };

  Ref<Camera> cardCamera, spaceCamera, blurredCamera;  // the last one sees the space as if it were far away
  Ref<Object> card, spaceParent;
  Ref<RawImage> picture;                        // what the camera of the card sees
  Ref<SpriteRenderer> window, frame, backdrop;  // on the card, around it, and behind it
  Ref<Object> rGradeEffect, prismEffect;
  Ref<Object> leftClose, leftOk, rightClose, rightOk;  // for the two ways to hold the phone
  Ref<Animation> spaceAnimation;                       // covers the card while the space changes
  bool isCinema = false;                               // the card can't be turned
  float spacePositionValue = 0.1f, rotationLimitAngle = 35, rotationSpeed = 0.05f, cardCameraBasicFov = 60;
  std::string bundleNameAndroid = "_android.abd";  // how the names of bundles end

  // --- Each load by itself: what it came to.
  Result isSuccessLoadGrade = Result::None, isSuccessLoadArtist = Result::None, isSuccessLoadSpace = Result::None;

  void SetTexture(const Params&);  // loads all
  void SetSpace();                 // loads the space again; the old one stays until then
  void SetCameraRotate();
  void SetCardCameraFov();
  void SetButtonRotate();
  void ClearResources();

  void Show() override;
  void Hide() override;
  void OnDrag(const PointerEvent&);  // turns the card
  void OnBack(Ref<Object> button);

  bool pointer(const PointerEvent&) override;
  void whenCreated() override;
  void eachFrame() override;
  void eachFrameLate() override;
  FIELDS(CardDetailView, SceneView, cardCamera, spaceCamera, blurredCamera, card, spaceParent, picture, window, frame,
         backdrop, rGradeEffect, prismEffect, leftClose, leftOk, rightClose, rightOk, spaceAnimation, isCinema,
         spacePositionValue, rotationLimitAngle, rotationSpeed, cardCameraBasicFov, bundleNameAndroid, SetSpace, OnBack)

 private:
  std::optional<Params> params_;
  Shared<Texture> artist_;
  Ref<Object> space_;
  Vec3 dragAxis_{0, -1, 0};
  TaskHandle change_;      // waits for the next variant
  bool isChanged_ = true;  // the cameras draw anew
  Vec3 turn_;              // of the card, when they drew last

  Task LoadSpace();
  void ShowArtist();
  void RefreshVariant();
  Task AwaitChange(DateTime until);
};
