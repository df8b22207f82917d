#include "tools/demo/video.h"

#include "engine/media_library.h"

namespace {

using media::check;
using media::Owned;

struct FileCloser {
  void operator()(AVFormatContext* file) const {
    avio_closep(&file->pb);
    avformat_free_context(file);
  }
};
using File = std::unique_ptr<AVFormatContext, FileCloser>;

// One of the two tracks of the file: frames go in, packets come out.
class Track {
 public:
  Track(AVFormatContext& file, std::string_view encoder);
  void begin(const std::map<std::string, std::string>& options = {});  // when `codec` is filled in
  void write(AVFrame*);                                                // null: that was all
  double seconds() const { return double(next) * av_q2d(codec->time_base); }

  Owned<AVCodecContext> codec;
  int64_t next = 0;  // time stamp of the next frame

 private:
  AVFormatContext& file_;
  AVStream* const stream_;
  Owned<AVPacket> packet_{av_packet_alloc()};
};

Track::Track(AVFormatContext& file, std::string_view encoder)
    : file_(file), stream_(avformat_new_stream(&file, nullptr)) {
  auto found = avcodec_find_encoder_by_name(std::string(encoder).c_str());
  if (!found) throw std::runtime_error(fmt::format("there is no encoder \"{}\"", encoder));
  codec.reset(avcodec_alloc_context3(found));
  codec->thread_count = 1;  // with more of them the bytes differ from run to run
  codec->flags |= AV_CODEC_FLAG_BITEXACT;
  if (file.oformat->flags & AVFMT_GLOBALHEADER) codec->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
}

void Track::begin(const std::map<std::string, std::string>& options) {
  AVDictionary* wishes = nullptr;
  for (auto& [name, value] : options) av_dict_set(&wishes, name.c_str(), value.c_str(), 0);
  int opened = avcodec_open2(codec.get(), nullptr, &wishes);
  av_dict_free(&wishes);
  check(opened, codec->codec->name);
  stream_->time_base = codec->time_base;
  stream_->avg_frame_rate = codec->framerate;
  check(avcodec_parameters_from_context(stream_->codecpar, codec.get()), codec->codec->name);
}

void Track::write(AVFrame* frame) {
  if (frame) frame->pts = next;
  check(avcodec_send_frame(codec.get(), frame), codec->codec->name);
  while (avcodec_receive_packet(codec.get(), packet_.get()) >= 0) {
    packet_->stream_index = stream_->index;
    if (packet_->duration == 0) packet_->duration = 1;  // of a picture; else the last one would have none
    av_packet_rescale_ts(packet_.get(), codec->time_base, stream_->time_base);
    check(av_interleaved_write_frame(&file_, packet_.get()), file_.url);
  }
}

class Pictures : public Track {
 public:
  Pictures(AVFormatContext& file, const VideoPlan& plan, std::string_view encoder);
  bool ended() const { return next == plan_.pictures; }
  void writeNext();

 private:
  const VideoPlan& plan_;
  const size_t count_;
  std::vector<Color32> pixels_;
  Owned<AVFrame> frame_{av_frame_alloc()};
  Owned<SwsContext> toYuv_;
};

Pictures::Pictures(AVFormatContext& file, const VideoPlan& plan, std::string_view encoder)
    : Track(file, encoder),
      plan_(plan),
      count_(size_t(plan.width) * size_t(plan.height)),
      pixels_(count_ + 32),  // the library reads a little beyond the end
      toYuv_(sws_getContext(plan.width, plan.height, AV_PIX_FMT_RGBA, plan.width, plan.height, AV_PIX_FMT_YUV420P,
                            SWS_BILINEAR | SWS_BITEXACT, nullptr, nullptr, nullptr)) {
  codec->width = plan.width;
  codec->height = plan.height;
  codec->pix_fmt = AV_PIX_FMT_YUV420P;
  codec->colorspace = AVCOL_SPC_SMPTE170M;
  codec->time_base = {1, plan.rate};
  codec->framerate = {plan.rate, 1};
  codec->gop_size = std::max(plan.rate / 2, 1);
  codec->bit_rate = plan.bitsPerSecond;
  if (encoder == "libx264")
    begin({
        {"preset", "veryfast"},
        {"mbtree", "0"       }  // with it, one file in a hundred differs
    });
  else
    begin({
        {"deadline", "realtime"},
        {"cpu-used", "8"       }
    });
  frame_->width = plan.width;
  frame_->height = plan.height;
  frame_->format = codec->pix_fmt;
  check(av_frame_get_buffer(frame_.get(), 0), "a picture");
}

void Pictures::writeNext() {
  plan_.paint(int(next), std::span(pixels_).first(count_));
  // The libraries count rows from above.
  int stride = plan_.width * int(sizeof(Color32));
  auto top = reinterpret_cast<const uint8_t*>(&pixels_[count_ - size_t(plan_.width)]);
  int strides[] = {-stride};
  check(av_frame_make_writable(frame_.get()), "a picture");
  sws_scale(toYuv_.get(), &top, strides, 0, plan_.height, frame_->data, frame_->linesize);
  write(frame_.get());
  ++next;
}

class Sound : public Track {
 public:
  Sound(AVFormatContext& file, const VideoPlan& plan, std::string_view encoder);
  bool ended() const { return next == samples_; }
  void writeNext();

