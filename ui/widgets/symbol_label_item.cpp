#include "ui/widgets/symbol_label_item.h"

void SymbolLabelItem::SetLabel(const std::string& text) {
  if (label) label->text = text;
}

void SymbolLabelItem::SetData(Shared<Sprite> sprite, const std::string& text) {
  if (image) image->sprite = std::move(sprite);
  SetLabel(text);
}

void SymbolLabelItem::SetData(const DownloadPath* path, const std::string& text, bool autoSize) {
  SetLabel(text);
  if (path && rawImage) UIPorts::SetCdnTexture(rawImage, *path, autoSize);
}

// A download that comes in later finds nobody to show its picture.
void SymbolLabelItem::whenDestroyed() {
  Super::whenDestroyed();
  if (rawImage) rawImage->texture = nullptr;
  rawImage = nullptr;
}

COMPONENT(SymbolLabelItem)
