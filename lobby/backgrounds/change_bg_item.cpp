/*
 * Loads a background's small picture into the item and resizes it in the callback, if the item
 * still exists.
 */
#include "lobby/backgrounds/change_bg_item.h"

#include "content/managed.h"

COMPONENT(ChangeBgItem)

void ChangeBgItem::UpdateBG(const Shared<DownloadPath>& path, bool) {
  if (!path) return;
  WWWManaged::SetCdnTexture(image, path, nullptr, [self = Ref<ChangeBgItem>(this)](auto&&...) {
    if (self) self->image->object()->setSizeDelta({self->imageWidth, self->imageHeight});
  });
}
