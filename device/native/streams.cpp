/*
 * Keeps the source of a stream supplied with decoded pieces. AddStream makes a play with a decoder
 * and empty buffers, MoveStream goes to a place, fills the first pieces and starts the source, and
 * Refill queues more later. Whoever decodes holds the decoder's lock all the while and takes the
 * engine's only in short stretches, in that order. Between two stretches the play may vanish, so
 * it is looked up by its id each time.
 */
#include "device/native/streams.h"

namespace Mina {

namespace {

// Moves heard buffers to `unused` and drops as many entries from the front of `queue`, so that
// both queues stay in step. With 4 queued and 2 heard, entries 0 and 1 go.
void DropHeard(Play& play) {
  ALint heard = 0;
  alGetSourcei(play.source, AL_BUFFERS_PROCESSED, &heard);
  for (ALint i = 0; i < heard; i++) {
    ALuint buffer;
    alSourceUnqueueBuffers(play.source, 1, &buffer);
    play.unused.push_back(buffer);
  }
  play.queue.erase(play.queue.begin(), play.queue.begin() + heard);
}

// `samples` points into the decoder's own memory, so it holds only until the next piece is
// decoded.
struct Decoded {
  int64_t from = 0;
  std::span<const int16_t> samples{};
  bool isLast = false;
};

// A loop goes on from the start within the same piece, so its joint leaves no gap. At frame 900 of
// 1000 in mono, a piece of 400 takes 100 frames, seeks to 0 and takes 300 more; `from` stays 900.
Decoded Decode(Decoder& decoder, bool loop) {
  auto& file = *decoder.file;
  int64_t from = file.Tell();
  size_t count = 0;
  for (bool isStuck = false; count < decoder.samples.size() && !isStuck;) {
    size_t more = file.Read(std::span(decoder.samples).subspan(count));
    count += more;
    if (count == decoder.samples.size()) break;
    // Without a loop one read is enough. A loop that gets nothing even from frame 0 would turn
    // here for ever.
    isStuck = !loop || (more == 0 && file.Tell() == 0) || !file.Seek(0);
  }
  return {from, std::span(decoder.samples).first(count), !loop && (count == 0 || file.Tell() >= file.Frames())};
}

// False when the stream has all that it needs, or is gone. Its decoder's lock is taken.
bool QueueNext(int32_t id, Decoder& decoder) {
  bool loop;
  {
    std::lock_guard lock(state.mutex);
    auto play = IsUp() ? Living(id) : nullptr;
    if (!play || play->state == Play::Halted || !NeedsPieces(*play)) return false;
    DropHeard(*play);
    if (play->unused.empty()) return false;
    loop = play->loop;
  }
  // The engine's lock is free here, so that a slow decode holds up nobody else.
  auto piece = Decode(decoder, loop);

  std::lock_guard lock(state.mutex);
  auto play = IsUp() ? state.plays.Find(id) : nullptr;
  if (!play) return false;
  // An empty piece counts as the end even in a loop, for there is nothing more to get.
  play->isDecoded = piece.isLast || piece.samples.empty();
  if (piece.samples.empty()) return false;
  // Once more, since further buffers may have been heard during the decoding.
  DropHeard(*play);
  auto buffer = play->unused.back();
  play->unused.pop_back();
  auto channels = play->info.channelCount;
  alBufferData(buffer, channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, piece.samples.data(),
               ALsizei(piece.samples.size_bytes()), play->info.frequency);
  alSourceQueueBuffers(play->source, 1, &buffer);
  play->queue.push_back({piece.from, int64_t(piece.samples.size()) / channels});
  // It had run dry. What it has played is no longer in its queue, else it would play that again.
  if (play->state == Play::Playing && StateOf(*play) == AL_STOPPED) alSourcePlay(play->source);
  return true;
}

}  // namespace

// A source must be stopped before its queue can be taken away. The rewind makes it initial instead
// of stopped, else QueueNext would take it for one that ran dry and start it after the first
// piece.
void DropAll(Play& play) {
  alSourceStop(play.source);
  alSourceRewind(play.source);
  alSourcei(play.source, AL_BUFFER, 0);  // all of its queue, heard or not
  play.queue.clear();
  play.unused.assign(play.buffers.begin(), play.buffers.end());
  play.isDecoded = false;
}

// Only prepares the stream; MoveStream with `isStart` makes it sound. After an error `lent` isn't
// recorded, so `release` isn't called for it.
int32_t AddStream(VorbisFile::Opened opened, const StreamPlan& plan, Lent lent) {
  constexpr float longestPiece = 10;
  if (!mina_is_activated()) return MINA_ERR_LOAD_AL_NOT_INIT;
  if (auto error = std::get_if<int32_t>(&opened)) return *error;
  if (plan.pieces > MINA_STREAMING_MAX_NUM) return MINA_ERR_STREAMING_TOO_MANY_COUNT;
  // Written as a negated range so that a NaN is refused too.
  if (plan.piecesToStart < 1 || plan.piecesToStart > plan.pieces ||
      !(plan.secondsOfPiece > 0 && plan.secondsOfPiece <= longestPiece))
    return MINA_ERR_STREAMING_INVALID_COUNT;

  auto decoder = std::make_shared<Decoder>();
  decoder->file = std::move(std::get<std::unique_ptr<VorbisFile>>(opened));
  decoder->piecesToStart = plan.piecesToStart;
  auto& info = decoder->file->Info();
  // Half a second of stereo at 44100 Hz makes 22050 * 2 = 44100 samples.
  decoder->samples.resize(size_t(std::ceil(plan.secondsOfPiece * float(info.frequency))) * size_t(info.channelCount));

  std::lock_guard lock(state.mutex);
  if (!IsUp()) return MINA_ERR_LOAD_AL_NOT_INIT;
  Play play{.info = info, .decoder = decoder, .buffers = std::vector<AlBuffer>(size_t(plan.pieces))};
  play.unused.assign(play.buffers.begin(), play.buffers.end());
  play.queue.reserve(play.buffers.size());
  lent.play = Add(std::move(play));
  if (lent.release && lent.play >= 0) {
    lent.decoder = decoder;
    state.lent.push_back(lent);
  }
  return lent.play;
}

void ReturnLent() {
  std::vector<Lent> done;
  {
    std::lock_guard lock(state.mutex);
    // A count of 1 is the entry's own: no play holds the decoder, and no thread is at work with
    // it.
    auto isRead = [](const Lent& lent) { return lent.decoder.use_count() > 1; };
    auto unread = std::partition(state.lent.begin(), state.lent.end(), isRead);
    done.assign(std::move_iterator(unread), std::move_iterator(state.lent.end()));
    state.lent.erase(unread, state.lent.end());
  }
  for (auto& lent : done) {
    // The decoder goes first, as its file reads the very bytes that `release` gives back. The
    // callback runs without the engine's lock.
    lent.decoder.reset();
    lent.release(lent.play, lent.tag);
  }
}

std::shared_ptr<Decoder> DecoderOf(int32_t id) {
  std::lock_guard lock(state.mutex);
  auto play = IsUp() ? Living(id) : nullptr;
  return play ? play->decoder : nullptr;
}

// Works in three steps: note the new place and empty the queue, decode without the engine's lock,
// then start the source. A paused play gets its new pieces but stays paused.
int32_t MoveStream(int32_t id, Decoder& decoder, double seconds, bool isStart) {
  auto WithPlay = [id](auto use) {
    std::lock_guard lock(state.mutex);
    auto play = IsUp() ? state.plays.Find(id) : nullptr;
    if (play) use(*play);
    return play != nullptr;
  };
  std::optional<double> start;
  WithPlay([&](Play& play) {
    start = StartOf(play, seconds);
    // The time lies past the end, so the play is over, which is no error.
    if (!start) return state.plays.Remove(id);
    BeginAt(play, *start);
    if (play.state == Play::Halted && !isStart) return start.reset();  // that is all, without an output
    if (isStart) play.state = Play::Ready;
    DropAll(play);
  });
  if (!start) return MINA_OK;

  bool isFilled = decoder.file->Seek(std::llround(*start * decoder.file->Info().frequency)) && QueueNext(id, decoder);
  // Only the first piece has to succeed; a short sound may end before all the others are filled.
  for (int32_t i = 1; i < decoder.piecesToStart && QueueNext(id, decoder);) i++;
  WithPlay([&](Play& play) {
    if (!isFilled) return state.plays.Remove(id);
    if (isStart) play.state = Play::Playing;
    if (play.state == Play::Playing) alSourcePlay(play.source);
  });
  return isFilled ? MINA_OK : MINA_ERR_STREAMING_LOAD_FAILED;
}

// The shared pointer keeps the decoder and its mutex alive even if the play is removed meanwhile.
void Refill(int32_t id) {
  auto decoder = DecoderOf(id);
  if (!decoder) return;
  std::lock_guard decoding(decoder->mutex);
  while (QueueNext(id, *decoder)) {
  }
}

}  // namespace Mina
