#pragma once
#include "content/types.h"
#include "ui/sprites.h"
#include "ui/view.h"

// A player's picture, with what marks it. A layout may lack every part but the face.
class Profile : public View, public IWaitable {
 public:
  void UpdateFace(const Shared<DownloadPath>&, bool isAllTexture);  // null: nobody's face, or that of everybody
  void UpdateFaceColor(Color);
  void UpdateTier(int index);  // the frame: 0 usual, 1 chosen
  void UpdateTierColor(Color);
  void UpdateLocking(bool isLocked);
  bool IsLocking() const;
  void UpdateNew(bool isNew);
  void UpdateMajor(bool isMajor);  // it stands for a group with sub-groups
  void UpdateProfileName(const std::string& artist);
  void SetEnalbe(bool isEnabled);

  bool IsDone() const override;  // false while the picture is on its way

  Shared<Texture> faceTexture, allTexture;
  Ref<RawImage> face;
  Ref<SpritesComponent> tierSprites;
  Ref<Image> tier;
  Ref<Object> tierMajor, locking, newItem;
  Ref<Label> profileName;
  float imageWidth = 0, imageHeight = 0;  // of the face; 0: as large as its picture
  FIELDS(Profile, View, faceTexture, allTexture, face, tierSprites, tier, tierMajor, locking, newItem, profileName,
         imageWidth, imageHeight)
};
