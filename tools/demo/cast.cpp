#include "tools/demo/cast.h"

#include "engine/picture_files.h"
#include "tools/demo/files.h"

namespace demo {

namespace {

constexpr int perRow = 6, rows = cast / perRow;  // below them stand the frames
constexpr float hues[] = {0, 285, 150};          // by which a face's colours are turned, each time it returns

constexpr std::pair<std::string_view, std::array<uint32_t, 3>> palettes[] = {
    {"Blue",     {0x1F5FE8, 0x3FC4FF, 0xE2F8FF}},
    {"Dawn",     {0xE0588E, 0xFFAA6E, 0xFFF3C9}},
    {"Glass",    {0x2FA9A6, 0xA4EBDD, 0xFFFFFF}},
    {"Moonlit",  {0x2C3A92, 0x7F8FE6, 0xFFF4BE}},
    {"Paper",    {0xB98A5E, 0xEBD3A6, 0xFFFBEF}},
    {"Summer",   {0x08AFC4, 0xFFC63A, 0xFFFCDC}},
    {"Neon",     {0x5A18D0, 0xFF2FA4, 0x62FFF2}},
    {"Quiet",    {0x56796F, 0xA6BC9D, 0xF3F3DD}},
    {"Red",      {0xC0183A, 0xFF6B4E, 0xFFE6C4}},
    {"Last",     {0x3B2358, 0xA9588A, 0xFFC063}},
    {"White",    {0x93AAD2, 0xD9E5F7, 0xFFFFFF}},
    {"Backward", {0x12875A, 0xB9EE45, 0xFFC2F2}},
};
constexpr std::string_view motifs[] = {"Umbrella", "Station", "Waves",  "Letter", "Whale", "Map",
                                       "Stairs",   "Spark",   "Garden", "Signal", "Shadow"};
constexpr Paint night{0x0A / 255.f, 0x0D / 255.f, 0x28 / 255.f, 1};

std::filesystem::path fileOf(const char* sheet) { return Paths::project() / "tools/demo" / sheet; }

class Sheet {
 public:
  Sheet(const char* name, int width, int beside = 0)  // beside: what else is seen at each side of a card
      : width_(width),
        height_(width * cardHeight / (cardWidth + 2 * beside)),
        beside_(float(beside)),
        all_(pixelsIn(fileOf(name))) {}

  // Calls `add(x, y, weight)` for all pixels of a card that lie in the area, if only partly. The weights' sum is 1
  // where all of it lies on the card. Of an area below a pixel, the neighbours have their share: nothing gets jagged.
  template <class Add>
  void each(Area area, Add add) const {
    float scale = float(width_) / (cardWidth + 2 * beside_);
    auto [left, right] = span((area.left + beside_) * scale, area.width * scale);
    auto [top, bottom] = span(area.top * scale, area.height * scale);
    float whole = (right - left) * (bottom - top);
    for (int y = std::max(int(top), 0); y < std::min(bottom, float(height_)); y++) {
      float high = std::min(bottom, float(y + 1)) - std::max(top, float(y));
      for (int x = std::max(int(left), 0); x < std::min(right, float(width_)); x++)
        add(x, y, (std::min(right, float(x + 1)) - std::max(left, float(x))) * high / whole);
    }
  }
  Color32 at(int place, int x, int y) const {
    int across = all_.width / width_;
    return all_
        .colors[size_t((all_.height - 1 - place / across * height_ - y) * all_.width + place % across * width_ + x)];
  }

 private:
  static std::pair<float, float> span(float from, float size) {
    float wide = std::max(size, 1.f), middle = from + size / 2;
    return {middle - wide / 2, middle + wide / 2};
  }

  int width_, height_;  // of what stands there for a card
  float beside_;
  engine::Pixels all_;
};

const Sheet& portraits() {
  static const Sheet sheet("portraits.png", cardWidth);
  return sheet;
}
const Sheet& parts() {
  static const Sheet sheet("parts.png", cardWidth / 2);
  return sheet;
}
const Sheet& callersSheet() {
  static const Sheet sheet("callers.png", 432, 72);
  return sheet;
}
const Sheet& grounds() {
  static const Sheet sheet("grounds.jpg", cardWidth / 2);
  return sheet;
}

class Sum {  // of colours, multiplied by their alpha
 public:
  void add(Color32 color, float weight) {
    float share = weight * float(color.a) / (255 * 255);
    sum_ = {sum_.r + float(color.r) * share, sum_.g + float(color.g) * share, sum_.b + float(color.b) * share,
            sum_.a + share * 255};
  }
  Paint average() const {
    return sum_.a > 0 ? Paint{sum_.r / sum_.a, sum_.g / sum_.a, sum_.b / sum_.a, sum_.a} : Paint{};
  }

