#pragma once
#include "engine/render.h"

namespace engine {

// Plays WebM and MP4 files. Two players in turn give a change without a gap: the next one opens and shows its first
// frame while the other still plays. While it is hidden, or its object inactive, a player stands still.
class VideoPlayer : public Listed<VideoPlayer> {
 public:
  enum What : int {
    Prepared,
    FirstFrameReady,  // also without autoPlay
    FinishedPlaying,  // each time, but not when looping
    Error,            // the file is missing or broken; it is closed
    Looped,           // begins again by itself
  };
  Event<Ref<VideoPlayer>, What> told;  // at the start of a frame; of the file that was opened last
  bool loop = false, muted = false;
  float volume = 1;
  Shared<Texture> texture;  // holds the frame shown now; null before the first. The same one until close()

  void open(const std::filesystem::path&, bool autoPlay);
  void close();
  void play();  // after the end or stop(): from the start
  void pause();
  void stop();    // the frame stays
  void rewind();  // paused at its start
  void seek(double seconds);
  bool isPlaying() const;
  double time() const;
  double duration() const;
  Vec2 frameSize() const;
  void heard(std::span<float>) const;  // the last samples of its sound, as one channel; silence without one

  VideoPlayer();
  ~VideoPlayer() override;
  void whenDisabled() override;
  void whenPaused(bool) override;
  FIELDS(VideoPlayer, Component, loop, muted, volume)

  // By the frame loop.
  void awaitDecoder();
  void turn();

 private:
  void goOn();
  bool tell(What);

  struct Playback;  // of one open()
  std::shared_ptr<Playback> playback;
};

}  // namespace engine
