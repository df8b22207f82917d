#pragma once
#include "engine/render.h"

namespace engine {

// Decodes on its own thread. Two players in turn give a change without a gap: the next one opens and shows its first
// frame while the other still plays.
class VideoPlayer : public Component {
 public:
  enum What : int { Prepared, FirstFrameReady, FinishedPlaying, Error };
  Event<Ref<VideoPlayer>, What> told;
  bool loop = false, muted = false;
  float volume = 1;
  Shared<Texture> texture;  // holds the frame shown now

  void open(const std::filesystem::path&, bool autoPlay);
  void close();
  void play();
  void pause();
  void stop();
  void rewind();
  void seek(double seconds);
  bool isPlaying() const;
  double time() const;
  double duration() const;
  Vec2 frameSize() const;

  VideoPlayer();
  ~VideoPlayer() override;
  void eachFrame() override;
  void whenDisabled() override;
  FIELDS(VideoPlayer, Component, loop, muted, volume)

  struct Decoder;
  std::shared_ptr<Decoder> decoder;
};

}  // namespace engine
