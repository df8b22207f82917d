#pragma once
#include "engine/std.h"
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

// The ffmpeg libraries in our manners: what they hand out frees itself, and what they refuse is thrown. Only who reads
// or writes videos uses this.
namespace engine::media {

struct Free {
  void operator()(AVFormatContext* opened) const { avformat_close_input(&opened); }
  void operator()(AVCodecContext* codec) const { avcodec_free_context(&codec); }
  void operator()(AVFrame* frame) const { av_frame_free(&frame); }
  void operator()(AVPacket* packet) const { av_packet_free(&packet); }
  void operator()(SwsContext* pictures) const { sws_freeContext(pictures); }
  void operator()(SwrContext* sound) const { swr_free(&sound); }
};
template <class T>
using Owned = std::unique_ptr<T, Free>;

inline int check(int result, std::string_view what) {
  if (result >= 0) return result;
  std::array<char, AV_ERROR_MAX_STRING_SIZE> reason{};
  av_strerror(result, reason.data(), reason.size());
  throw std::runtime_error(fmt::format("{}: {}", what, reason.data()));
}

}  // namespace engine::media
