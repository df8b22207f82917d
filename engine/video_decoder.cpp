/*
 * Hands pictures and sound from a decoding thread to the main thread. Calls from the main thread
 * change the wishes under the mutex and mostly end in wake(); the thread then seeks, adds sound or
 * adds a picture, one step at a time, until nothing is left to do, and sleeps. Slow work on the
 * file happens with the mutex released, so the main thread needn't wait for it.
 */
#include "engine/video_decoder.h"

namespace engine {

VideoDecoder::VideoDecoder(std::filesystem::path path) : path_(std::move(path)), thread_([this] { work(); }) {}

VideoDecoder::~VideoDecoder() {
  // Set before the lock, since the file's reading polls it and may be deep in a read. The wake
  // ends a sleep in decode().
  closing_ = true;
  {
    std::lock_guard lock(mutex_);
    wake();
  }
  thread_.join();
}

void VideoDecoder::wake() {
  ++asked_;
  changed_.notify_all();
}

VideoDecoder::File VideoDecoder::file() const {
  std::lock_guard lock(mutex_);
  return known_;
}

void VideoDecoder::seek(double second) {
  std::lock_guard lock(mutex_);
  sought_ = second;
  soundWanted_ = 0;
  isRunning_ = false;
  if (sound_) sound_->setPaused(true);
  wake();
}

void VideoDecoder::setLooping(bool loops) {
  // The player calls this every frame; only a change wakes the thread, which may have stopped at
  // the file's end.
  if (looping_.exchange(loops) == loops) return;
  std::lock_guard lock(mutex_);
  wake();
}

void VideoDecoder::run(bool runs) {
  std::lock_guard lock(mutex_);
  isRunning_ = runs;
  if (sound_) sound_->setPaused(!runs);
  wake();
}

bool VideoDecoder::hasSound() const {
  std::lock_guard lock(mutex_);
  return sound_ != nullptr;
}

double VideoDecoder::heard() const {
  std::lock_guard lock(mutex_);
  // Call only when hasSound() is true.
  return sound_->played();
}

void VideoDecoder::setVolume(float volume) {
  std::lock_guard lock(mutex_);
  if (sound_) sound_->setVolume(volume);
}

void VideoDecoder::lastSamples(std::span<float> samples) const {
  std::lock_guard lock(mutex_);
  sound_ ? sound_->heard(samples) : void(std::ranges::fill(samples, 0.0f));
}

const VideoPicture* VideoDecoder::due(double second) {
  std::lock_guard lock(mutex_);
  // Until a seek is carried out, the ring still holds pictures of the old place.
  if (sought_ || count_ == 0) return nullptr;
  auto picture = std::exchange(isShown_, true) ? nullptr : &pictures_[first_];
  // With pictures at 0, 0.04 and 0.08 and second 0.05, it moves to 0.04 and leaves two in the
  // ring.
  for (; count_ > 1; --count_) {
    size_t next = (first_ + 1) % pictures_.size();
    if (pictures_[next].at > second + earlier) break;
    first_ = next;
    picture = &pictures_[next];
  }
  if (picture) wake();
  return picture;
}

void VideoDecoder::awaitAll(double second) {
  std::unique_lock lock(mutex_);
  soundWanted_ = second;
  wake();
  // A thread that has ended answers no more, so hasEnded_ must end the wait too.
  changed_.wait(lock, [this] { return answered_ == asked_ || hasEnded_; });
}

// --- On the thread.

void VideoDecoder::work() {
  std::string trouble;
  try {
    VideoFile file(path_, closing_);
    decode(file);
  } catch (const std::exception& e) {
    trouble = e.what();
  }
  std::lock_guard lock(mutex_);
  known_.trouble = trouble;
  hasEnded_ = true;
  changed_.notify_all();
}

void VideoDecoder::decode(VideoFile& file) {
  auto sound = file.soundRate() ? AudioStream::open(file.soundRate(), 2) : nullptr;
  if (sound) sound->setPaused(true);
  std::unique_lock lock(mutex_);
  sound_ = std::move(sound);
  known_ = {.isOpen = true, .size = file.size(), .duration = file.duration()};
  while (!closing_) {
    auto asked = asked_;
    lock.unlock();
    bool isBusy = takeSeek(file) || addSound(file) || addPicture(file);
    lock.lock();
    known_.length = file.length();
    known_.duration = file.duration();
    // A wish that came during the step may not have been seen by it, so the round isn't answered
    // yet.
    if (isBusy || asked_ != asked) continue;
    answered_ = asked;
    changed_.notify_all();
    auto isAsked = [&] { return asked_ != asked; };
    // Sound must go on also while the main thread is held up.
    if (isRunning_ && sound_)
      changed_.wait_for(lock, std::chrono::milliseconds(20), isAsked);
    else
      changed_.wait(lock, isAsked);
  }
}

bool VideoDecoder::takeSeek(VideoFile& file) {
  std::unique_lock lock(mutex_);
  if (!sought_) return false;
  double second = *sought_;
  lock.unlock();
  file.seek(second);
  if (sound_) sound_->clear();
  soundGiven_ = 0;
  lock.lock();
  // sought_ stayed set during the slow seek, which kept due() silent.
  if (sought_ == second) sought_.reset();  // else there is a newer wish
  count_ = 0;
  isShown_ = false;
  return true;
}

bool VideoDecoder::addPicture(VideoFile& file) {
  std::unique_lock lock(mutex_);
  if (count_ == ahead + isShown_) return false;
  // due() may move first_ on while the lock is released, but it lowers count_ equally, so this
  // slot stays the free one.
  auto& free = pictures_[(first_ + count_) % pictures_.size()];
  lock.unlock();
  if (!file.nextPicture(looping_, free)) return false;
  lock.lock();
  ++count_;
  return true;
}

bool VideoDecoder::addSound(VideoFile& file) {
  if (!sound_) return false;
  double heard = sound_->played();
  {
    std::lock_guard lock(mutex_);
    if (soundGiven_ >= std::max(heard, soundWanted_) + soundAhead) return false;
  }
  auto samples = file.nextSound(looping_);
  sound_->push(samples);
  // Two samples make one moment: 4800 of them at 48000 Hz are 0.05 seconds.
  soundGiven_ += double(samples.size() / 2) / file.soundRate();
  return !samples.empty();
}

}  // namespace engine
