#include "engine/video.h"

#include "engine/kinds.h"

namespace engine {

COMPONENT(VideoPlayer)

struct VideoPlayer::Decoder {};

VideoPlayer::VideoPlayer() = default;
VideoPlayer::~VideoPlayer() = default;
void VideoPlayer::open(const std::filesystem::path&, bool) {}
void VideoPlayer::close() {}
void VideoPlayer::play() {}
void VideoPlayer::pause() {}
void VideoPlayer::stop() {}
void VideoPlayer::rewind() {}
void VideoPlayer::seek(double) {}
bool VideoPlayer::isPlaying() const { return false; }
double VideoPlayer::time() const { return 0; }
double VideoPlayer::duration() const { return 0; }
Vec2 VideoPlayer::frameSize() const { return {}; }
void VideoPlayer::eachFrame() { Super::eachFrame(); }
void VideoPlayer::whenDisabled() { Super::whenDisabled(); }

}  // namespace engine
