#pragma once
#include "app/viewdata/params.h"
#include "ui/view.h"

class LiveThemeCardSmallView : public View {
 public:
  using View::Refresh;
  void Refresh(const LiveThemeCardSmallViewParams&);

  Ref<RawImage> photo;
  FIELDS(LiveThemeCardSmallView, View, photo)
};
