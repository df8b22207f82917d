#pragma once
#include "device/native/mina.h"
#include "engine/std.h"

struct OggVorbis_File;

// An Ogg Vorbis file, decoded piece by piece to 16-bit samples. One thread at a time.
class VorbisFile {
 public:
  // Or a code of mina.h. The address is one that mina.h describes.
  static std::variant<int32_t, std::unique_ptr<VorbisFile>> open(std::string_view uri);
  ~VorbisFile();

  const MINAUDIO_BUFFER_INFO& info() const { return info_; }
  int channels() const { return info_.channelCount; }
  int64_t frames() const { return frames_; }  // as the file says; a damaged one may end earlier

  int64_t tell() const { return at_; }
  bool seek(int64_t frame);
  size_t read(std::span<int16_t>);  // samples, of all channels; fewer only at the end

 private:
  VorbisFile();

  std::unique_ptr<OggVorbis_File> file_;
  bool isOpen_ = false;
  MINAUDIO_BUFFER_INFO info_{};
  int64_t frames_ = 0, at_ = 0;
};
