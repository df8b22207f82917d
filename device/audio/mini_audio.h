#pragma once
#include "device/native/mina.h"
#include "engine/engine.h"
#include "foundation/types.h"

// One sound: opened, played as often as one likes, closed. What is sounding has a play id.
//
//   auto song = MiniAudioCS::OpenOneshot(path, false);  // null when it can't be opened
//   int32_t playId = song->Play(1, 0.5, 0, false);
//   MiniAudioCS::Pause(playId);
//
// Nothing here throws: a failure is -1, false or a code of mina.h, and a line in the log unless it is to be expected
// ("not playing", "no room"). Main thread; only opening a whole sound may happen on another.
class MiniAudioCS {
 public:
  enum class PLAYTYPE : int32_t {
    None,
    PCMFull,      // decoded whole: exact to the sample; each Play gives another play id
    PCMStreaming  // decoded while it plays: little memory, starts at once; one play, whose id is the handle
  };
  enum class REWIND_STREAMING_RESULT : int32_t { Succeed_Initial, Succeed_Seek, Succeed_Open, Failed };
  struct BufferInfo : MINAUDIO_BUFFER_INFO {
    std::string ToString() const;
  };

  // The uri is a path, a "file:" address, or "jar:" and the path of a file that came with the game.
  static Shared<MiniAudioCS> OpenOneshot(const std::string& uri, bool streaming);
  MiniAudioCS() = default;
  MiniAudioCS(const MiniAudioCS&) = delete;
  ~MiniAudioCS();  // closes it

  bool Open(const std::string& uri, bool streaming);
  int32_t Play(float vol, float pan, float secOffset, bool looping);  // pan: 0.5 is the centre; moves mono sounds only
  REWIND_STREAMING_RESULT RewindStreaming(bool reused);               // to its start, silent until the next Play
  bool Close();                                                       // true: nothing of it is left in the engine

  int32_t Handle = MINA_INVALID_ID;  // of the buffer or stream
  int32_t UniqueKey = 0;
  std::string Uri;
  int32_t Generation = 0;  // one of an older generation is silent
  PLAYTYPE PlayType = PLAYTYPE::None;
  std::optional<BufferInfo> Info;
  bool IsPlayNoExcept = false;  // a failed Play isn't logged
  float SetTimeTotal() const { return Info ? Info->secTimeLength : 0; }

  // --- Plays, by their id.
  static int32_t GetState(int32_t playId);  // a MINA_STATE_..., or below 0
  static bool Pause(int32_t playId);
  static bool Resume(int32_t playId);
  static bool Stop(int32_t playId);
  static bool SetVolume(int32_t playId, float vol);
  static float GetVolume(int32_t playId);
  static bool SetLoop(int32_t playId, bool loop);
  static bool IsLoop(int32_t playId);
  static bool SetSecTime(int32_t playId, float secOffset);
  static float GetSecTime(int32_t playId);
  static float GetSecTimeTotal(int32_t playId);
  static bool SetNormalizedTime(int32_t playId, float nt);
  static float GetNormalizedTime(int32_t playId);
  static bool SetPanning(int32_t playId, float left_right);
  static float GetPanning(int32_t playId);
  static int32_t GetUniqueKey(int32_t playId);
  static int32_t GetPlayType(int32_t playId);
  static int32_t GetPlayIdToBufferId(int32_t playId);
  static bool SetTextTag(int32_t playId, const std::string& tag);
  static std::optional<std::string> GetTextTag(int32_t playId);

  // --- Sounds that nobody holds: each is closed when it has ended.
  static int32_t OpenAndPlayOneshotStreaming(const std::string& uri, float vol, float pan, float secOffset);
  static int32_t StopOneshotPlayings();  // their number

  // --- The engine.
  using LogFunction = Delegate<void(const std::string&)>;
  static void StartUp(LogFunction log, LogFunction logWarn, LogFunction logErr);
  static void CleanUp();
  static int32_t Update(float deltaTime);  // once a frame
  static bool IsActivate();
  static void TerminateMina();  // when the game goes to the background ...
  static int32_t InitMina();    // ... and comes back
  static bool Reset();          // ends every play
  static void Restore();        // after the output was taken away
  static int32_t StopAll();
  static int32_t CloseAll();  // sounds that were opened before are silent from now on
  static inline std::atomic<int32_t> GenerationCurrent = 0;
  static inline LogFunction Verbose, Warning, Error;
  static void OpenJni() {}  // where a platform hands over what came with the game, and takes it back
  static void CloseJni() {}

  static int32_t Init(int32_t bufferMax, int32_t playMax, float frameRate);
  static int32_t InitAdvanced(int32_t deviceIdx, int32_t bufferMax, int32_t playMax, float frameRate);
  static std::vector<std::string> GetDeviceList(int32_t& defaultIdx);
  static int32_t ChooseDevice(std::span<const std::string> devices);
  static int32_t UpdateAsync(float frameRate);
  static int32_t UpdateAsyncStop();
  static int32_t SetFrameRate(float frameRate);
  static int32_t UpdateLock(bool);
  static int32_t PauseAll(bool);
  static int32_t StopPCMAll();
  static int32_t GetPlayCount();
  static int32_t GetPlayMax();
  static int32_t GetPlayLimit();  // mono plays that the output mixes at once
  static int32_t QueryIdleCount();

  // --- Sounds that couldn't be opened or played, while somebody wants to know.
  struct ErrLogData {
    enum class State : int32_t { Open, Play } state = State::Open;
    int32_t ret = 0;
    PLAYTYPE playType = PLAYTYPE::None;
    int32_t handle = MINA_INVALID_ID;
    std::string uri{};
    DateTime time{};  // of the device, in its zone
    std::string msg{};
  };
  static inline bool UseErrLogDataList = false;
  static inline std::vector<ErrLogData> ErrLogBuffer;
  static void AppendErrLogCustom(const std::string& msg);

 private:
  void AppendErrLog(ErrLogData::State, int32_t ret) const;
  bool OpenIt(const std::string& uri, bool streaming);
  int32_t PlayStream(float vol, float secOffset, bool looping);
  int32_t PlayBuffer(float vol, float pan, float secOffset, bool looping);
};
