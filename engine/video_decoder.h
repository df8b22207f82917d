#pragma once
#include <condition_variable>

#include "engine/audio.h"
#include "engine/video_file.h"

// Decodes a video on a thread of its own, a little ahead of what is shown: at most four pictures and a quarter of a
// second of sound. Only the player uses this, on the main thread. Its seconds count from where it was last sought, and
// go on through loops.
namespace engine {

class VideoDecoder {
 public:
  explicit VideoDecoder(std::filesystem::path);
  ~VideoDecoder();

  struct File {  // what is known of it
    bool isOpen = false;
    std::string trouble{};  // why it can't be played
    Vec2 size{};
    double duration = 0;
    std::optional<double> length{};  // exact, once its end has been decoded
  };
  File file() const;

  void seek(double second);  // stands still until run()
  void setLooping(bool);
  void run(bool);  // the sound plays, or stands still
  bool hasSound() const;
  double heard() const;  // seconds of sound
  void setVolume(float);
  void lastSamples(std::span<float>) const;  // that were heard

  // The newest picture that is due, unless it was the answer already; after a seek the first one, in any case. It stays
  // until the next call.
  const VideoPicture* due(double second);
  // Headless: waits until there is all that can be had now, with the sound up to this second.
  void awaitAll(double second);

 private:
  void work();
  void decode(VideoFile&);
  bool takeSeek(VideoFile&);
  bool addPicture(VideoFile&);
  bool addSound(VideoFile&);
  void wake();  // holding the mutex

  static constexpr size_t ahead = 4;
  static constexpr double soundAhead = 0.25;

  const std::filesystem::path path_;
  std::atomic<bool> closing_ = false, looping_ = false;

  mutable std::mutex mutex_;  // for what follows
  std::condition_variable changed_;
  int64_t asked_ = 0, answered_ = 0;  // how often the main thread woke this one; by then all was done
  bool hasEnded_ = false;
  File known_;
  std::unique_ptr<AudioStream> sound_;  // made once, by the thread
  std::optional<double> sought_;
  bool isRunning_ = false;
  double soundWanted_ = 0;

  // A ring: the one that is shown, and those that come. The thread writes only where none of them is.
  std::array<VideoPicture, ahead + 1> pictures_;
  size_t first_ = 0, count_ = 0;
  bool isShown_ = false;

  double soundGiven_ = 0;  // of the thread
  std::thread thread_;     // uses all of the above
};

}  // namespace engine