 private:
  const VideoPlan& plan_;
  int64_t samples_;
  Owned<AVFrame> frame_{av_frame_alloc()};
};

Sound::Sound(AVFormatContext& file, const VideoPlan& plan, std::string_view encoder)
    : Track(file, encoder), plan_(plan) {
  bool isOpus = encoder == "libopus";  // knows no other rate, and no planes
  codec->sample_rate = isOpus ? 48000 : 44100;
  codec->sample_fmt = isOpus ? AV_SAMPLE_FMT_FLT : AV_SAMPLE_FMT_FLTP;
  codec->time_base = {1, codec->sample_rate};
  codec->bit_rate = plan.soundBitsPerSecond;
  av_channel_layout_default(&codec->ch_layout, plan.isMono ? 1 : 2);
  begin();
  samples_ = int64_t(codec->sample_rate) * plan.pictures / plan.rate;
  frame_->sample_rate = codec->sample_rate;
  frame_->format = codec->sample_fmt;
  frame_->nb_samples = codec->frame_size;
  check(av_channel_layout_copy(&frame_->ch_layout, &codec->ch_layout), "sound");
  check(av_frame_get_buffer(frame_.get(), 0), "sound");
}

void Sound::writeNext() {
  check(av_frame_make_writable(frame_.get()), "sound");
  frame_->nb_samples = int(std::min(int64_t(codec->frame_size), samples_ - next));
  for (int i = 0; i < frame_->nb_samples; ++i) {
    auto both = plan_.sound(double(next + i) / codec->sample_rate);
    for (int channel = 0; channel < codec->ch_layout.nb_channels; ++channel) {
      bool isPlanar = codec->sample_fmt == AV_SAMPLE_FMT_FLTP;
      auto samples = reinterpret_cast<float*>(frame_->data[isPlanar ? channel : 0]);
      samples[isPlanar ? i : codec->ch_layout.nb_channels * i + channel] = both[size_t(channel)];
    }
  }
  write(frame_.get());
  next += frame_->nb_samples;
}

}  // namespace

void writeVideo(const std::filesystem::path& path, const VideoPlan& plan) {
  bool isMp4 = path.extension() == ".mp4";
  auto codec = [&](std::string_view wished, std::string_view ofMp4, std::string_view ofWebm) {
    return !wished.empty() ? wished : isMp4 ? ofMp4 : ofWebm;
  };
  av_log_set_level(AV_LOG_ERROR);

  AVFormatContext* made = nullptr;
  check(avformat_alloc_output_context2(&made, nullptr, nullptr, path.c_str()), path.string());
  File file(made);
  file->flags |= AVFMT_FLAG_BITEXACT;
  std::optional<Pictures> pictures;
  if (plan.paint) pictures.emplace(*file, plan, codec(plan.pictureCodec, "libx264", "libvpx-vp9"));
  std::optional<Sound> sound;
  if (plan.sound) sound.emplace(*file, plan, codec(plan.soundCodec, "aac", "libvorbis"));

  check(avio_open(&file->pb, ("file:" + path.string()).c_str(), AVIO_FLAG_WRITE), path.string());
  check(avformat_write_header(file.get(), nullptr), path.string());
  while (pictures && !pictures->ended()) {
    if (sound && !sound->ended() && sound->seconds() <= pictures->seconds())
      sound->writeNext();
    else
      pictures->writeNext();
  }
  while (sound && !sound->ended()) sound->writeNext();
  if (pictures) pictures->write(nullptr);
  if (sound) sound->write(nullptr);
  check(av_write_trailer(file.get()), path.string());
}
