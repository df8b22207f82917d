#include "foundation/gzip.h"

#define ZLIB_CONST
#include <zlib.h>

#include "foundation/types.h"

namespace {

constexpr int gzipFormat = 16 + MAX_WBITS;
constexpr size_t chunk = 64 * 1024;

void feed(z_stream& stream, std::string_view bytes) {
  stream.next_in = reinterpret_cast<const Bytef*>(bytes.data());
  stream.avail_in = uInt(bytes.size());
}

// The length that the data gives at its end, so that a large text needn't move as it grows. Only a hint: damaged data
// may claim gigabytes, so no more than text is ever packed.
size_t lengthHint(std::string_view bytes) {
  uint32_t length = 0;
  if (bytes.size() < sizeof length) return 0;
  std::memcpy(&length, bytes.data() + bytes.size() - sizeof length, sizeof length);
  return std::min<size_t>(length, 16 * bytes.size());
}

// Appends what `step` writes into a buffer. `step` answers whether there is more.
template <class Step>
void collect(z_stream& stream, std::string& out, Step step) {
  std::array<char, chunk> buffer;
  for (bool goesOn = true; goesOn;) {
    stream.next_out = reinterpret_cast<Bytef*>(buffer.data());
    stream.avail_out = buffer.size();
    goesOn = step();
    out.append(buffer.data(), buffer.size() - stream.avail_out);
  }
}

}  // namespace

void GZipCompressor::Decompress(std::string_view bytes, std::string& text) {
  z_stream stream{};
  if (inflateInit2(&stream, gzipFormat) != Z_OK) throw std::bad_alloc();
  std::unique_ptr<z_stream, decltype(&inflateEnd)> end(&stream, &inflateEnd);
  std::string content;
  content.reserve(lengthHint(bytes));
  feed(stream, bytes);
  collect(stream, content, [&] {
    int result = inflate(&stream, Z_NO_FLUSH);
    if (result == Z_STREAM_END) {
      if (stream.avail_in == 0) return false;
      result = inflateReset(&stream);  // another member follows
    }
    if (result == Z_OK) return true;
    if (result == Z_MEM_ERROR) throw std::bad_alloc();
    throw std::runtime_error(fmt::format("the gzip data is {} at byte {} of {}: {}",
                                         result == Z_BUF_ERROR ? "cut" : "damaged", bytes.size() - stream.avail_in,
                                         bytes.size(), stream.msg ? stream.msg : "it ends too early"));
  });
  text = ToValidUtf8(std::move(content));
}

std::string GZipCompressor::Compress(std::string_view text) {
  z_stream stream{};
  if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, gzipFormat, 8, Z_DEFAULT_STRATEGY) != Z_OK)
    throw std::bad_alloc();
  std::unique_ptr<z_stream, decltype(&deflateEnd)> end(&stream, &deflateEnd);
  std::string bytes;
  feed(stream, text);
  collect(stream, bytes, [&] { return deflate(&stream, Z_FINISH) != Z_STREAM_END; });
  return bytes;
}
