#include "engine/glyphs.h"

#include <ft2build.h>
#include <hb.h>

#include "engine/app.h"
#include "engine/resources.h"
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include FT_TRUETYPE_TABLES_H

namespace engine {

// --- Font files.

static FT_Library library() {
  static FT_Library made = [] {
    FT_Library l = nullptr;
    if (FT_Init_FreeType(&l)) throw std::runtime_error("the font library does not start");
    return l;
  }();
  return made;
}

std::shared_ptr<Font::Face> Font::Face::open(const std::filesystem::path& path, int index) {
  std::shared_ptr<Face> face(new Face);
  face->file_ = hb_blob_create_from_file_or_fail(path.c_str());
  if (!face->file_) return nullptr;
  unsigned length = 0;
  auto bytes = reinterpret_cast<const FT_Byte*>(hb_blob_get_data(face->file_, &length));
  if (FT_New_Memory_Face(library(), bytes, FT_Long(length), index, &face->drawing)) return nullptr;
  if (!FT_IS_SCALABLE(face->drawing)) return nullptr;

  face->unitsPerSize = face->drawing->units_per_EM;
  hb_face_t* tables = hb_face_create(face->file_, unsigned(index));
  face->shaping = hb_font_create(tables);
  hb_face_destroy(tables);
  face->readStyle();
  return face;
}

void Font::Face::readStyle() {
  hb_glyph_extents_t capital{};
  hb_font_get_glyph_extents(shaping, FT_Get_Char_Index(drawing, 'H'), &capital);
  double height = drawing->height / unitsPerSize;
  ascender = (height + capital.y_bearing / unitsPerSize) / 2;
  descender = height - ascender;
  if (auto table = static_cast<TT_OS2*>(FT_Get_Sfnt_Table(drawing, FT_SFNT_OS2))) weight = table->usWeightClass;
  if (auto table = static_cast<TT_Postscript*>(FT_Get_Sfnt_Table(drawing, FT_SFNT_POST)))
    lean = std::tan(-double(table->italicAngle) / 65536 * std::numbers::pi / 180);
}

Font::Face::~Face() {
  Glyphs::forget(*this);
  hb_font_destroy(shaping);
  if (drawing) FT_Done_Face(drawing);
  hb_blob_destroy(file_);
}

bool Font::Face::has(char32_t letter) const { return FT_Get_Char_Index(drawing, letter) != 0; }

// Marks that steer other letters and are never seen.
static bool isUnseen(char32_t c) {
  return c < 0x20 || c == 0xAD || (c >= 0x200B && c <= 0x200F) || (c >= 0x202A && c <= 0x202E) ||
         (c >= 0x2060 && c <= 0x206F) || (c >= 0xFE00 && c <= 0xFE0F) || c == 0xFEFF;
}

double Font::Face::advance(char32_t letter, double size) const {
  if (isUnseen(letter)) return 0;
  auto units = hb_font_get_glyph_h_advance(shaping, FT_Get_Char_Index(drawing, letter));
  return std::round(units * size / unitsPerSize);
}

bool isKana(char32_t c) {
  return (c >= 0x3041 && c <= 0x3096) || (c >= 0x30A1 && c <= 0x30FA) || (c >= 0x31F0 && c <= 0x31FF) ||
         (c >= 0xFF66 && c <= 0xFF9D);
}

// --- Which face a letter has.

namespace {

using FacePointer = std::shared_ptr<Font::Face>;

struct FontFile {
  std::string_view path;  // of the system, or below the project's folder
  int weight;             // of the Lato that looks as heavy
};
struct Family {
  FontFile regular, bold;
};
constexpr Family lato{
    {"resources/fonts/Lato-Regular.ttf", 400},
    {"resources/fonts/Lato-Bold.ttf",    700}
};
// In the order in which they are asked for a letter.
constexpr std::array<Family, 4> ofSystem{
    {{{"/usr/share/fonts/truetype/noto/NotoSans-Regular.ttf", 400},
      {"/usr/share/fonts/truetype/noto/NotoSans-Bold.ttf", 830}},
     {{"/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc", 400},
      {"/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc", 820}},
     {{"/usr/share/fonts/truetype/noto/NotoSansThai-Regular.ttf", 400},
      {"/usr/share/fonts/truetype/noto/NotoSansThai-Bold.ttf", 830}},
     {{"/usr/share/fonts/truetype/noto/NotoSansSymbols2-Regular.ttf", 400},
      {"/usr/share/fonts/truetype/noto/NotoSansSymbols2-Regular.ttf", 400}}}
};
constexpr size_t eastAsian = 1;

FacePointer openFace(const FontFile& file, int index = 0) {
  auto face = Font::Face::open(Paths::project() / file.path, index);
  if (face)
    face->weight = file.weight;
  else
    Log::write(LogLevel::Warning, fmt::format("no font {}: its letters are missing", file.path));
  return face;
}

// The file of the Chinese characters has a face for each country.
size_t countryOf(bool withKana) {
  enum { Japanese, Korean, Chinese, Taiwanese };
  if (withKana) return Japanese;
  std::string language = App::language();
  return language == "zh" ? Chinese : language == "zh-TW" ? Taiwanese : Korean;
}

const Font::Face* systemFace(size_t family, bool bold, size_t country) {
  static std::array<std::array<std::array<std::optional<FacePointer>, 4>, 2>, ofSystem.size()> opened;
  auto& face = opened[family][bold][country];
  if (!face) face = openFace(bold ? ofSystem[family].bold : ofSystem[family].regular, int(country));
  return face->get();
}

}  // namespace

const Font::Face& faceFor(char32_t letter, const Font::Face& own, bool withKana) {
  if (own.has(letter)) return own;
  bool bold = own.weight > 550;
  if (auto& usual = Font::usual(bold).face; usual->has(letter)) return *usual;
  for (size_t family = 0; family < ofSystem.size(); ++family) {
    auto face = systemFace(family, bold, family == eastAsian ? countryOf(withKana) : 0);
    if (face && face->has(letter)) return *face;
  }
  return own;
}

double thickerFor(const Font::Face& own, const Font::Face& face) {
  constexpr double perWeight = 0.00014;  // so the stems of Lato grow
  return (own.weight - face.weight) * perWeight;
}

const Font& Font::usual(bool bold) {
  static const auto open = [](const FontFile& file) {
    Font font;
    font.face = openFace(file);
    if (!font.face) throw std::runtime_error(fmt::format("texts need {}", file.path));
    return font;
  };
  static const Font regular = open(lato.regular), thick = open(lato.bold);
  return bold ? thick : regular;
}

double Font::advance(char32_t letter, double size) const {
  return faceFor(letter, face ? *face : *usual().face, isKana(letter)).advance(letter, size);
}

static Shared<Asset> readFont(std::string_view name) {
  for (auto ending : {".ttf", ".otf", ".ttc"}) {
    auto path = Resources::file(fmt::format("fonts/{}{}", name, ending));
    if (path.empty()) continue;
    auto font = std::make_shared<Font>();
    font->face = Font::Face::open(path);
    if (!font->face) throw std::runtime_error(fmt::format("{} is no font", path.string()));
    return font;
  }
  return nullptr;
}
static Shared<Asset> usualFont(std::string_view) { return std::make_shared<Font>(Font::usual()); }
static Resources::Kind<Font> fonts{readFont, usualFont};

// --- Pages of letters.

namespace Glyphs {
namespace {

struct Row {  // letters of about the same height stand side by side
  int foot, height, used;
};
struct Page {
  Shared<Texture> texture;
  std::vector<Row> rows;
  int64_t edition = 0, lastFrame = -1;
};
struct Hash {
  size_t operator()(const Look& l) const {
    size_t sum = std::hash<const void*>()(l.face);
    for (size_t part : {size_t(l.glyph), size_t(l.size), size_t(l.outline), size_t(l.thicker)})
      sum = sum * 1000003 ^ part;
    return sum;
  }
};

// Neither ever ends: fonts, which take their letters along, may outlive all static objects.
auto& pages = *new std::vector<Page>;
auto& known = *new std::unordered_map<Look, Picture, Hash>;
constexpr size_t usualPages = 6;  // 24 MB; more only while one frame needs them

void begin(Page& page) {
  page.texture = Texture::create(pageSize, pageSize);
  page.rows.clear();
  ++page.edition;
}

// Room for a letter, with a free pixel around it so that stretched neighbours don't shine in.
std::optional<Vec2> place(Page& page, int width, int height) {
  width += 1, height += 1;
  Row* best = nullptr;
  int top = 1;
  for (auto& row : page.rows) {
    top = row.foot + row.height;
    bool fits = row.height >= height && row.height <= height * 5 / 4 + 2 && row.used + width <= pageSize;
    if (fits && (!best || row.height < best->height)) best = &row;
  }
  if (!best) {
    if (top + height > pageSize) return {};
    best = &page.rows.emplace_back(Row{top, height, 1});
  }
  Vec2 at{double(best->used), double(best->foot)};
  best->used += width;
  return at;
}

// The newest page is filled first; then the one that was not drawn from for the longest time begins anew.
std::pair<int, Vec2> place(int width, int height) {
  for (size_t i = pages.size(); i-- > 0;)
    if (auto at = place(pages[i], width, height)) return {int(i), *at};
  size_t next = pages.size();
  if (pages.size() >= usualPages) {
    auto oldest = std::min_element(pages.begin(), pages.end(),
                                   [](const Page& a, const Page& b) { return a.lastFrame < b.lastFrame; });
    if (oldest->lastFrame < Time::frame()) next = size_t(oldest - pages.begin());
  }
  if (next == pages.size()) pages.emplace_back();
  begin(pages[next]);
  std::erase_if(known, [&](const auto& entry) { return entry.second.page == int(next); });
  return {int(next), *place(pages[next], width, height)};
}

struct Release {
  void operator()(FT_Glyph glyph) const { FT_Done_Glyph(glyph); }
};
using GlyphPointer = std::unique_ptr<FT_GlyphRec_, Release>;

GlyphPointer outlineOf(const Look& look) {
  FT_Face face = look.face->drawing;
  if (FT_Set_Char_Size(face, look.size, look.size, 72, 72)) return nullptr;
  if (FT_Load_Glyph(face, look.glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return nullptr;
  if (look.thicker != 0 && face->glyph->format == FT_GLYPH_FORMAT_OUTLINE) {
    FT_Outline_Embolden(&face->glyph->outline, look.thicker);
    FT_Outline_Translate(&face->glyph->outline, -look.thicker / 2,
                         -look.thicker / 2);  // it grew to the right and up only
  }
  FT_Glyph glyph = nullptr;
  if (FT_Get_Glyph(face->glyph, &glyph)) return nullptr;
  if (look.outline > 0) {
    static FT_Stroker stroker = [] {
      FT_Stroker made = nullptr;
      FT_Stroker_New(library(), &made);
      return made;
    }();
    FT_Stroker_Set(stroker, look.outline, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
  }
  if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true)) return GlyphPointer(glyph), nullptr;
  return GlyphPointer(glyph);
}

Picture draw(const Look& look) {
  GlyphPointer glyph = outlineOf(look);
  if (!glyph) return {};
  auto drawn = reinterpret_cast<FT_BitmapGlyph>(glyph.get());
  auto& bitmap = drawn->bitmap;
  int width = int(bitmap.width), height = int(bitmap.rows);
  if (width == 0 || height == 0 || width > pageSize - 2 || height > pageSize - 2) return {};

  static std::vector<Color32> pixels;  // row 0 is the lowest
  pixels.resize(size_t(width * height));
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x)
      pixels[size_t((height - 1 - y) * width + x)] = {255, 255, 255, bitmap.buffer[y * bitmap.pitch + x]};

  auto [page, at] = place(width, height);
  pages[size_t(page)].texture->setPixels(int(at.x), int(at.y), width, height, pixels);
  constexpr double share = 1.0 / pageSize;
  return {
      page,
      {double(drawn->left), double(drawn->top - height), double(width), double(height)},
      {at.x * share,        at.y * share,                width * share, height * share}
  };
}

}  // namespace

Picture picture(const Look& look) {
  auto found = known.find(look);
  if (found == known.end()) {
    Picture drawn = draw(look);  // may forget others
    found = known.emplace(look, drawn).first;
  }
  if (found->second.page >= 0) pages[size_t(found->second.page)].lastFrame = Time::frame();
  return found->second;
}

const Shared<Texture>& page(int number) {
  pages[size_t(number)].lastFrame = Time::frame();
  return pages[size_t(number)].texture;
}

void forget(const Font::Face& face) {
  std::erase_if(known, [&](const auto& entry) { return entry.first.face == &face; });
}

int64_t edition(int number) { return pages[size_t(number)].edition; }

}  // namespace Glyphs
}  // namespace engine
