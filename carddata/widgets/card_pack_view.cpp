#include "carddata/widgets/card_pack_view.h"

#include "content/start/url_sizes.h"

COMPONENT(CardPackView)

void CardPackView::UpdateImage(const Shared<DownloadPath>& path, std::function<void(bool)> callback) {
  if (!path || !image) return callback(false);
  auto tell = [callback = std::move(callback)](bool isSucceed, const auto&) { callback(isSucceed); };
  URLsControl::SetCdnTexture(image, path, nullptr, tell, true);
}

void CardPackView::Refresh(TYPE, bool isReflection) {
  if (reflection) reflection->setActive(isReflection);
}
