#include "device/audio/mini_audio.h"

#include "foundation/collections/fast_array.h"
#include "foundation/format.h"
#include "foundation/main_thread.h"
#include "foundation/native_string.h"

namespace {

struct Arguments {  // of the last initialisation, for the next one
  int32_t deviceIdx = -1, bufferMax = 0, playMax = 0;
  float frameRate = 0;
} arguments;

using Ext::Collection::AntiGC::FastArray;
FastArray<Shared<MiniAudioCS>> autoDestroyList(32);

void OnMain(std::function<void()> act) { IsMainThread() ? act() : App::runOnMain(std::move(act)); }

// The sinks are the main thread's.
template <class... Args>
void Tell(const MiniAudioCS::LogFunction& sink, const Args&... parts) {
  OnMain([&sink, line = (Text::ToText(parts) + ...)] {
    if (sink) sink(line);
  });
}

bool IsOneOf(int32_t ret, std::initializer_list<int32_t> codes) { return std::ranges::find(codes, ret) != codes.end(); }

// What the engine answered about a play. A code that is no surprise isn't logged.
template <class Result>
Result Answer(Result ret, std::string_view function, int32_t playId, std::initializer_list<int32_t> expected) {
  if (int32_t(ret) < 0 && !IsOneOf(int32_t(ret), expected))
    Tell(MiniAudioCS::Error, "MINA_ERROR(", function, ")_PLAYID:", playId, ", RET:", int32_t(ret));
  return ret;
}

// For the engine, which wants texts with their length.
template <class Call>
auto WithText(const std::string& text, Call call) {
  int32_t length = 0;
  std::unique_ptr<char, decltype(&NativeStringConverter::FreeNativeStr)> native(
      NativeStringConverter::ToNativeMBCS(text, length), NativeStringConverter::FreeNativeStr);
  return call(native.get(), length);
}

}  // namespace

std::string MiniAudioCS::BufferInfo::ToString() const {
  return Text::Format("{{pcmSize:{0}, frequency:{1}, chCnt:{2}, br:{3}, sec:{4}, pps:{5}}}", pcmSize, frequency,
                      channelCount, bitrate, secTimeLength, pcmSizePerSec);
}

// --- One sound

Shared<MiniAudioCS> MiniAudioCS::OpenOneshot(const std::string& uri, bool streaming) {
  auto audio = std::make_shared<MiniAudioCS>();
  return audio->Open(uri, streaming) ? audio : nullptr;
}

MiniAudioCS::~MiniAudioCS() {
  if (PlayType != PLAYTYPE::None) Close();
}

bool MiniAudioCS::Open(const std::string& uri, bool streaming) {
  auto wanted = uri;  // it may be our own, which closing empties
  if (PlayType != PLAYTYPE::None) Close();
  try {
    return OpenIt(wanted, streaming);
  } catch (const std::exception& error) {
    Tell(Warning, "MINA_WARNING_EXCEPTION:", error);
    return false;
  }
}

bool MiniAudioCS::OpenIt(const std::string& uri, bool streaming) {
  Uri = uri;
  Generation = GenerationCurrent;
  PlayType = streaming ? PLAYTYPE::PCMStreaming : PLAYTYPE::PCMFull;
  Handle = MINA_INVALID_ID;

  int32_t id = WithText(uri, [&](const char* text, int32_t length) {
    return streaming ? mina_buffer_load_from_ov_streaming_from_uri(text, length, MINA_STREAMING_BUFFER_COUNT,
                                                                   MINA_STREAMING_BUFFER_FORCE_LOAD_COUNT,
                                                                   MINA_STREAMING_UNIT_TIME)
                     : mina_buffer_load_from_ov_oneshot_from_uri(text, length);
  });
  if (id < 0) AppendErrLog(ErrLogData::State::Open, id);
  bool isFull =
      streaming ? IsOneOf(id, {MINA_ERR_PLAY_BAD_CONTEXT, MINA_ERR_PLAY_FULL}) : id == MINA_ERR_LOAD_BUFFER_FULL;
  if (isFull) {
    Uri.clear();
    PlayType = PLAYTYPE::None;
    return false;
  }
  if (id < 0) {
    Tell(Error, "MINA_ERROR(mina_buffer_load_from_ov_", streaming ? "streaming" : "oneshot", "_from_uri)_URI:", uri,
         ", RET:", id);
    return false;
  }

  Handle = id;
  if (auto info = streaming ? mina_streaming_info(id) : mina_buffer_info(id)) Info = BufferInfo(*info);
  UniqueKey = streaming ? GetUniqueKey(id) : mina_buffer_unique_key(id);
  if (!streaming && UniqueKey < 0) {
    Tell(Warning, "MINA_INVALID_UNIQUE_KEY_ERROR:", UniqueKey);
    UniqueKey = 0;
  }
  return true;
}

