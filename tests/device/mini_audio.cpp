/*
 * Tests MiniAudioCS, the layer over the mina_ functions: what its calls answer, what they log and
 * what stays behind when a sound is closed. Binding starts it with handlers that all write to
 * lines, so a test can tell silent failures from reported ones. An object from OpenOneshot has a
 * Handle, which for a stream is also the id of its one play and for a whole sound is a buffer with
 * many plays. The static calls take the ids that Play returns. There is room for 32 plays, which
 * some tests fill on purpose.
 */
#include "device/audio/mini_audio.h"

#include <fstream>

#include "tests/device/sounds.h"

namespace {

using enum MiniAudioCS::REWIND_STREAMING_RESULT;

// The handlers capture this, so a Binding must stay where it was built, and CleanUp runs in the
// destructor while lines still exists.
struct Binding {
  Headless game;
  std::vector<std::string> lines;
  const std::string& path = Sounds::all().path;

  Binding() {
    game.step();
    auto note = [this](const std::string& line) { lines.push_back(line); };
    MiniAudioCS::StartUp(note, note, note);
  }
  ~Binding() { MiniAudioCS::CleanUp(); }
  void step(double seconds = 0.1) {
    game.step(seconds);
    MiniAudioCS::Update(float(seconds));
  }
};

}  // namespace

TEST(MiniAudio, choosesADevice) {
  using Names = std::vector<std::string>;
  // OpenSL wins over Android Legacy, the first of two equal names is taken, and a list without
  // either name, or an empty one, gives 0.
  EXPECT_EQ(MiniAudioCS::ChooseDevice(Names{"a", "b", "c", "Android Legacy"}), 3);
  EXPECT_EQ(MiniAudioCS::ChooseDevice(Names{"Android Legacy", "a", "OpenSL", "OpenSL"}), 2);
  EXPECT_EQ(MiniAudioCS::ChooseDevice(Names{"a", "b"}), 0);
  EXPECT_EQ(MiniAudioCS::ChooseDevice(Names{}), 0);
}

// Sounds are opened again and again: none may keep its place.
TEST(MiniAudio, closedSoundsLeaveNothing) {
  Binding binding;
  // 40 rounds are more than the 32 places, so streams left open would make a later OpenOneshot
  // fail. The second sound of a round, a stream when i is odd, loses its owner at once and must
  // free its place by that alone.
  for (int i = 0; i < 40; i++) {
    auto stream = MiniAudioCS::OpenOneshot(binding.path, true);
    ASSERT_TRUE(stream);
    EXPECT_TRUE(stream->Close());
    MiniAudioCS::OpenOneshot(binding.path, i % 2);  // closed by nobody
  }
  EXPECT_EQ(MiniAudioCS::GetPlayCount(), 0);
  EXPECT_GE(MiniAudioCS::OpenAndPlayOneshotStreaming(binding.path, 1, 0.5f, 0), 0);
  EXPECT_TRUE(binding.lines.empty());
}

TEST(MiniAudio, fullTablesAreSilent) {
  Binding binding;
  std::vector<Shared<MiniAudioCS>> streams;
  while (streams.empty() || streams.back()) streams.push_back(MiniAudioCS::OpenOneshot(binding.path, true));
  // 32 streams and the empty pointer that ended the loop.
  EXPECT_EQ(streams.size(), 33u);
  EXPECT_EQ(MiniAudioCS::OpenAndPlayOneshotStreaming(binding.path, 1, 0.5f, 0), -1);
  // A whole sound needs no play to be opened, so this works; starting it is what finds no place.
  auto whole = MiniAudioCS::OpenOneshot(binding.path, false);
  EXPECT_EQ(whole->Play(1, 0.5f, 0, false), -1);
  EXPECT_TRUE(binding.lines.empty());
  // The log gets the code for a missing file although the plays are full, so the file is looked
  // for first.
  EXPECT_FALSE(MiniAudioCS::OpenOneshot("nothing", true));
  EXPECT_EQ(binding.lines, std::vector<std::string>{
                               "MINA_ERROR(mina_buffer_load_from_ov_streaming_from_uri)_URI:nothing, RET:-10606"});
}

