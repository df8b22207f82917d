#include "ui/widgets/text_ext.h"

#include "engine/lines.h"

namespace {

void RemoveAll(std::string& text, std::string_view tag) {
  for (size_t at; (at = text.find(tag)) != text.npos;) text.erase(at, tag.size());
}

// The first tag that begins so, taken out of the text; empty when there is none.
std::string TakeTag(std::string& text, std::string_view beginning) {
  size_t begin = text.find(beginning), end = text.find('>', begin);
  if (begin == text.npos || end == text.npos) return {};
  std::string tag = text.substr(begin, end + 1 - begin);
  text.erase(begin, tag.size());
  return tag;
}

}  // namespace

const std::string& TextExt::drawnText() const {
  double width = object()->rect().width;
  if (!showLimit || preferredWidth() <= width) return text;
  bool isCurrent = cut_.of == text && cut_.width == width && cut_.fontSize == fontSize && cut_.font == font &&
                   cut_.bold == bold && cut_.richText == richText;
  if (!isCurrent) cut_ = {text, Cut(width), width, fontSize, font, bold, richText};
  return cut_.editText;
}

std::string TextExt::Cut(double width) const {
  std::string whole = text, colorTag, sizeTag;
  bool colorFirst = whole.find("<color=") < whole.find("<size=");
  if (richText) {
    for (auto tag : {"<b>", "</b>", "<i>", "</i>", "</size>", "</color>"}) RemoveAll(whole, tag);
    colorTag = TakeTag(whole, "<color=");
    sizeTag = TakeTag(whole, "<size=");
  }

  const Font& letters = font ? *font : Font::usual(bold);
  double size = sizeTag.empty() ? 0 : std::atof(sizeTag.c_str() + sizeTag.find('=') + 1);
  if (size <= 0) size = fontSize;
  double used = 0;
  for (char dot : STR_LIMIT_WIDTH_CHAR) used += letters.advance(char32_t(dot), size);
  std::string_view rest = whole;
  while (!rest.empty()) {
    auto next = rest;
    used += letters.advance(takeCharacter(next), size);
    if (width < used) break;
    rest = next;
  }

  std::string shown = whole.substr(0, whole.size() - rest.size());
  shown += STR_LIMIT_WIDTH_CHAR;
  auto putColor = [&] {
    if (!colorTag.empty()) shown = colorTag + shown + "</color>";
  };
  if (!colorFirst) putColor();
  if (!sizeTag.empty()) shown = sizeTag + shown + "</size>";
  if (colorFirst) putColor();
  return shown;
}

COMPONENT(TextExt)