int32_t MiniAudioCS::Play(float vol, float pan, float secOffset, bool looping) {
  if (Generation != GenerationCurrent || Handle == MINA_INVALID_ID || PlayType == PLAYTYPE::None) return -1;
  bool isStream = PlayType == PLAYTYPE::PCMStreaming;
  if ((isStream ? mina_is_valid(Handle, UniqueKey) : mina_buffer_is_valid(Handle, UniqueKey)) == MINA_OK)
    return isStream ? PlayStream(vol, secOffset, looping) : PlayBuffer(vol, pan, secOffset, looping);

  Tell(Warning, "MINA_WARNING_PLAY_", isStream ? "STREAMING" : "PCM", "_INVALID_OBJECT_URI:", Uri,
       isStream ? ", HANDLE:" : ", BUFFER:", Handle, ", UKEY:", UniqueKey, ", REAL_UKEY:", GetUniqueKey(Handle));
  Close();
  return -1;
}

int32_t MiniAudioCS::PlayStream(float vol, float secOffset, bool looping) {
  int32_t state = GetState(Handle);
  bool isReady = state == MINA_STATE_PAUSED ||
                 (state != MINA_STATE_STOPPED && RewindStreaming(true) == REWIND_STREAMING_RESULT::Succeed_Seek);
  if (isReady) {
    SetVolume(Handle, vol);
    SetLoop(Handle, looping);
    SetSecTime(Handle, secOffset);
    Resume(Handle);
    return Handle;
  }

  int32_t ret = mina_streaming_play(Handle, looping, vol, secOffset);
  if (ret != Handle && !IsPlayNoExcept) {
    if (IsOneOf(ret, {MINA_ERR_STREAMING_ALREADY_PLAY, MINA_ERR_STREAMING_LOAD_FAILED}))
      Tell(Warning, "MINA_WARNING_PLAY_STREAMING:", ret);
    else if (!IsOneOf(ret, {MINA_ERR_PLAY_BAD_CONTEXT, MINA_ERR_PLAY_FULL}))
      Tell(Error, "MINA_ERROR(mina_streaming_play)_HANDLE:", Handle, ", RET:", ret);
  }
  if (ret >= 0) return Handle;
  AppendErrLog(ErrLogData::State::Play, ret);
  return -1;
}

int32_t MiniAudioCS::PlayBuffer(float vol, float pan, float secOffset, bool looping) {
  int32_t ret = mina_play_advanced(Handle, looping, vol, secOffset, pan);
  if (ret < 0 && !IsPlayNoExcept && !IsOneOf(ret, {MINA_ERR_PLAY_BAD_CONTEXT, MINA_ERR_PLAY_FULL}))
    Tell(Error, "MINA_ERROR(mina_play_advanced)_HANDLE:", Handle, ", RET:", ret, ", LOOP:", looping);
  if (ret >= 0) return ret;
  AppendErrLog(ErrLogData::State::Play, ret);
  return -1;
}

MiniAudioCS::REWIND_STREAMING_RESULT MiniAudioCS::RewindStreaming(bool reused) {
  using enum REWIND_STREAMING_RESULT;
  if (Generation != GenerationCurrent || PlayType != PLAYTYPE::PCMStreaming) return Failed;
  if (reused && Handle != MINA_INVALID_ID && mina_is_valid(Handle, UniqueKey) == MINA_OK) {
    int32_t state = GetState(Handle);
    if (state == MINA_ERR_STREAMING_NOT_PLAYING) return Succeed_Initial;
    auto isPaused = [&] {
      return state == MINA_STATE_PAUSED || (Pause(Handle) && GetState(Handle) == MINA_STATE_PAUSED);
    };
    if (state != MINA_STATE_STOPPED && isPaused() && SetSecTime(Handle, 0)) return Succeed_Seek;
  }
  return Open(Uri, true) ? Succeed_Open : Failed;
}

