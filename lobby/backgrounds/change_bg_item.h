#pragma once
#include "content/types.h"
#include "ui/view.h"

// The small picture of a background that can be chosen.
class ChangeBgItem : public View {
 public:
  void UpdateBG(const Shared<DownloadPath>&, bool isAllTexture = false);

  Ref<RawImage> image;
  float imageWidth = 0, imageHeight = 0;
  FIELDS(ChangeBgItem, View, image, imageWidth, imageHeight)
};
