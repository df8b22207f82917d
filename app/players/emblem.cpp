/*
 * Puts a group's emblem, or the substitute texture when there is no path, into an image, and
 * aligns that image with a side or corner of its parent.
 */
#include "app/players/emblem.h"

#include "content/start/url_sizes.h"
#include "ui/ui_extension.h"

void Emblem::UpdateEmblem(const Shared<DownloadPath>& path, DIRECTION side) {
  if (emblem && path) {
    URLsControl::SetCdnTexture(emblem, path, emblemTexture);
  } else if (emblem) {
    emblem->texture = emblemTexture;
    emblem->setNativeSize();
  }
  SetPivotAndAnchors(side);
}

void Emblem::SetPivotAndAnchors(DIRECTION side) {
  // Indexed by DIRECTION, so both must keep the same order: RightTop is 7 and gives {1, 1}.
  constexpr Vec2 points[] = {
      {0.5f, 0.5f},
      {0,    1   },
      {0,    0.5f},
      {0,    0   },
      {0.5f, 0.5f}, // layouts rely on it that Bottom is the centre
      {1,    0   },
      {1,    0.5f},
      {1,    1   },
      {0.5f, 1   },
  };
  direction = side;
  auto index = size_t(side);
  // A negative value becomes a huge size_t, so this one test covers both ends.
  if (emblem) UIExtension::SetPivotAndAnchors(emblem, index < std::size(points) ? points[index] : Vec2());
}

void Emblem::whenDestroyed() {
  if (emblem) emblem->texture = nullptr;
  emblem = nullptr;
  View::whenDestroyed();
}
COMPONENT(Emblem)