bool MiniAudioCS::Close() {
  auto release = [this] {
    switch (Generation == GenerationCurrent ? PlayType : PLAYTYPE::None) {
      case PLAYTYPE::PCMStreaming: {
        if (mina_is_valid(Handle, UniqueKey) != MINA_OK) return true;
        int32_t state = GetState(Handle);
        // One that never played holds a place, too.
        bool isHeld = state >= 0 ? state != MINA_STATE_STOPPED : state == MINA_ERR_STREAMING_NOT_PLAYING;
        return isHeld && mina_stop(Handle) == MINA_OK;
      }
      case PLAYTYPE::PCMFull:
        return mina_buffer_is_valid(Handle, UniqueKey) != MINA_OK || mina_buffer_release(Handle) == MINA_OK;
      case PLAYTYPE::None:
        break;
    }
    return false;
  };
  bool isReleased = release();
  Uri.clear();
  PlayType = PLAYTYPE::None;
  Handle = UniqueKey = -1;
  Info.reset();
  return isReleased;
}

// --- What failed

static DateTime LocalNow() {
  time_t now = Time::unixMs() / 1000;
  tm local{};
  localtime_r(&now, &local);
  return DateTime(1970, 1, 1) + std::chrono::seconds(now + local.tm_gmtoff);
}

static void Append(MiniAudioCS::ErrLogData data) {
  OnMain([data = std::move(data)] {
    if (MiniAudioCS::UseErrLogDataList) MiniAudioCS::ErrLogBuffer.push_back(data);
  });
}

void MiniAudioCS::AppendErrLog(ErrLogData::State state, int32_t ret) const {
  Append({.state = state, .ret = ret, .playType = PlayType, .handle = Handle, .uri = Uri, .time = LocalNow()});
}
void MiniAudioCS::AppendErrLogCustom(const std::string& msg) { Append({.msg = msg}); }

// --- Plays

int32_t MiniAudioCS::GetState(int32_t playId) {
  int32_t state = mina_get_state(playId);
  if (state == MINA_STATE_STREAMING_BUFFER_EMPTY) return MINA_STATE_PLAYING;
  if (state >= 0 ||
      IsOneOf(state, {MINA_ERR_PLAY_INVALID_PLAY, MINA_ERR_PLAY_NOT_PLAYING, MINA_ERR_STREAMING_NOT_PLAYING}))
    return state;
  Answer(state, "mina_get_state", playId, {MINA_FINISHED});
  return -1;
}

bool MiniAudioCS::Pause(int32_t playId) {
  return Answer(mina_pause(playId), "mina_pause", playId,
                {MINA_ERR_PLAY_NOT_PLAYING, MINA_ERR_STREAMING_NOT_PLAYING}) == MINA_OK;
}
bool MiniAudioCS::Resume(int32_t playId) {
  return Answer(mina_resume(playId), "mina_resume", playId,
                {MINA_ERR_PLAY_NOT_PLAYING, MINA_ERR_STREAMING_NOT_PLAYING}) == MINA_OK;
}
bool MiniAudioCS::Stop(int32_t playId) { return mina_stop(playId) <= MINA_OK; }

bool MiniAudioCS::SetVolume(int32_t playId, float vol) {
  return Answer(mina_volume(playId, vol), "mina_volume", playId, {MINA_ERR_PLAY_NOT_PLAYING}) == MINA_OK;
}
float MiniAudioCS::GetVolume(int32_t playId) {
  return Answer(mina_get_volume(playId), "mina_get_volume", playId, {MINA_ERR_PLAY_NOT_PLAYING});
}

bool MiniAudioCS::SetLoop(int32_t playId, bool loop) {
  return Answer(mina_set_loop(playId, loop), "mina_set_loop", playId,
                {MINA_ERR_PLAY_NOT_PLAYING, MINA_ERR_PLAY_ALREADY_STOPPED}) == MINA_OK;
}
bool MiniAudioCS::IsLoop(int32_t playId) {
  return Answer(mina_is_loop(playId), "mina_is_loop", playId, {MINA_ERR_PLAY_NOT_PLAYING}) == MINA_OK;
}

