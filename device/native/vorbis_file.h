#pragma once
#include "device/native/mina.h"
#include "engine/std.h"

struct OggVorbis_File;

// An Ogg Vorbis file, decoded piece by piece to 16-bit samples. One thread at a time.
class VorbisFile {
 public:
  // Or a code of mina.h.
  using Opened = std::variant<int32_t, std::unique_ptr<VorbisFile>>;
  static Opened Open(std::string_view uri);                 // as mina.h describes them
  static Opened OpenMemory(std::span<const std::byte> ov);  // which has to outlive it
  ~VorbisFile();

  const MINAUDIO_BUFFER_INFO& Info() const { return info_; }
  int Channels() const { return info_.channelCount; }
  int64_t Frames() const { return frames_; }  // as the file says; a damaged one may end earlier

  int64_t Tell() const { return at_; }
  bool Seek(int64_t frame);
  size_t Read(std::span<int16_t>);  // samples, of all channels; fewer only at the end

 private:
  VorbisFile();
  static Opened OpenFile(std::FILE*);

  std::unique_ptr<OggVorbis_File> file_;
  bool isOpen_ = false;
  MINAUDIO_BUFFER_INFO info_{};
  int64_t frames_ = 0, at_ = 0;
};
