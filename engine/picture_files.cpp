/*
 * Builds the stb decoder and encoders into this file, with zlib and an allocator of its own, and
 * wraps them for the engine's pixel order. The macros must stand before the stb headers, which
 * read them when included. Reading checks the file and its header before it decodes; writing turns
 * the rows over and gathers the encoder's output in a vector.
 */
#include "engine/picture_files.h"

#include <zlib.h>

#include <cstdlib>

// The writer's own compression leaves files a quarter larger.
namespace {
// The writer releases the result with free(), so it has to come from malloc(). compressBound()
// gives room for the worst case; the last parameter, a quality, is ignored.
unsigned char* deflated(unsigned char* bytes, int size, int* written, int) {
  auto room = compressBound(uLong(size));
  auto packed = static_cast<unsigned char*>(std::malloc(room));
  if (packed && compress2(packed, &room, bytes, uLong(size), Z_DEFAULT_COMPRESSION) != Z_OK) room = 0;
  *written = int(room);
  return packed;
}
}  // namespace
#define STBIW_ZLIB_COMPRESS deflated

// Cleared memory: of a damaged JPEG the decoder reads tables that the file never defined.
#define STBI_MALLOC(size) std::calloc(size, 1)
#define STBI_REALLOC std::realloc
#define STBI_FREE std::free

#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_STATIC
#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
#define STBI_NO_STDIO
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STB_IMAGE_WRITE_STATIC
#define STBI_WRITE_NO_STDIO
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Wunused-function"
#include <stb/stb_image.h>
#include <stb/stb_image_write.h>
#pragma clang diagnostic pop

namespace engine {

namespace {

constexpr int mostSide = 8192;

// The decoder fills what a cut-off JPEG lacks with grey and reports success.
bool isCutOff(std::span<const std::byte> file) {
  constexpr std::array start{std::byte{0xff}, std::byte{0xd8}}, end{std::byte{0xff}, std::byte{0xd9}};
  // Anything that doesn't start as a JPEG is left for the decoder to judge.
  if (file.size() < 4 || !std::equal(start.begin(), start.end(), file.begin())) return false;
  // The end marker may stand anywhere, so extra bytes after it do no harm.
  return std::find_end(file.begin(), file.end(), end.begin(), end.end()) == file.end();
}

void append(void* to, void* data, int size) {
  // The encoder may deliver a file in several pieces, so each is added at the end.
  auto bytes = static_cast<const std::byte*>(data);
  auto& file = *static_cast<std::vector<std::byte>*>(to);
  file.insert(file.end(), bytes, bytes + size);
}

std::vector<Color32> highestFirst(int width, int height, std::span<const Color32> colors) {
  std::vector<Color32> turned;
  turned.reserve(colors.size());
  // Image files start with the top row, so three rows go out as 2, 1, 0. Needs width * height
  // colors.
  for (size_t row = size_t(height); row-- > 0;) {
    auto line = colors.subspan(row * size_t(width), size_t(width));
    turned.insert(turned.end(), line.begin(), line.end());
  }
  return turned;
}

}  // namespace

std::optional<Pixels> readPicture(std::span<const std::byte> file) {
  if (file.empty() || file.size() > size_t(std::numeric_limits<int>::max()) || isCutOff(file)) return {};
  auto bytes = reinterpret_cast<const stbi_uc*>(file.data());
  int width, height, channels;
  if (!stbi_info_from_memory(bytes, int(file.size()), &width, &height, &channels)) return {};
  // Bounds the decoded picture to 8192 * 8192 * 4 bytes, 256 MiB.
  if (width > mostSide || height > mostSide) return {};

  // Makes row 0 the lowest. The setting belongs to the calling thread, so it is made at each call
  // and disturbs no other thread.
  stbi_set_flip_vertically_on_load_thread(true);
  // The 4 asks for RGBA whatever the file holds, which the copy into Color32 below relies on.
  std::unique_ptr<stbi_uc, void (*)(void*)> decoded(
      stbi_load_from_memory(bytes, int(file.size()), &width, &height, &channels, 4), stbi_image_free);
  if (!decoded) return {};
  Pixels pixels{width, height, std::vector<Color32>(size_t(width) * size_t(height))};
  std::memcpy(pixels.colors.data(), decoded.get(), pixels.colors.size() * sizeof(Color32));
  return pixels;
}

std::vector<std::byte> writePng(int width, int height, std::span<const Color32> colors) {
  std::vector<std::byte> file;
  auto rows = highestFirst(width, height, colors);
  stbi_write_png_to_func(append, &file, width, height, 4, rows.data(), width * 4);
  return file;
}

std::vector<std::byte> writeJpeg(int width, int height, std::span<const Color32> colors, int quality) {
  std::vector<std::byte> file;
  auto rows = highestFirst(width, height, colors);
  stbi_write_jpg_to_func(append, &file, width, height, 4, rows.data(), quality);
  return file;
}

}  // namespace engine
