#include "engine/video.h"

#include "engine/canvas.h"
#include "engine/core.h"
#include "engine/video_decoder.h"

namespace engine {

COMPONENT(VideoPlayer)

struct VideoPlayer::Playback {
  Playback(const std::filesystem::path& path, bool plays) : path(path), isWanted(plays), decoder(path) {}

  void seek(double second);
  void setRunning(bool);
  void advance();
  double end() const;  // of this round, in the seconds of `played`
  bool showNewest(Shared<Texture>&, bool loops);

  const std::filesystem::path path;
  bool isWanted;                             // to play
  bool isRunning = false;                    // it does: nothing hinders it
  bool isOver = false;                       // play() begins anew
  bool isPrepared = false, isReady = false;  // as told
  bool hasPicture = false;                   // since it was opened or sought

  double begin = 0;   // where it was last sought
  double played = 0;  // seconds since then, through all loops
  int rounds = 0;
  double seen = 0;  // the time of the last frame

  VideoDecoder::File file;  // as of this frame
  VideoDecoder decoder;
};

VideoPlayer::VideoPlayer() = default;
VideoPlayer::~VideoPlayer() = default;

// --- Its clock: the sound that is heard. Without sound, unscaled time.

void VideoPlayer::Playback::setRunning(bool runs) {
  if (std::exchange(isRunning, runs) == runs) return;
  seen = Time::real();
  decoder.run(runs);
}

void VideoPlayer::Playback::advance() {
  if (!isRunning) return;
  double passed = Time::unscaledNow() - std::exchange(seen, Time::unscaledNow());
  played = decoder.hasSound() ? std::max(played, decoder.heard()) : played + passed;
}

double VideoPlayer::Playback::end() const {
  return file.length ? *file.length * (rounds + 1) - begin : std::numeric_limits<double>::infinity();
}

void VideoPlayer::Playback::seek(double second) {
  isOver = false;
  if (!hasPicture && second == begin) return;  // it is on its way there
  setRunning(false);
  hasPicture = false;
  begin = second;
  played = 0;
  rounds = 0;
  decoder.seek(second);
}

bool VideoPlayer::Playback::showNewest(Shared<Texture>& texture, bool loops) {
  const VideoPicture* newest = nullptr;
  // The decoder may have begun the next round already, when it still was to come.
  auto now = [&] { return loops ? played : std::min(played, end() - 2 * earlier); };
  while (auto picture = decoder.due(now())) {
    newest = picture;
    if (Core::headless()) decoder.awaitAll(played);  // a long step passes many pictures
    file = decoder.file();
  }
  if (!newest) return false;
  if (!texture || texture->width != newest->width || texture->height != newest->height)
    texture = Texture::create(newest->width, newest->height);
  texture->setPixels(newest->pixels);
  return true;
}

// --- What callers ask for.

void VideoPlayer::open(const std::filesystem::path& path, bool autoPlay) {
  close();
  playback = std::make_shared<Playback>(path, autoPlay);
}

void VideoPlayer::close() {
  playback.reset();
  texture.reset();
}

void VideoPlayer::play() {
  if (!playback) return;
  if (playback->isOver) playback->seek(0);
  playback->isWanted = true;
  goOn();
}

void VideoPlayer::pause() {
  if (!playback) return;
  playback->isWanted = false;
  playback->setRunning(false);
}

void VideoPlayer::stop() {
  pause();
  if (playback) playback->isOver = true;
}

void VideoPlayer::rewind() {
  pause();
  seek(0);
}

void VideoPlayer::seek(double seconds) {
  if (playback) playback->seek(std::max(seconds, 0.0));
}

bool VideoPlayer::isPlaying() const { return playback && playback->isWanted; }
double VideoPlayer::duration() const { return playback ? playback->file.duration : 0; }
Vec2 VideoPlayer::frameSize() const { return playback ? playback->file.size : Vec2(); }
void VideoPlayer::heard(std::span<float> samples) const {
  playback ? playback->decoder.lastSamples(samples) : void(std::ranges::fill(samples, 0.0f));
}
double VideoPlayer::time() const {
  if (!playback) return 0;
  return playback->begin + playback->played - playback->rounds * playback->file.length.value_or(0);
}

void VideoPlayer::whenDisabled() {
  Listed::whenDisabled();
  if (playback) playback->setRunning(false);
}
void VideoPlayer::whenPaused(bool paused) {
  Listed::whenPaused(paused);
  if (playback && paused) playback->setRunning(false);
}

// --- Frames.

namespace {

bool isHidden(const Object& object) {
  if (isMovedAway(object)) return true;
  auto above = object.parent();
  return above && isHidden(*above);
}

}  // namespace

void VideoPlayer::goOn() {
  auto& p = *playback;
  p.setRunning(p.isWanted && p.hasPicture && Component::active() && !Core::paused() && !isHidden(*object()));
}

// False: its receivers have opened another file, or want no more.
bool VideoPlayer::tell(What what) {
  auto before = playback;
  Core::guard(*this, "told", [&] { told(this, what); });
  return playback && playback == before && Component::active();
}

void VideoPlayer::turn() {
  if (!playback) return;
  auto& p = *playback;
  p.file = p.decoder.file();
  if (!p.file.trouble.empty()) {
    Log::write(LogLevel::Warning, fmt::format("{} can't be played: {}", p.path.string(), p.file.trouble));
    close();
    tell(Error);
    return;
  }
  if (!p.file.isOpen) return;
  p.decoder.setLooping(loop);
  p.decoder.setVolume(muted ? 0 : volume);
  if (!std::exchange(p.isPrepared, true) && !tell(Prepared)) return;

  p.advance();
  if (p.showNewest(texture, loop)) p.hasPicture = true;
  if (p.hasPicture && !std::exchange(p.isReady, true) && !tell(FirstFrameReady)) return;
  goOn();
  if (!p.isRunning || p.played + earlier < p.end()) return;
  if (loop) {
    while (p.played + earlier >= p.end()) ++p.rounds;
    tell(Looped);
  } else {
    p.played = p.end();
    stop();
    tell(FinishedPlaying);
  }
}

void VideoPlayer::awaitDecoder() {
  if (playback) playback->decoder.awaitAll(playback->played + Time::unscaledDelta());
}

namespace {

void forEachPlayer(void (VideoPlayer::*act)()) {
  static std::vector<Ref<VideoPlayer>> now;  // receivers may add some, and remove some
  now.assign(VideoPlayer::active.begin(), VideoPlayer::active.end());
  for (auto& player : now)
    if (player && player->Component::active()) (player.get()->*act)();
  now.clear();
}

// Headless, the sound of a step is rendered when all of it is there.
At sound{At::Input, -30, [] {
           if (Core::headless()) forEachPlayer(&VideoPlayer::awaitDecoder);
         }};
At pictures{At::Input, -10, [] { forEachPlayer(&VideoPlayer::turn); }};

}  // namespace

}  // namespace engine
