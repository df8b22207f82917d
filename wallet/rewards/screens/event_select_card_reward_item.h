#pragma once
#include "content/types.h"
#include "ui/view.h"

// Such a ticket in the reward popup.
class EventSelectCardRewardItem : public View {
 public:
  using View::Refresh;
  void Refresh(const Shared<DownloadPath>&, const std::string& desc);

  Ref<RawImage> image;
  Ref<Label> text;
  FIELDS(EventSelectCardRewardItem, View, image, text)
};
