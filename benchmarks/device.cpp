/*
 * Writes a song of 240 seconds into the cache folder and times what the audio code does with it:
 * decoding it, updating many streams, starting plays, and opening it whole on a second thread
 * while the game goes on. Decoding reads the Vorbis file directly, and the others go through
 * MiniAudioCS, so PrintDevice keeps them between StartUp and CleanUp. Seconds times a single run,
 * for work whose one duration is wanted.
 */
#include "benchmarks/measure.h"
#include "device/audio/bgm_player.h"
#include "device/audio/sound_fx.h"
#include "device/native/vorbis_file.h"
#include "engine/drive.h"
#include "tools/demo/media.h"

namespace {

double Seconds(const std::function<void()>& run) {
  auto start = std::chrono::steady_clock::now();
  run();
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

std::string WriteSong(double seconds) {
  auto path = Paths::cache() / "song.a.bytes";
  demo::Sound song(size_t(seconds * demo::soundRate));
  for (size_t i = 0; i < song.size(); i++)
    song[i] = {float(0.4 * std::sin(0.03 * double(i))), float(0.4 * std::sin(0.05 * double(i)))};
  demo::writeSound(path, song);
  return path;
}

void Decoding(const std::string& song) {
  // If Open gives the other alternative of its variant, std::get throws and the benchmark ends
  // here.
  auto file = std::get<std::unique_ptr<VorbisFile>>(VorbisFile::Open(song));
  // Two samples for each frame, as WriteSong writes two channels.
  std::vector<int16_t> samples(size_t(file->Frames() * 2));
  double took = Seconds([&] { file->Read(samples); });
  fmt::print("decoding                                    {:.0f} times as fast as it plays\n",
             double(file->Info().secTimeLength) / took);
}

void Updates(const std::string& song) {
  std::vector<Shared<MiniAudioCS>> streams;
  // Opens streams until the player gives none, so the number printed is the player's limit and not
  // one set here.
  while (auto stream = MiniAudioCS::OpenOneshot(song, true)) {
    stream->Play(0.1f, 0.5f, float(streams.size()), true);
    streams.push_back(stream);
  }
  mina_update(0);
  fmt::print("an update with {} streams, nothing to do    {:.4f} ms\n", streams.size(),
             1e3 * Measure([] { mina_update(0); }));
}

void Starts(const std::string& song) {
  auto whole = MiniAudioCS::OpenOneshot(song, false);
  // The stop belongs to the timed part, so that plays don't pile up when the closure runs again.
  fmt::print("a play of a whole song begins in            {:.3f} ms\n",
             1e3 * Measure([&] { MiniAudioCS::Stop(whole->Play(1, 0.5f, 100, false)); }));
  SoundFx::Create("");
  double took = Measure([&] {
    SoundFx::Play(song);
    SoundFx::StopAll();
  });
  fmt::print("an effect, from its call to its first sample {:.2f} ms, and the output's own delay\n", 1e3 * took);
  SoundFx::Destroy();
}

// What the game notices of a thread that opens a whole song.
void SongBesideTheGame(Headless& game, const std::string& song) {
  std::vector<Shared<MiniAudioCS>> streams;
  for (int i = 0; i < 8; i++) (streams.emplace_back(MiniAudioCS::OpenOneshot(song, true)))->Play(0.1f, 0.5f, 0, true);
  // Tells the game loop when to end. The plain double beside it is written by the worker and read
  // only after the join.
  std::atomic<bool> isOpen = false;
  double longest = 0, opening = 0;
  int dry = 0;
  std::jthread worker([&] {
    opening = Seconds([&] { MiniAudioCS::OpenOneshot(song, false); });
    isOpen = true;
  });
  while (!isOpen) {
    for (auto& stream : streams) {
      int32_t id = stream->Handle;
      longest = std::max(longest, Seconds([&] { MiniAudioCS::GetSecTime(id); }));
      longest = std::max(longest, Seconds([&] { MiniAudioCS::SetVolume(id, 0.1f); }));
      dry += mina_get_state(id) == MINA_STATE_STREAMING_BUFFER_EMPTY;
    }
    mina_update(0);
    // The step gets the time the sleep really took, as a sleep of 1 ms may last longer.
    game.step(Seconds([] { std::this_thread::sleep_for(std::chrono::milliseconds(1)); }));
  }
  worker.join();
  fmt::print("a whole song of 4 minutes opens in          {:.0f} ms\n", 1e3 * opening);
  fmt::print("  longest call of the game meanwhile        {:.3f} ms\n", 1e3 * longest);
  fmt::print("  streams that ran dry                      {}\n", dry);
}

void PrintDevice() {
  Headless game;
  game.step();
  auto song = WriteSong(240);
  // The streams are held by locals of the functions below, so those references are gone before
  // CleanUp.
  MiniAudioCS::StartUp({}, {}, {});
  Decoding(song);
  Updates(song);
  Starts(song);
  SongBesideTheGame(game, song);
  MiniAudioCS::CleanUp();
}

Bench device{"device", PrintDevice};

}  // namespace