// A time of a play that is over is 0.
static float TimeAnswer(float ret, std::string_view function, int32_t playId) {
  return int32_t(ret) == MINA_ERR_PLAY_NOT_PLAYING ? 0 : Answer(ret, function, playId, {});
}

bool MiniAudioCS::SetSecTime(int32_t playId, float secOffset) {
  return Answer(mina_set_sec_time(playId, secOffset), "mina_set_sec_time", playId, {MINA_ERR_PLAY_NOT_PLAYING}) ==
         MINA_OK;
}
float MiniAudioCS::GetSecTime(int32_t playId) {
  return TimeAnswer(mina_get_sec_time(playId), "mina_get_sec_time", playId);
}
float MiniAudioCS::GetSecTimeTotal(int32_t playId) {
  return TimeAnswer(mina_get_sec_time_total(playId), "mina_get_sec_time_total", playId);
}
bool MiniAudioCS::SetNormalizedTime(int32_t playId, float nt) {
  return Answer(mina_set_normalized_time(playId, nt), "mina_set_normalized_time", playId,
                {MINA_ERR_PLAY_NOT_PLAYING}) == MINA_OK;
}
float MiniAudioCS::GetNormalizedTime(int32_t playId) {
  return TimeAnswer(mina_get_normalized_time(playId), "mina_get_normalized_time", playId);
}

bool MiniAudioCS::SetPanning(int32_t playId, float left_right) {
  return Answer(mina_panning(playId, left_right), "mina_panning", playId, {MINA_ERR_PLAY_NOT_PLAYING}) == MINA_OK;
}
float MiniAudioCS::GetPanning(int32_t playId) {
  return Answer(mina_get_panning(playId), "mina_get_panning", playId, {MINA_ERR_PLAY_NOT_PLAYING});
}

int32_t MiniAudioCS::GetUniqueKey(int32_t playId) {
  return Answer(mina_get_unique_key(playId), "mina_get_unique_key", playId, {});
}
int32_t MiniAudioCS::GetPlayType(int32_t playId) {
  return Answer(mina_get_play_type(playId), "mina_get_play_type", playId, {});
}
int32_t MiniAudioCS::GetPlayIdToBufferId(int32_t playId) {
  return Answer(mina_pcm_playid_to_bufferid(playId), "mina_pcm_playid_to_bufferid", playId, {});
}

bool MiniAudioCS::SetTextTag(int32_t playId, const std::string& tag) {
  return WithText(tag, [&](const char* text, int32_t length) { return mina_set_tag(playId, text, length); }) == MINA_OK;
}
std::optional<std::string> MiniAudioCS::GetTextTag(int32_t playId) {
  auto tag = mina_get_tag(playId);
  if (!tag) return {};
  return NativeStringConverter::ToManagedStringFromMBCS(tag);
}

// --- Sounds that nobody holds

int32_t MiniAudioCS::OpenAndPlayOneshotStreaming(const std::string& uri, float vol, float pan, float secOffset) {
  auto audio = OpenOneshot(uri, true);
  if (!audio || audio->Play(vol, pan, secOffset, false) < 0) return -1;
  autoDestroyList.Add(audio);
  return audio->Handle;
}

int32_t MiniAudioCS::StopOneshotPlayings() {
  int32_t count = autoDestroyList.Count();
  for (int32_t i = count; i-- > 0;) autoDestroyList[i]->Close();
  autoDestroyList.Clear();
  return count;
}

// --- The engine

void MiniAudioCS::StartUp(LogFunction log, LogFunction logWarn, LogFunction logErr) {
  ++GenerationCurrent;
  Verbose = std::move(log);
  Warning = std::move(logWarn);
  Error = std::move(logErr);
  OpenJni();
  try {
    int32_t defaultIdx = 0;
    InitAdvanced(ChooseDevice(GetDeviceList(defaultIdx)), 512, 32, 0.04f);
    UpdateAsync(0.025f);
  } catch (const std::exception& error) {
    Tell(Error, "MINA_ERROR(StartUp):", error);
  }
}

