/*
 * Opens an Ogg Vorbis file from a path or from memory and reads it as 16-bit samples through
 * vorbisfile. Both ways end in OpenFile, which checks the form and works out the length. From then
 * on `at_` counts the frames, which Seek sets and Read moves on.
 */
#include "device/native/vorbis_file.h"

#include <vorbis/vorbisfile.h>

#include "engine/engine.h"
#include "foundation/uri.h"

namespace {

std::string PathOf(std::string_view uri) {
  if (MakeFileUri::IsApkUri(uri)) {
    auto path = uri.substr(MakeFileUri::APK_URI_START);
    // Slashes in front are dropped, so that the rest counts as relative; a path of nothing but
    // slashes becomes empty.
    return Resources::file(path.substr(std::min(path.find_first_not_of('/'), path.size()))).string();
  }
  return std::string(MakeFileUri::IsFileUri(uri) ? uri.substr(MakeFileUri::FILE_URI_START) : uri);
}

}  // namespace

VorbisFile::VorbisFile() : file_(std::make_unique<OggVorbis_File>()) {}

VorbisFile::~VorbisFile() {
  // Closes the stream too, through the default callbacks.
  if (isOpen_) ov_clear(file_.get());
}

VorbisFile::Opened VorbisFile::Open(std::string_view uri) {
  auto stream = std::fopen(PathOf(uri).c_str(), "rb");
  return stream ? OpenFile(stream) : MINA_ERR_IO_NOT_FOUND;
}

VorbisFile::Opened VorbisFile::OpenMemory(std::span<const std::byte> ov) {
  if (ov.empty()) return MINA_ERR_IO_BUFFER_IS_NULL;
  auto stream = fmemopen(const_cast<std::byte*>(ov.data()), ov.size(), "rb");
  return stream ? OpenFile(stream) : MINA_ERR_IO_INTERNAL_ERROR;
}

// Takes over `stream`. If opening fails, vorbisfile leaves it open and it is closed here; after
// that the destructor does it, also when the form is refused further down.
VorbisFile::Opened VorbisFile::OpenFile(std::FILE* stream) {
  std::unique_ptr<VorbisFile> opened(new VorbisFile);
  auto file = opened->file_.get();
  if (ov_open_callbacks(stream, file, nullptr, 0, OV_CALLBACKS_DEFAULT) != 0) {
    std::fclose(stream);
    return MINA_ERR_OV_FAIL;
  }
  opened->isOpen_ = true;

  // Several files may be joined to one. It ends for us where the sound changes its form.
  auto first = *ov_info(file, 0);
  for (int i = 0; i < ov_streams(file); i++) {
    auto part = ov_info(file, i);
    if (part->rate != first.rate || part->channels != first.channels) break;
    // The total is negative when vorbisfile can't tell it, and then counts as 0.
    opened->frames_ += std::max(ov_pcm_total(file, i), ogg_int64_t(0));
  }
  // The size has to fit into 32 bits: stereo at 44100 Hz takes 176400 bytes a second, so 12174
  // seconds still fit.
  int64_t bytes = opened->frames_ * first.channels * int64_t(sizeof(int16_t));
  if (first.channels < 1 || first.channels > 2 || first.rate < 1 || bytes > std::numeric_limits<int32_t>::max())
    return MINA_ERR_OV_FAIL;

  auto rate = int32_t(first.rate);
  opened->info_ = {.pcmSize = int32_t(bytes),
                   .frequency = rate,
                   .channelCount = first.channels,
                   .bitrate = std::max(int32_t(ov_bitrate(file, -1)), 0),
                   .secTimeLength = float(double(opened->frames_) / rate),
                   .pcmSizePerSec = rate * first.channels * int32_t(sizeof(int16_t))};
  return opened;
}

bool VorbisFile::Seek(int64_t frame) {
  if (ov_pcm_seek(file_.get(), frame) != 0) return false;
  at_ = frame;
  return true;
}

// ov_read mostly gives less than was asked, hence the loop. The length is an int, so one call asks
// for 1 MiB at most.
size_t VorbisFile::Read(std::span<int16_t> samples) {
  auto left = std::as_writable_bytes(samples);
  while (!left.empty() && at_ < frames_) {
    int part;
    long bytes = ov_read(file_.get(), reinterpret_cast<char*>(left.data()), int(std::min(left.size(), size_t(1) << 20)),
                         0, sizeof(int16_t), true, &part);
    if (bytes == OV_HOLE) continue;  // a damaged place, which is left out
    // A joined part with other channels would garble the samples, so reading ends before it is
    // counted.
    if (bytes <= 0 || ov_info(file_.get(), part)->channels != Channels()) break;
    left = left.subspan(size_t(bytes));
    // 4096 bytes of stereo are 2048 samples, or 1024 frames.
    at_ += bytes / int64_t(sizeof(int16_t)) / Channels();
  }
  return samples.size() - left.size() / sizeof(int16_t);
}
