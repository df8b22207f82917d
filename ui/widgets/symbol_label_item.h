#pragma once
#include "ui/ports.h"
#include "ui/view.h"

// A picture with a caption. Each part may be missing.
class SymbolLabelItem : public ManagedComponent {
 public:
  Ref<Image> image;
  Ref<RawImage> rawImage;  // for downloaded pictures
  Ref<Label> label;

  void SetLabel(const std::string& text);
  void SetData(Shared<Sprite>, const std::string& text);
  void SetData(const DownloadPath*, const std::string& text, bool autoSize);  // without a path: only the text

  void whenDestroyed() override;
  FIELDS(SymbolLabelItem, ManagedComponent, image, rawImage, label)
};
