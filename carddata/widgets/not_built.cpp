#include "carddata/widgets/card_view.h"
#include "content/managed.h"

// What others ask of this folder before it is built: a small card's picture and frame.

COMPONENT(CardView)
COMPONENT(CardSmallView)

namespace {

void ShowPicture(const Ref<RawImage>& part, const Shared<DownloadPath>& path, bool autoSize) {
  if (!part) return;
  part->object()->setActive(path != nullptr);
  if (path) WWWManaged::SetCdnTexture(part, path, nullptr, {}, autoSize);
}

}  // namespace

void CardView::Refresh() {}
void CardView::Hide() {}
void CardView::OnRefresh() {}
void CardView::whenDestroyed() { View::whenDestroyed(); }
void CardSmallView::OnRefresh() {}
void CardSmallView::Refresh(const Params& params) {
  ShowPicture(photo, params.photoPath, false);
  ShowPicture(tier, params.tierPath, true);
}
