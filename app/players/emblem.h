#pragma once
#include "content/types.h"
#include "ui/view.h"

// Shows the emblem of a group, at a side or corner of its parent.
class Emblem : public View {
 public:
  enum class DIRECTION : int32_t { Center, LeftTop, Left, LeftBottom, Bottom, RightBottom, Right, RightTop, Top };

  Shared<Texture> emblemTexture;  // without an emblem
  Ref<RawImage> emblem;
  DIRECTION direction{};

  void UpdateEmblem(const Shared<DownloadPath>&, DIRECTION);
  void SetPivotAndAnchors(DIRECTION);

  void whenDestroyed() override;
  FIELDS(Emblem, View, emblemTexture, emblem, direction)
};