 private:
  Paint sum_;
};

Paint turned(Paint paint, float degrees) {
  float most = std::max({paint.r, paint.g, paint.b}), range = most - std::min({paint.r, paint.g, paint.b});
  if (range <= 0) return paint;
  float hue = most == paint.r   ? (paint.g - paint.b) / range
              : most == paint.g ? (paint.b - paint.r) / range + 2
                                : (paint.r - paint.g) / range + 4;
  auto part = [&](float shift) {
    float at = std::fmod(hue + degrees / 60 + shift + 12, 6.f);
    return most - range * std::clamp(std::min(at, 4 - at), 0.f, 1.f);
  };
  return {part(5), part(3), part(1), paint.a};
}

}  // namespace

Paint over(Paint top, Paint below) {
  float rest = below.a * (1 - top.a), a = top.a + rest;
  if (a <= 0) return {};
  auto mix = [&](float t, float b) { return (t * top.a + b * rest) / a; };
  return {mix(top.r, below.r), mix(top.g, below.g), mix(top.b, below.b), a};
}
Paint paintOf(Color32 c) { return {float(c.r) / 255, float(c.g) / 255, float(c.b) / 255, float(c.a) / 255}; }
Color32 colorOf(Paint p) {
  auto byte = [](float part) { return uint8_t(std::clamp(part, 0.f, 1.f) * 255 + 0.5f); };
  return {byte(p.r), byte(p.g), byte(p.b), byte(p.a)};
}

Paint singerIn(int artist, Area area) {
  int place = artist % cast;
  float hue = hues[size_t((artist - 1) / cast) % std::size(hues)];
  Sum kept, changed;
  portraits().each(area, [&](int x, int y, float weight) {
    auto color = portraits().at(place, x, y);
    float share = hue > 0 && color.a ? float(parts().at(place, x / 2, y / 2).r) / 255 : 0;
    kept.add(color, weight * (1 - share));
    changed.add(color, weight * share);
  });
  auto one = kept.average(), other = turned(changed.average(), hue);
  float a = one.a + other.a;
  if (a <= 0) return {};
  auto mix = [&](float k, float c) { return (k * one.a + c * other.a) / a; };
  return {mix(one.r, other.r), mix(one.g, other.g), mix(one.b, other.b), a};
}

Paint callerIn(int artist, Area area) {
  Sum sum;
  callersSheet().each(
      area, [&](int x, int y, float weight) { sum.add(callersSheet().at(artist - firstCaller, x, y), weight); });
  return sum.average();
}

Paint frameIn(int grade, Area area) {
  Sum sum;
  portraits().each(area,
                   [&](int x, int y, float weight) { sum.add(portraits().at(rows * perRow + grade, x, y), weight); });
  return sum.average();
}

Scene::Scene(std::string_view title) {
  auto first = title.substr(0, title.find(' ')), second = title.substr(std::min(title.size(), first.size() + 1));
  auto palette = std::ranges::find(palettes, first, [](auto& known) { return known.first; });
  auto motif = std::ranges::find(motifs, second);
  if (palette == std::end(palettes) || motif == std::end(motifs))
    throw std::invalid_argument(fmt::format("nobody has drawn \"{}\"", title));
  place_ = int(motif - motifs);
  std::ranges::transform(palette->second, colors_.begin(), [](uint32_t rgb) {
    return paintOf({uint8_t(rgb >> 16), uint8_t(rgb >> 8), uint8_t(rgb), 255});
  });
}

Paint Scene::at(Area area) const {
  area.top = std::max(area.top, 4.f);  // not beside what stands above on the sheet
  Sum sum;
  grounds().each(area, [&](int x, int y, float weight) { sum.add(grounds().at(place_, x, y), weight); });
  auto shares = sum.average();
  auto mix = [&](float Paint::* part) {
    auto far = [&](size_t i) { return colors_[i].*part - night.*part; };
    return night.*part + shares.r * far(0) + shares.g * far(1) + shares.b * far(2);
  };
  return {mix(&Paint::r), mix(&Paint::g), mix(&Paint::b), 1};
}

std::string sceneOf(int number) {
  return fmt::format("{} {}", palettes[size_t(number) * 5 % std::size(palettes)].first,
                     motifs[size_t(number) * 3 % std::size(motifs)]);
}

const std::string& drawingsOfCast() {
  static const auto sizes = [] {
    std::string all;
    for (auto name : {"portraits.png", "parts.png", "callers.png", "grounds.jpg"})
      all += fmt::format(" {}", std::filesystem::file_size(fileOf(name)));
    return all;
  }();
  return sizes;
}

}  // namespace demo
