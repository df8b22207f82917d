#pragma once
#include "engine/math.h"
#include "engine/media_library.h"

// A video file, from which pictures and sound are taken one after the other. Only the decoder uses this.
namespace engine {

// WebM rounds its time stamps to milliseconds: who looks at 1/60 s would often miss the picture of that moment.
constexpr double earlier = 0.001;

struct VideoPicture {
  double at = 0;  // see VideoFile
  int width = 0, height = 0;
  std::vector<Color32> pixels;  // row 0 is the lowest
};

// Its `at` counts seconds since the file was opened or last sought, and goes on through loops. Everything but `stop`
// belongs to one thread. What can't be read or decoded is thrown.
class VideoFile {
 public:
  VideoFile(const std::filesystem::path&, std::atomic<bool>& stop);  // stop: breaks off what lasts

  double duration() const;                                  // before the end has been read, as the file says
  std::optional<double> length() const { return length_; }  // exact: to the end of the last picture
  Vec2 size() const { return {double(pictures_.codec->width), double(pictures_.codec->height)}; }
  int soundRate() const { return soundRate_; }  // 0: it is silent

  void seek(double second);
  // False and empty: none is left. In a loop the file begins again, without a gap.
  bool nextPicture(bool loops, VideoPicture&);
  std::span<const int16_t> nextSound(bool loops);  // stereo, as long as the pictures; until the next call

 private:
  struct Track {
    media::Owned<AVCodecContext> codec;
    int index = -1;
    double unit = 0;                               // seconds of a time stamp
    std::deque<media::Owned<AVPacket>> packets{};  // read, but not yet decoded; null: the file ended
    int round = 0;                                 // how often it has begun again
    bool hasEnded = false;                         // in this round
  };
  struct Frame {
    media::Owned<AVFrame> data;
    double at = 0;
  };

  Track openTrack(AVMediaType);
  void reopen();             // from its beginning
  void read();               // one more packet
  void jump(double second);  // to the last picture before it that stands alone
  Frame next(Track&);        // without data: the round has ended
  bool beginAgain(Track&, bool loops);
  Frame nextOfLoop(Track&, bool loops);
  double at(const Track&, double second) const;
  bool isRead(const Track& track) const { return track.round < round_ || isAtEnd_; }  // all of its round
  int64_t endOfSound() const;                                                         // of its round, in samples
  void readSound();
  void convert(const AVFrame&, VideoPicture&);
  void convert(const AVFrame&, std::vector<int16_t>& stereo);

  const std::filesystem::path path_;
  std::atomic<bool>& stop_;
  media::Owned<AVFormatContext> file_;
  Track pictures_, sound_;
  double zero_ = 0;   // the time stamp of the first picture, in seconds
  double begin_ = 0;  // where the file was last sought
  std::optional<double> length_;
  int round_ = 0;  // of what is read
  bool isAtEnd_ = false;
  double readTo_ = -INFINITY;  // the end of the last picture that was read in this round

  Frame held_;  // the picture after the one that was taken last
  media::Owned<SwsContext> colors_;

  int soundRate_ = 0;
  int64_t given_ = 0;             // samples of each side
  std::vector<int16_t> stretch_;  // the next ones,
  int64_t stretchAt_ = 0;         // and where they belong; what lies between is silence
  bool isInStep_ = false;         // given_ and the time stamps
  std::vector<int16_t> taken_;
  media::Owned<SwrContext> toStereo_{swr_alloc()};
};

}  // namespace engine
