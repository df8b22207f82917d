/*
 * Sets the parts of a player's picture one by one: face, frame, colours, marks and name. The face
 * comes by download or from one of two built-in textures, and IsDone reads from the face image
 * whether it is still awaited.
 */
#include "app/players/profile.h"

#include "content/managed.h"

COMPONENT(Profile)

namespace {

void SetActive(const Ref<Object>& mark, bool isActive) {
  if (mark) mark->setActive(isActive);
}

}  // namespace

void Profile::UpdateFace(const Shared<DownloadPath>& path, bool isAllTexture) {
  if (!face) return;
  auto placeholder = isAllTexture ? allTexture : faceTexture;
  if (path) {
    // The picture may arrive when this view is gone, so the callback holds a Ref and tests it
    // before it sets the size.
    WWWManaged::SetCdnTexture(face, path, placeholder, [self = Ref<Profile>(this)](bool, const Shared<Texture>&) {
      if (self && self->imageWidth > 0 && self->imageHeight > 0)
        self->face->object()->setSizeDelta({self->imageWidth, self->imageHeight});
    });
    return;
  }
  WWWManaged::SetTexture(face, placeholder);
  // The texture for nobody's face keeps the size that the image has; only the one for everybody is
  // resized.
  if (!isAllTexture) return;
  if (imageWidth > 0 && imageHeight > 0)
    face->object()->setSizeDelta({imageWidth, imageHeight});
  else
    face->setNativeSize();
}

void Profile::UpdateFaceColor(Color color) {
  if (face) face->color = color;
}

void Profile::UpdateTier(int index) {
  auto frame = tier && tierSprites ? tierSprites->GetSprite(index) : nullptr;
  // An index without a sprite leaves the former frame in place.
  if (!frame) return;
  tier->sprite = frame;
  tier->setNativeSize();
}

void Profile::UpdateTierColor(Color color) {
  if (tier) tier->color = color;
}

void Profile::UpdateLocking(bool isLocked) { SetActive(locking, isLocked); }
bool Profile::IsLocking() const { return locking && locking->activeSelf(); }
void Profile::UpdateNew(bool isNew) { SetActive(newItem, isNew); }
void Profile::UpdateMajor(bool isMajor) { SetActive(tierMajor, isMajor); }

void Profile::UpdateProfileName(const std::string& artist) {
  if (profileName) profileName->text = artist;
}

void Profile::SetEnalbe(bool isEnabled) {
  // Disabled means an alpha of 51/255, which is 0.2. Both tints replace whatever UpdateFaceColor
  // and UpdateTierColor set before.
  Color tint{1, 1, 1, isEnabled ? 1 : 51 / 255.f};
  UpdateFaceColor(tint);
  UpdateTierColor(tint);
  SetActive(object()->find("Press"), isEnabled);
}

bool Profile::IsDone() const { return !IsActivate() || !face || face->enabled(); }
