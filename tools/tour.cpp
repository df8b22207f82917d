// tour AREA [--screen 800x480] [--longer] [--korean]: walks an area's screens without a window and leaves a picture and
// a text of each stop in build/tours/AREA/, and in cramped.txt the texts that have no room. --screen holds for the
// whole walk, --longer shows each text a third longer, as another language has it, and --korean speaks Korean; their
// pictures lie in folders of their own. "tour popups NAME" opens only the popups whose name holds the word.
#include "app/texts/rewording.h"
#include "engine/drive.h"
#include "tools/tours/gallery_popups.h"

namespace {

struct Wish {
  std::string area;
  TourOptions options;
  bool isLonger = false;
};

Wish wishOf(std::span<char*> words) {
  Wish wish;
  std::string variant;
  for (size_t i = 0; i < words.size(); ++i) {
    std::string_view word = words[i];
    if (word == "--longer") {
      wish.isLonger = true;
      variant += " longer";
    } else if (word == "--korean") {
      wish.options.settings["app.language"] = "ko";
      variant += " korean";
    } else if (word == "--screen") {
      std::string size = ++i < words.size() ? words[i] : "";
      char rest = 0;
      auto &width = wish.options.width, &height = wish.options.height;
      if (std::sscanf(size.c_str(), "%dx%d%c", &width, &height, &rest) != 2 || width <= 0 || height <= 0)
        throw std::invalid_argument(fmt::format("\"{}\" is no size like 800x480", size));
      variant += " " + size;
    } else if (wish.area.empty()) {
      wish.area = word;
    } else if (wish.area.starts_with("popups") && PopupGallery::wanted.empty()) {
      PopupGallery::wanted = word;
    } else {
      throw std::invalid_argument("tour AREA [--screen 800x480] [--longer] [--korean]");
    }
  }
  wish.options.folder = wish.area + variant;
  return wish;
}

// Every third letter twice. Tags and places of values stay, and so do addresses, names of pictures and patterns of
// dates.
std::string longer(const std::string& text) {
  for (auto sign : {"://", "_", "yyyy", "HH:"})
    if (text.find(sign) != text.npos) return text;
  std::string out;
  int letters = 0;
  char closing = 0;
  for (char c : text) {
    out += c;
    if (c == closing) {
      closing = 0;
    } else if (!closing && (c == '{' || c == '<')) {
      closing = c == '{' ? '}' : '>';
    } else if (!closing && std::isalpha(static_cast<unsigned char>(c)) && ++letters % 3 == 0) {
      out += char(std::tolower(c));
    }
  }
  return out;
}

}  // namespace

int main(int count, char** words) try {
  auto wish = wishOf({words + 1, words + count});
  if (wish.isLonger) Reworded = &longer;
  Tour::run(wish.area, wish.options);
} catch (const std::exception& e) {
  fmt::print(stderr, "{}\n", e.what());
  return 1;
}
