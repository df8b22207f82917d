#pragma once
#include "content/types.h"
#include "ui/view.h"

// A player's picture in its frame.
class Profile : public View {
 public:
  void UpdateFace(const Shared<DownloadPath>&, bool isAllTexture);  // null: nobody's face

  Ref<RawImage> face;
  FIELDS(Profile, View, face)
};
