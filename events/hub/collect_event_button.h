#pragma once
#include "content/types.h"
#include "foundation/types.h"
#include "ui/view.h"

// The way to the event in which plays collect something, for as long as they do.
class CollectEventButton : public View {
 public:
  enum class EVENT : int32_t { Refresh };  // its time is over

  Ref<RawImage> iconImage;
  Ref<Label> title, ticketCount;

  using View::Refresh;
  void Refresh(const Shared<DownloadPath>& icon, const std::string& title, const std::string& tickets, DateTime end);

  void eachFrame() override;
  FIELDS(CollectEventButton, View, iconImage, title, ticketCount)

 private:
  DateTime endTime_ = DateLast;
};