void MiniAudioCS::CleanUp() {
  CloseAll();
  if (mina_is_updating_async()) mina_update_async_stop();
  CloseJni();
  mina_terminate();
  Verbose = Warning = Error = nullptr;
}

int32_t MiniAudioCS::Update(float deltaTime) {
  int32_t ret = mina_is_updating_async() ? MINA_OK : mina_update(deltaTime);
  for (int32_t i = autoDestroyList.Count(); i-- > 0;) {
    if (GetState(autoDestroyList[i]->Handle) != -1) continue;
    autoDestroyList[i]->Close();
    autoDestroyList.RemoveAt(i);
  }
  return ret;
}

bool MiniAudioCS::IsActivate() { return mina_is_activated() == 1; }

void MiniAudioCS::TerminateMina() {
  autoDestroyList.Clear();
  mina_terminate();
}

int32_t MiniAudioCS::InitMina() {
  auto& a = arguments;
  return a.deviceIdx == -1 ? mina_init(a.bufferMax, a.playMax, a.frameRate)
                           : mina_init_advanced(a.deviceIdx, a.bufferMax, a.playMax, a.frameRate);
}

bool MiniAudioCS::Reset() {
  autoDestroyList.Clear();
  return mina_reset() >= 0;
}

void MiniAudioCS::Restore() { mina_restore(); }

int32_t MiniAudioCS::StopAll() {
  StopOneshotPlayings();
  return mina_stop_all();
}

int32_t MiniAudioCS::CloseAll() {
  StopOneshotPlayings();
  ++GenerationCurrent;
  return mina_buffer_release_all();
}

int32_t MiniAudioCS::Init(int32_t bufferMax, int32_t playMax, float frameRate) {
  arguments = {-1, bufferMax, playMax, frameRate};
  int32_t ret = InitMina();
  if (ret != MINA_OK)
    Tell(Error, "MINA_ERROR(mina_init):", ret, ", ALC_ERROR:", mina_device_get_alc_error(),
         ", AL_ERROR:", mina_get_al_error());
  return ret;
}

int32_t MiniAudioCS::InitAdvanced(int32_t deviceIdx, int32_t bufferMax, int32_t playMax, float frameRate) {
  arguments = {deviceIdx, bufferMax, playMax, frameRate};
  int32_t ret = mina_init_advanced(deviceIdx, bufferMax, playMax, frameRate);
  if (ret != MINA_OK) Tell(Error, "MINA_ERROR(mina_init_advanced)_RET:", ret);
  return ret;
}

std::vector<std::string> MiniAudioCS::GetDeviceList(int32_t& defaultIdx) {
  mina_device_info_load();
  std::vector<std::string> names(size_t(std::max(mina_device_get_count(), 0)));
  for (size_t i = 0; i < names.size(); i++)
    names[i] = NativeStringConverter::ToManagedStringFromMBCS(mina_device_get_name(int32_t(i)));
  defaultIdx = mina_device_get_default();
  return names;
}

int32_t MiniAudioCS::ChooseDevice(std::span<const std::string> devices) {
  for (auto preferred : {"OpenSL", "Android Legacy"}) {
    auto found = std::ranges::find(devices, preferred);
    if (found != devices.end()) return int32_t(found - devices.begin());
  }
  return 0;
}

int32_t MiniAudioCS::UpdateAsync(float frameRate) { return mina_update_async(frameRate); }
int32_t MiniAudioCS::UpdateAsyncStop() { return mina_update_async_stop(); }
int32_t MiniAudioCS::SetFrameRate(float frameRate) { return mina_set_framerate(frameRate); }
int32_t MiniAudioCS::UpdateLock(bool isLocked) { return mina_update_lock(isLocked); }
int32_t MiniAudioCS::PauseAll(bool isPaused) { return mina_pause_all(isPaused); }
int32_t MiniAudioCS::StopPCMAll() { return mina_stop_pcm_all(); }
int32_t MiniAudioCS::GetPlayCount() { return mina_get_play_count(); }
int32_t MiniAudioCS::GetPlayMax() { return mina_get_play_max(); }
int32_t MiniAudioCS::GetPlayLimit() { return std::max(mina_device_selected_play_limit_mono(), 0); }
int32_t MiniAudioCS::QueryIdleCount() { return mina_query_idle_count(); }
