#pragma once
#include "app/popups/popup.h"

// Pictures that fill the screen. It can be left on the last one only.
class FullHelpPopup : public Popup {
 public:
  struct Params : Popup::Params {
    std::vector<Shared<Texture>> textures;  // at least one
  };

  void OnBuild() override;
  bool OnClickOverride(Ref<Object>) override { return IsLast(); }
  void OnPrev() { Turn(-1); }
  void OnNext() { Turn(1); }

  Vec2 imageScale{1, 1};
  Ref<Object> prevBtn, nextBtn;
  FIELDS(FullHelpPopup, Popup, imageScale, prevBtn, nextBtn, OnPrev, OnNext)

 private:
  size_t pageIndex_ = 0;

  bool IsLast() const { return pageIndex_ + 1 >= GetParam<Params>()->textures.size(); }
  void Turn(int pages);
  void RenderPage();
};