TEST(MiniAudio, failuresAreKeptForWhoAsks) {
  Binding binding;
  // Fails in three ways: a file that does not exist, the stream after the 32nd, and a play without
  // a place. The streams in others go at the end, so the second run meets the same state as the
  // first.
  auto fail = [&] {
    MiniAudioCS::OpenOneshot("nothing", false);
    std::vector<Shared<MiniAudioCS>> others;
    while (others.empty() || others.back()) others.push_back(MiniAudioCS::OpenOneshot(binding.path, true));
    MiniAudioCS::OpenOneshot(binding.path, false)->Play(1, 0.5f, 0, false);
    MiniAudioCS::AppendErrLogCustom("so far");
  };
  fail();
  EXPECT_TRUE(MiniAudioCS::ErrLogBuffer.empty());
  MiniAudioCS::UseErrLogDataList = true;
  fail();
  MiniAudioCS::UseErrLogDataList = false;
  std::string kept;
  // The buffer is static, so it is emptied here and leaves nothing to later tests.
  for (auto& e : std::exchange(MiniAudioCS::ErrLogBuffer, {}))
    kept += fmt::format("{} {} {} {}\n", int(e.state), e.ret, int(e.playType), e.msg);
  // State is 0 for opening and 1 for playing, and the play type is 1 for a whole sound and 2 for a
  // stream. The line added by hand has zeros.
  EXPECT_EQ(kept, "0 -10606 1 \n0 -10201 2 \n1 -10201 1 \n0 0 0 so far\n");
}

// Callers ask again and again whether something still plays: only what is no usual answer goes to the log.
TEST(MiniAudio, expectedAnswersAreSilent) {
  using Audio = MiniAudioCS;
  // Calls that return a bool answer 0 for a finished play, and so do the times. GetVolume and
  // GetPanning hand on the negative code instead, so a caller must not take their result for a
  // level unchecked.
  struct {
    const char* function;
    float (*ask)(int32_t play);
    float answer;               // for a play that is over
    bool isAlwaysSaid = false;  // in the log
  } cases[] = {
      {"mina_get_state", [](int32_t play) { return float(Audio::GetState(play)); }, -1},
      {"mina_pause", [](int32_t play) { return float(Audio::Pause(play)); }, 0},
      {"mina_resume", [](int32_t play) { return float(Audio::Resume(play)); }, 0},
      {"mina_volume", [](int32_t play) { return float(Audio::SetVolume(play, 1)); }, 0},
      {"mina_get_volume", &Audio::GetVolume, -10205},
      {"mina_set_loop", [](int32_t play) { return float(Audio::SetLoop(play, true)); }, 0},
      {"mina_is_loop", [](int32_t play) { return float(Audio::IsLoop(play)); }, 0},
      {"mina_set_sec_time", [](int32_t play) { return float(Audio::SetSecTime(play, 1)); }, 0},
      {"mina_get_sec_time", &Audio::GetSecTime, 0},
      {"mina_get_sec_time_total", &Audio::GetSecTimeTotal, 0},
      {"mina_set_normalized_time", [](int32_t play) { return float(Audio::SetNormalizedTime(play, 1)); }, 0},
      {"mina_get_normalized_time", &Audio::GetNormalizedTime, 0},
      {"mina_panning", [](int32_t play) { return float(Audio::SetPanning(play, 1)); }, 0},
      {"mina_get_panning", &Audio::GetPanning, -10205},
      {"mina_get_unique_key", [](int32_t play) { return float(Audio::GetUniqueKey(play)); }, -10203, true},
      {"mina_get_play_type", [](int32_t play) { return float(Audio::GetPlayType(play)); }, -10203, true},
      {"mina_pcm_playid_to_bufferid", [](int32_t play) { return float(Audio::GetPlayIdToBufferId(play)); }, -10203,
       true},
  };
  Binding binding;
  int32_t play = Audio::OpenAndPlayOneshotStreaming(binding.path, 1, 0.5f, 0);
  EXPECT_TRUE(Audio::Stop(play));
  // Stopping what has already stopped counts as success. A line logged by either call would spoil
  // the count of the first case below.
  EXPECT_TRUE(Audio::Stop(play));
  for (auto& c : cases) {
    SCOPED_TRACE(c.function);
    EXPECT_EQ(c.ask(play), c.answer);
    // The bool is compared as a number: one line or none.
    EXPECT_EQ(std::exchange(binding.lines, {}).size(), c.isAlwaysSaid);
  }
  // With the library down these are no longer usual answers: the calls log one line each with
  // -10203, and mina_get_state alone stays silent.
  Audio::TerminateMina();
  for (auto& c : cases) {
    c.ask(play);
    auto line = fmt::format("MINA_ERROR({})_PLAYID:{}, RET:-10203", c.function, play);
    bool isSilent = c.function == std::string_view("mina_get_state");
    EXPECT_EQ(std::exchange(binding.lines, {}), isSilent ? std::vector<std::string>() : std::vector{line});
  }
}

