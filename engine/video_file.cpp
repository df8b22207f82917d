#include "engine/video_file.h"

#include "engine/app.h"

namespace engine {

using media::check;
using media::Owned;

namespace {

constexpr int mostSoundRate = 192'000;  // a damaged file may ask for silence of gigabytes

// What the library says stands in our log, each line once in a row.
void log(void* speaker, int level, const char* format, va_list values) {
  if (level > AV_LOG_WARNING) return;
  thread_local int isAtLineBegin = 1;
  thread_local std::string last;
  std::array<char, 500> line;
  av_log_format_line2(speaker, level, format, values, line.data(), int(line.size()), &isAtLineBegin);
  std::string text = line.data();
  while (!text.empty() && std::isspace(static_cast<unsigned char>(text.back()))) text.pop_back();
  if (text.empty() || text == last) return;
  last = text;
  Log::write(LogLevel::Info, text);
}
[[maybe_unused]] const bool isHeard = (av_log_set_callback(log), true);

Owned<AVFormatContext> openLocal(const std::filesystem::path& path, std::atomic<bool>& stop) {
  auto file = avformat_alloc_context();
  file->interrupt_callback = {[](void* stop) { return int(static_cast<std::atomic<bool>*>(stop)->load()); }, &stop};
  // A downloaded file may really be a play list, which names other files or addresses.
  AVDictionary* options = nullptr;
  av_dict_set(&options, "format_whitelist", "matroska,mov", 0);
  av_dict_set(&options, "protocol_whitelist", "file", 0);
  int result = avformat_open_input(&file, ("file:" + path.string()).c_str(), nullptr, &options);  // frees it on failure
  av_dict_free(&options);
  check(result, "it can't be opened");
  return Owned<AVFormatContext>(file);
}

}  // namespace

VideoFile::VideoFile(const std::filesystem::path& path, std::atomic<bool>& stop)
    : path_(path), stop_(stop), file_(openLocal(path, stop)) {
  check(avformat_find_stream_info(file_.get(), nullptr), "its tracks can't be read");
  pictures_ = openTrack(AVMEDIA_TYPE_VIDEO);
  if (!pictures_.codec) throw std::runtime_error("it has no pictures that can be decoded");
  sound_ = openTrack(AVMEDIA_TYPE_AUDIO);
  if (sound_.codec && sound_.codec->sample_rate > mostSoundRate) sound_ = {};
  if (sound_.codec) soundRate_ = sound_.codec->sample_rate;
  held_ = next(pictures_);
  if (!held_.data) throw std::runtime_error("none of its pictures can be decoded");
  zero_ = held_.at;
  held_.at = 0;
}

VideoFile::Track VideoFile::openTrack(AVMediaType type) {
  const AVCodec* decoder = nullptr;
  int index = av_find_best_stream(file_.get(), type, -1, -1, &decoder, 0);
  if (index < 0 || !decoder) return {};
  auto& stream = *file_->streams[index];
  Owned<AVCodecContext> codec(avcodec_alloc_context3(decoder));
  codec->pkt_timebase = stream.time_base;
  codec->thread_count = 1;
  codec->max_pixels = 8192 * 8192;  // as for pictures: a few bytes could ask for all memory
  if (avcodec_parameters_to_context(codec.get(), stream.codecpar) < 0) return {};
  if (avcodec_open2(codec.get(), decoder, nullptr) < 0) return {};
  return {.codec = std::move(codec), .index = index, .unit = av_q2d(stream.time_base)};
}

void VideoFile::reopen() {
  file_ = openLocal(path_, stop_);
  for (auto track : {&pictures_, &sound_})
    if (track->codec && (track->index >= int(file_->nb_streams) ||
                         file_->streams[track->index]->codecpar->codec_id != track->codec->codec_id))
      throw std::runtime_error("another file has taken its place");
}

double VideoFile::duration() const {
  if (length_) return *length_;
  auto& stream = *file_->streams[pictures_.index];
  if (stream.duration != AV_NOPTS_VALUE) return double(stream.duration) * pictures_.unit;
  return file_->duration != AV_NOPTS_VALUE ? double(file_->duration) / AV_TIME_BASE : 0;
}

double VideoFile::at(const Track& track, double second) const {
  return second - zero_ - begin_ + track.round * length_.value_or(0);
}

// --- Packets. Each track has a queue of its own: one that waits until its frames are wanted must not keep the other
// from going on.

void VideoFile::read() {
  Owned<AVPacket> packet(av_packet_alloc());
  int result = av_read_frame(file_.get(), packet.get());
  if (result == AVERROR_EOF) {
    isAtEnd_ = true;
    if (!length_ && readTo_ > zero_) length_ = readTo_ - zero_;
    begin_ = std::min(begin_, length_.value_or(begin_));
    for (auto track : {&pictures_, &sound_})
      if (track->codec) track->packets.push_back(nullptr);
    return;
  }
  check(result, "it can't be read to its end");
  if (packet->stream_index == sound_.index) return sound_.packets.push_back(std::move(packet));
  if (packet->stream_index != pictures_.index) return;
  if (packet->pts != AV_NOPTS_VALUE) {
    auto rate = file_->streams[pictures_.index]->avg_frame_rate;
    double lasts = packet->duration > 0 ? double(packet->duration) * pictures_.unit : rate.num ? 1 / av_q2d(rate) : 0;
    readTo_ = std::max(readTo_, double(packet->pts) * pictures_.unit + lasts);
  }
  pictures_.packets.push_back(std::move(packet));
}

VideoFile::Frame VideoFile::next(Track& track) {
  Owned<AVFrame> frame(av_frame_alloc());
  for (;;) {
    int result = avcodec_receive_frame(track.codec.get(), frame.get());
    if (result >= 0) {
      double second = double(frame->best_effort_timestamp) * track.unit;
      return {std::move(frame), at(track, second)};
    }
    if (result == AVERROR_EOF) {
      avcodec_flush_buffers(track.codec.get());
      track.packets.pop_front();  // the mark
      track.hasEnded = true;
      return {};
    }
    while (track.packets.empty()) read();
    avcodec_send_packet(track.codec.get(), track.packets.front().get());  // a broken one is missing, and that is all
    if (track.packets.front()) track.packets.pop_front();
  }
}

// The next round. The track that comes first sends the file back to its beginning.
bool VideoFile::beginAgain(Track& track, bool loops) {
  if (track.round == round_) {
    if (!loops) return false;
    if (readTo_ <= zero_) throw std::runtime_error("it has become empty");
    reopen();
    isAtEnd_ = false;
    readTo_ = -INFINITY;
    ++round_;
  }
  ++track.round;
  track.hasEnded = false;
  return true;
}

VideoFile::Frame VideoFile::nextOfLoop(Track& track, bool loops) {
  while (!track.hasEnded || beginAgain(track, loops))
    if (auto frame = next(track); frame.data) return frame;
  return {};
}

void VideoFile::jump(double second) {
  auto wanted = int64_t(std::llround((zero_ + second) / pictures_.unit));
  if (second > 0)
    check(avformat_seek_file(file_.get(), pictures_.index, INT64_MIN, wanted, wanted, 0), "it can't be sought");
  else  // sought, it would lack the sound that is stored before the first picture
    reopen();
  for (auto track : {&pictures_, &sound_}) {
    if (track->codec) avcodec_flush_buffers(track->codec.get());
    track->packets.clear();
    track->round = 0;
    track->hasEnded = false;
  }
  round_ = 0;
  isAtEnd_ = false;
  readTo_ = -INFINITY;
}

void VideoFile::seek(double second) {
  begin_ = std::min(second, length_.value_or(second));
  given_ = stretchAt_ = 0;
  stretch_.clear();
  isInStep_ = false;
  // Pictures may be stored before others that are shown earlier, so the first try can lead a little too far.
  for (double before = 0; before <= second + 1; before += 1) {
    jump(std::max(second - before, 0.0));
    held_ = next(pictures_);
    if (!held_.data || held_.at <= earlier) return;
  }
}

// --- Pictures.

bool VideoFile::nextPicture(bool loops, VideoPicture& picture) {
  for (;;) {
    auto frame = std::exchange(held_, nextOfLoop(pictures_, loops));
    if (!frame.data && !held_.data) return false;
    // Of those before the place that was sought, only the last one counts.
    if (!frame.data || (held_.data && held_.at <= earlier)) continue;
    convert(*frame.data, picture);
    picture.at = frame.at;
    return true;
  }
}

void VideoFile::convert(const AVFrame& frame, VideoPicture& picture) {
  auto before = colors_.get();
  colors_.reset(sws_getCachedContext(colors_.release(), frame.width, frame.height, AVPixelFormat(frame.format),
                                     frame.width, frame.height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr,
                                     nullptr));
  if (!colors_) throw std::runtime_error("its colours are unknown");
  if (colors_.get() != before) {
    int *from, *to, fromRange, toRange, brightness, contrast, saturation;
    sws_getColorspaceDetails(colors_.get(), &from, &fromRange, &to, &toRange, &brightness, &contrast, &saturation);
    bool isHd =
        frame.colorspace == AVCOL_SPC_BT709 || (frame.colorspace == AVCOL_SPC_UNSPECIFIED && frame.height > 576);
    sws_setColorspaceDetails(colors_.get(), sws_getCoefficients(isHd ? SWS_CS_ITU709 : SWS_CS_ITU601),
                             frame.color_range == AVCOL_RANGE_JPEG, to, toRange, brightness, contrast, saturation);
  }
  picture.width = frame.width;
  picture.height = frame.height;
  // The library counts rows from above. It writes many columns at a time, the last time beyond the row's end.
  auto width = size_t(frame.width), height = size_t(frame.height), wide = (width + 31) / 32 * 32;
  picture.pixels.resize(wide * height);
  auto top = reinterpret_cast<uint8_t*>(&picture.pixels[wide * (height - 1)]);
  int stride = -int(wide * sizeof(Color32));
  sws_scale(colors_.get(), frame.data, frame.linesize, 0, frame.height, &top, &stride);
  if (wide == width) return;
  for (size_t row = 1; row < height; ++row)
    std::copy_n(picture.pixels.begin() + ptrdiff_t(row * wide), width, picture.pixels.begin() + ptrdiff_t(row * width));
  picture.pixels.resize(width * height);
}

// --- Sound.

int64_t VideoFile::endOfSound() const { return std::llround((*length_ * (sound_.round + 1) - begin_) * soundRate_); }

std::span<const int16_t> VideoFile::nextSound(bool loops) {
  while (stretch_.empty() && given_ >= stretchAt_) {
    if (sound_.hasEnded && !beginAgain(sound_, loops)) return {};
    readSound();
  }
  taken_.clear();
  if (given_ < stretchAt_)
    taken_.resize(size_t(std::min(stretchAt_ - given_, int64_t(soundRate_ / 10))) * 2);
  else
    std::swap(taken_, stretch_);
  given_ += int64_t(taken_.size() / 2);
  return taken_;
}

void VideoFile::readSound() {
  // Where the sound pauses, the search for more would take the whole file into memory.
  while (sound_.packets.empty() && !isRead(sound_)) {
    if (at(sound_, readTo_) > double(given_) / soundRate_ + 2) {
      stretchAt_ = given_ + soundRate_ / 10;
      return;
    }
    read();
  }
  auto frame = next(sound_);
  if (!frame.data) {
    stretchAt_ = endOfSound();
    isInStep_ = false;
    return;
  }
  convert(*frame.data, stretch_);
  stretchAt_ = std::llround(frame.at * soundRate_);
  // Rounded time stamps would make small holes everywhere.
  if (isInStep_ && std::abs(stretchAt_ - given_) < soundRate_ / 50) stretchAt_ = given_;
  if (auto late = std::min(given_ - stretchAt_, int64_t(stretch_.size() / 2)); late > 0) {
    stretch_.erase(stretch_.begin(), stretch_.begin() + ptrdiff_t(late * 2));
    stretchAt_ = given_;
  }
  isInStep_ = !stretch_.empty();
  // Nothing after the last picture: it would be a gap in every loop.
  auto end = stretchAt_ + int64_t(stretch_.size() / 2);
  while (!isRead(sound_) && at(sound_, readTo_) * soundRate_ < double(end)) read();
  if (!isRead(sound_) || end <= endOfSound()) return;
  stretchAt_ = std::min(stretchAt_, endOfSound());
  stretch_.resize(size_t(endOfSound() - stretchAt_) * 2);
}

void VideoFile::convert(const AVFrame& frame, std::vector<int16_t>& stereo) {
  Owned<AVFrame> made(av_frame_alloc());
  made->format = AV_SAMPLE_FMT_S16;
  made->sample_rate = soundRate_;
  av_channel_layout_default(&made->ch_layout, 2);
  if (swr_convert_frame(toStereo_.get(), made.get(), &frame) < 0) {  // the sound has another form from here on
    check(swr_config_frame(toStereo_.get(), made.get(), &frame), "its sound is unknown");
    check(swr_convert_frame(toStereo_.get(), made.get(), &frame), "its sound is unknown");
  }
  auto samples = reinterpret_cast<const int16_t*>(made->data[0]);
  stereo.assign(samples, samples + ptrdiff_t(made->nb_samples) * 2);
}

}  // namespace engine
