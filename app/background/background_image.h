#pragma once
#include "foundation/signal.h"
#include "ui/view.h"

// The picture behind the title: one of those that the server's manifest names, chosen by chance, else the shipped one.
// Lies on the object "Game".
class BackgroundImage : public View {
 public:
  Ref<RawImage> backgroundRawImage;

  static Ref<BackgroundImage> Instance();  // null without "Game"

  void SetBackgroundImage(const Shared<CancellableSignal>&);
  bool IsSetDone() const { return isSetDone_; }  // whatever came of it. Never after the signal was cancelled
  bool IsValid() const { return isValid_; }      // it is one of the manifest's

  void ShowBackgroundImage();
  void HideBackgroundImage();

  void whenCreated() override;
  FIELDS(BackgroundImage, View, backgroundRawImage)

 private:
  bool isSetDone_ = false, isValid_ = false;
  Task OnSetImage(Shared<CancellableSignal>);
};
