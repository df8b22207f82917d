#pragma once
#include "engine/math.h"

// Makes videos: for the demo content, and for the tests of what plays them. The same plan gives the same bytes.
struct VideoPlan {
  int width = 320, height = 180;  // even
  int rate = 30;                  // pictures a second
  int pictures = 30;
  std::function<void(int number, std::span<Color32>)> paint{};  // row 0 is the lowest; none: sound alone, as .ogg
  std::function<std::array<float, 2>(double seconds)> sound{};  // left and right, -1..1; none: a silent file
  bool isMono = false;                                          // its left side alone
  int bitsPerSecond = 1'000'000, soundBitsPerSecond = 128'000;
  std::string_view pictureCodec = "", soundCodec = "";  // of libavcodec; empty: as usual for the kind of file
};

void writeVideo(const std::filesystem::path& webmOrMp4OrOgg, const VideoPlan&);
