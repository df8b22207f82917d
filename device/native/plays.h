#pragma once
#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include "device/native/id_table.h"
#include "device/native/steady_position.h"
#include "device/native/vorbis_file.h"
#include "engine/engine.h"

// The inside of the sound engine, for its own files: one OpenAL source for each play.
namespace Mina {

// A source or a buffer. It goes with the output on which it was made.
template <auto make, auto destroy>
class AlName {
 public:
  AlName() { make(1, &name_); }
  AlName(AlName&& o) noexcept : name_(std::exchange(o.name_, 0)), output_(o.output_) {}
  AlName& operator=(AlName&& o) noexcept {
    std::swap(name_, o.name_);
    std::swap(output_, o.output_);
    return *this;
  }
  ~AlName() {
    if (name_ && output_ == Audio::generation()) destroy(1, &name_);
  }
  operator ALuint() const { return name_; }

 private:
  ALuint name_ = 0;
  int output_ = Audio::generation();
};
using AlSource = AlName<alGenSources, alDeleteSources>;
using AlBuffer = AlName<alGenBuffers, alDeleteBuffers>;

struct Whole;                                                         // whole_sounds.h
using Decoded = std::variant<int32_t, std::shared_ptr<const Whole>>;  // or a code

struct Buffer {                   // a sound that was decoded whole
  std::vector<AlBuffer> parts{};  // in their order; a single one would hold up all others while it is filled
  MINAUDIO_BUFFER_INFO info{};
  std::function<Decoded()> decode{};  // once more, for another output
};

// What decodes a stream. Its lock is taken before the engine's, and nobody decodes while he holds that one.
struct Decoder {
  std::mutex mutex;
  std::unique_ptr<VorbisFile> file;
  std::vector<int16_t> samples;  // of one piece
  int32_t piecesToStart = 0;
};

struct Piece {  // of a stream, as it waits in the source's queue
  int64_t from = 0, frames = 0;
};

struct Play {
  enum State { Ready, Playing, Paused, Halted } state = Ready;  // Halted: the output was lost
  MINAUDIO_BUFFER_INFO info{};
  int32_t buffer = MINA_INVALID_ID;    // of a whole sound
  std::shared_ptr<Decoder> decoder{};  // of a stream
  bool loop = false;
  float volume = 1, pan = 0.5f;
  std::string tag{};

  double halted = 0;  // where it was when somebody last looked
  SteadyPosition position{};

  // Of a stream.
  std::vector<AlBuffer> buffers{};
  std::vector<ALuint> unused{};
  std::vector<Piece> queue{};
  bool isDecoded = false;  // up to its end

  AlSource source{};  // goes first of all: no buffer can be freed that is still in its queue
};

struct Lent {  // bytes of a caller, which a stream reads
  int32_t play = MINA_INVALID_ID;
  std::shared_ptr<Decoder> decoder{};
  MINAUDIO_OV_STREAMING_RELEASE_OVBUFFER_CALLBACK release = nullptr;
  void* tag = nullptr;
};

struct State {
  std::mutex mutex;  // for all of this
  bool isUp = false;
  int output = 0;  // on which the engine was started
  int era = 0;     // another one with each output and each start
  IdTable<Buffer, 10> buffers;
  IdTable<Play, 8> plays;
  std::vector<Lent> lent;
  float volume = 1;  // of all plays
  bool isHeld = false;
};
inline State state;

// --- All of these need the lock.

bool IsUp();
void ShutDown();

Play* Living(int32_t id);  // null when there is none, or it has ended
int32_t Add(Play);         // its id, or a code
void Equip(Play&);         // tells a new source all that the play knows
void SetVolume(Play&, float volume);
void SetPan(Play&, float pan);
void Pause(Play&);
void Resume(Play&);

float Within01(float);       // what is no number is 0
ALint StateOf(const Play&);  // of its source
bool NeedsPieces(const Play&);
int64_t FramesOf(const MINAUDIO_BUFFER_INFO&);
int32_t AskOutput(ALCenum what);

double SecondsOf(const Play&);  // as the output tells it
double ShownSecondsOf(Play&);   // ... and between its blocks
void BeginAt(Play&, double seconds);
std::optional<double> StartOf(const Play&, double seconds);  // for a time that somebody asks for; none: it is over then
int32_t MoveBuffer(int32_t id, Play&, double seconds);       // of a whole sound

}  // namespace Mina
