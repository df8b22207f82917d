#pragma once
#include "content/types.h"
#include "ui/view.h"

// The picture of a card pack, with a shine over it.
class CardPackView : public View {
 public:
  enum class TYPE : int32_t { Normal, Premium };

  void UpdateImage(const Shared<DownloadPath>&, std::function<void(bool isSucceed)> callback);
  using View::Refresh;
  void Refresh(TYPE, bool isReflection);

  Ref<RawImage> image;
  Ref<Object> reflection;
  FIELDS(CardPackView, View, image, reflection)
};
