#include <fstream>

#include "engine/gl.h"
#include "engine/kinds.h"
#include "engine/picture_files.h"
#include "engine/shaders.h"
#include "engine/written.h"

#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Wunused-function"
#include <stb/stb_easy_font.h>
#pragma clang diagnostic pop

namespace engine {

// --- Textures.

Texture::Texture() : store(std::make_unique<Store>()) {}
Texture::~Texture() = default;

Shared<Texture> Texture::create(int width, int height) {
  auto texture = std::make_shared<Texture>();
  texture->width = std::max(width, 1);
  texture->height = std::max(height, 1);
  texture->store->pixels.assign(size_t(texture->width) * size_t(texture->height), {0, 0, 0, 0});
  texture->store->changedTo = texture->height;
  return texture;
}

Shared<Texture> Texture::decode(std::span<const std::byte> pngOrJpeg) {
  auto picture = readPicture(pngOrJpeg);
  if (!picture) return nullptr;
  auto texture = std::make_shared<Texture>();
  texture->width = picture->width;
  texture->height = picture->height;
  texture->store->pixels = std::move(picture->colors);
  texture->store->hasSmallerCopies = true;  // cards, covers and faces come in one size for all screens
  texture->store->changedTo = texture->height;
  return texture;
}

Shared<Texture> Texture::target(int width, int height) {
  auto texture = std::make_shared<Texture>();
  texture->width = std::max(width, 1);
  texture->height = std::max(height, 1);
  texture->store->isTarget = true;
  return texture;
}

std::vector<Color32> Texture::pixels() const { return store->isTarget ? readTarget(*this) : store->pixels; }

Color32 Texture::pixel(int x, int y) const {
  if (store->pixels.empty() || x < 0 || y < 0 || x >= width || y >= height) return {0, 0, 0, 0};
  return store->pixels[size_t(y) * size_t(width) + size_t(x)];
}

void Texture::setPixels(std::span<const Color32> colors) { setPixels(0, 0, width, height, colors); }

void Texture::setPixels(int x, int y, int partWidth, int partHeight, std::span<const Color32> colors) {
  if (store->isTarget) throw std::invalid_argument("only cameras draw into the target " + name);
  if (x < 0 || y < 0 || partWidth < 0 || partHeight < 0 || partWidth > width - x || partHeight > height - y ||
      colors.size() != size_t(partWidth) * size_t(partHeight))
    throw std::invalid_argument(fmt::format("{} pixels for {} x {} at {}, {} of the texture {} of {} x {}",
                                            colors.size(), partWidth, partHeight, x, y, name, width, height));
  if (colors.empty()) return;
  store->pixels.resize(size_t(width) * size_t(height), {0, 0, 0, 0});  // after unload()
  for (int row = 0; row < partHeight; ++row)
    std::copy_n(colors.begin() + ptrdiff_t(row) * partWidth, partWidth,
                store->pixels.begin() + ptrdiff_t(y + row) * width + x);
  bool none = store->changedFrom == store->changedTo;
  store->changedFrom = none ? y : std::min(store->changedFrom, y);
  store->changedTo = none ? y + partHeight : std::max(store->changedTo, y + partHeight);
}

std::vector<std::byte> Texture::png() const { return writePng(width, height, pixels()); }
std::vector<std::byte> Texture::jpeg(int quality) const { return writeJpeg(width, height, pixels(), quality); }

void Texture::unload() {
  store->pixels = {};
  store->changedFrom = store->changedTo = 0;
  store->graphics.giveBack();
}

Rect Sprite::uv() const {
  double width = std::max(texture->width, 1), height = std::max(texture->height, 1);
  return {rect.x / width, rect.y / height, rect.width / width, rect.height / height};
}

// --- Materials.

Shared<Material> Material::create(std::string_view shader) {
  auto known = findShader(shader);
  if (!known) return nullptr;
  auto material = std::make_shared<Material>();
  material->shader = shader;
  material->queue = known->queue;
  return material;
}

Shared<Material> Material::copy() const { return std::make_shared<Material>(*this); }

// --- Their files.

namespace {

std::filesystem::path pictureFile(std::string_view name) {
  for (auto kind : {".png", ".jpg"})
    if (auto path = Resources::file(fmt::format("textures/{}{}", name, kind)); !path.empty()) return path;
  return {};
}

Shared<Asset> readTexture(std::string_view name) {
  auto path = pictureFile(name);
  if (path.empty()) return nullptr;
  std::ifstream file(path, std::ios::binary);
  std::string bytes{std::istreambuf_iterator<char>(file), {}};
  auto texture = Texture::decode(std::as_bytes(std::span(bytes)));
  if (!texture) throw std::runtime_error(path.string() + " is no picture");
  constexpr int large = 1000;  // such pictures hold many others, which come from far away or lie under everything
  texture->store->hasSmallerCopies = std::max(texture->width, texture->height) >= large;
  return texture;
}

// A chequered square with the name on it.
Shared<Texture> chequered(std::string_view name) {
  constexpr int size = 128, square = 16, lineLength = 18;
  std::vector<Color32> pixels(size * size);
  for (int y = 0; y < size; ++y)
    for (int x = 0; x < size; ++x)
      pixels[size_t(y * size + x)] =
          (x / square + y / square) % 2 ? Color32{205, 200, 215, 255} : Color32{170, 160, 190, 255};

  std::string lines;
  for (size_t i = 0; i < name.size(); ++i) {
    if (i > 0 && i % lineLength == 0) lines += '\n';
    lines += name[i] >= ' ' && name[i] <= '~' ? name[i] : '?';
  }
  struct Corner {
    float x, y, z;
    Color32 color;
  };
  std::vector<std::array<Corner, 4>> strokes(lines.size() * 16);  // upright rectangles; y goes down
  int count =
      stb_easy_font_print(4, 6, lines.data(), nullptr, strokes.data(), int(strokes.size() * sizeof(strokes[0])));
  for (auto& stroke : std::span(strokes).first(size_t(count)))
    for (int y = int(stroke[0].y); y < int(stroke[2].y); ++y)
      for (int x = int(stroke[0].x); x < int(stroke[2].x); ++x)
        if (x < size && y < size) pixels[size_t((size - 1 - y) * size + x)] = {40, 20, 60, 255};

  auto texture = Texture::create(size, size);
  texture->setPixels(pixels);
  return texture;
}

// What the text file beside a picture says of a sprite; false: nothing.
bool describe(std::string_view picture, std::string_view sprite, Sprite& into) {
  auto file = fmt::format("textures/{}.sprites", picture);
  bool found = false;
  written::eachRow(file, Resources::text(file).value_or(""), [&](auto& words) {
    if (written::plain(words[0]) != sprite) return;
    found = true;
    for (auto word : std::span(words).subspan(1)) {
      auto equals = std::min(word.find('='), word.size() - 1);
      auto key = word.substr(0, equals), value = word.substr(equals + 1);
      if (key == "rect")
        kindOf<Rect>().parse(&into.rect, value);
      else if (key == "border")
        kindOf<Vec4>().parse(&into.border, value);
      else if (key == "pivot")
        kindOf<Vec2>().parse(&into.pivot, value);
      else if (key == "unit")
        kindOf<double>().parse(&into.pixelsPerUnit, value);
      else
        throw std::invalid_argument(fmt::format("a sprite has no {}", word));
    }
  });
  return found;
}

Shared<Sprite> whole(Shared<Texture> texture) {
  auto sprite = std::make_shared<Sprite>();
  sprite->rect = {0, 0, double(texture->width), double(texture->height)};
  sprite->texture = std::move(texture);
  return sprite;
}

Shared<Asset> readSprite(std::string_view name) {
  auto slash = name.rfind('/');
  auto own = slash == name.npos ? name : name.substr(slash + 1);
  if (auto texture = Resources::find<Texture>(name)) {
    auto sprite = whole(texture);
    describe(name, own, *sprite);
    return sprite;
  }
  if (slash == name.npos) return nullptr;
  auto sheet = name.substr(0, slash);
  Sprite cut;
  if (pictureFile(sheet).empty() || !describe(sheet, own, cut)) return nullptr;
  cut.texture = Resources::load<Texture>(sheet);
  return std::make_shared<Sprite>(cut);
}

Shared<Asset> readMaterial(std::string_view name) {
  auto file = fmt::format("materials/{}.material", name);
  auto text = Resources::text(file);
  if (!text) return nullptr;
  Shared<Material> material;
  written::eachRow(file, *text, [&](auto& words) {
    if (words.size() != 2) throw std::invalid_argument("not a name and its value");
    auto key = words[0];
    auto value = written::plain(words[1]);
    if (key == "shader") {
      material = Material::create(value);
      if (!material) throw std::invalid_argument(fmt::format("there is no shader \"{}\"", value));
    } else if (!material) {
      throw std::invalid_argument("the shader comes first");
    } else if (key == "texture") {
      material->mainTexture = Resources::load<Texture>(value);
    } else if (key == "color") {
      material->color = kinds::parseColor(value);
    } else if (key == "queue") {
      material->queue = int(kinds::parseInt(value, 0, 10'000));
    } else if (key.starts_with('_')) {
      Vec4 four;
      bool isOne = value.find(',') == value.npos;
      if (!isOne) kindOf<Vec4>().parse(&four, value);
      material->values[std::string(key)] = isOne ? Material::Setting(float(kinds::parseNumber(value))) : four;
    } else {
      throw std::invalid_argument(fmt::format("a material has no {}", key));
    }
  });
  if (!material) throw std::runtime_error(file + " names no shader");
  return material;
}

Shared<Asset> plainMaterial(std::string_view name) {
  auto material = std::make_shared<Material>();
  material->shader = "Unlit/Transparent Colored";
  material->mainTexture = chequered(name);
  return material;
}

Resources::Kind<Texture> textures{readTexture, [](std::string_view name) -> Shared<Asset> { return chequered(name); }};
Resources::Kind<Sprite> sprites{readSprite,
                                [](std::string_view name) -> Shared<Asset> { return whole(chequered(name)); }};
Resources::Kind<Material> materials{readMaterial, plainMaterial};

}  // namespace

}  // namespace engine