TEST(MiniAudio, streamIsPlayedAgain) {
  Binding binding;
  auto stream = MiniAudioCS::OpenOneshot(binding.path, true);
  // Nothing has been played yet, so there is nothing to seek. In the same state
  // RewindStreaming(false) gives Succeed_Open, as the end of this test shows.
  EXPECT_EQ(stream->RewindStreaming(true), Succeed_Initial);
  int32_t handle = stream->Handle;
  // A stream has a single play, so starting it over keeps the handle and jumps to 1 s, whether it
  // is new, sounding or paused.
  auto play = [&] {
    EXPECT_EQ(stream->Play(0.5f, 0.5f, 1, false), handle);
    EXPECT_EQ(MiniAudioCS::GetState(handle), MINA_STATE_PLAYING);
    EXPECT_EQ(MiniAudioCS::GetSecTime(handle), 1);
    binding.step();
  };
  play();
  play();  // while it sounds
  MiniAudioCS::Pause(handle);
  play();
  // Rewinding a playing stream also pauses it, at 0.
  EXPECT_EQ(stream->RewindStreaming(true), Succeed_Seek);
  EXPECT_EQ(MiniAudioCS::GetState(handle), MINA_STATE_PAUSED);
  EXPECT_EQ(MiniAudioCS::GetSecTime(handle), 0);

  // This ends the play without the object's knowledge. The next Play finds out, gives -1 and
  // closes the object, so Close has nothing left to do and returns false.
  MiniAudioCS::Stop(handle);
  EXPECT_EQ(stream->Play(1, 0.5f, 0, false), -1);  // and is closed
  EXPECT_EQ(stream->PlayType, MiniAudioCS::PLAYTYPE::None);
  EXPECT_FALSE(stream->Close());
  EXPECT_EQ(binding.lines.size(), 2u);  // the object is invalid; so is its key

  ASSERT_TRUE(stream->Open(binding.path, true));
  EXPECT_EQ(stream->RewindStreaming(false), Succeed_Open);
  EXPECT_NE(stream->Handle, handle);
  EXPECT_EQ(stream->Uri, binding.path);
}

TEST(MiniAudio, wholeSoundHasManyPlays) {
  Binding binding;
  auto sound = MiniAudioCS::OpenOneshot(binding.path, false);
  EXPECT_EQ(sound->SetTimeTotal(), 2);
  // 2 s * 44100 frames * 2 channels * 2 bytes = 352800. The comparison ends after 47 characters
  // and ignores the rest.
  EXPECT_EQ(sound->Info->ToString().substr(0, 47), "{pcmSize:352800, frequency:44100, chCnt:2, br:1");
  int32_t first = sound->Play(1, 0.5f, 0, false), second = sound->Play(1, 0.5f, 0, false);
  EXPECT_NE(first, second);
  EXPECT_EQ(MiniAudioCS::GetPlayIdToBufferId(second), sound->Handle);
  EXPECT_EQ(MiniAudioCS::GetPlayType(second), MINA_TYPE_PLAY);
  // A tag belongs to one play, not to the sound, so the second play has none.
  EXPECT_TRUE(MiniAudioCS::SetTextTag(first, "song"));
  EXPECT_EQ(MiniAudioCS::GetTextTag(first), "song");
  EXPECT_EQ(MiniAudioCS::GetTextTag(second), std::nullopt);
  EXPECT_TRUE(sound->Close());
  EXPECT_EQ(MiniAudioCS::GetPlayCount(), 0);
}

// An object from before belongs to nobody, whatever has its place now.
TEST(MiniAudio, oldObjectsDoNothing) {
  Binding binding;
  for (bool isStream : {true, false}) {
    SCOPED_TRACE(isStream);
    auto old = MiniAudioCS::OpenOneshot(binding.path, isStream),
         older = MiniAudioCS::OpenOneshot(binding.path, isStream);
    // The restart makes old and older invalid, while now may get a place that one of them had.
    // Closing older reports success but must not stop the play of now.
    MiniAudioCS::TerminateMina();
    EXPECT_EQ(MiniAudioCS::InitMina(), MINA_OK);
    auto now = MiniAudioCS::OpenOneshot(binding.path, isStream);
    int32_t play = now->Play(1, 0.5f, 0, false);
    EXPECT_EQ(old->Play(1, 0.5f, 0, false), -1);
    EXPECT_TRUE(older->Close());
    EXPECT_EQ(MiniAudioCS::GetState(play), MINA_STATE_PLAYING);
    binding.lines.clear();

    // Objects closed this way fail without a line in the log, unlike the stream stopped by its id
    // in streamIsPlayedAgain.
    MiniAudioCS::CloseAll();
    EXPECT_EQ(now->Play(1, 0.5f, 0, false), -1);
    EXPECT_FALSE(now->Close());
    EXPECT_TRUE(binding.lines.empty());
  }
}

TEST(MiniAudio, failedOneshotIsNotListed) {
  Binding binding;
  auto path = Paths::cache() / "cut";
  std::filesystem::copy_file(binding.path, path);
  std::filesystem::resize_file(path, 4200);  // headers, but no sound
  EXPECT_EQ(MiniAudioCS::OpenAndPlayOneshotStreaming(path, 1, 0.5f, 0), -1);
  // Had the failed sound been listed, it would be counted here.
  EXPECT_EQ(MiniAudioCS::StopOneshotPlayings(), 0);
  EXPECT_EQ(MiniAudioCS::GetPlayCount(), 0);
}
