/*
 * Drives the downloads of whole features (a song, battle songs, a live theme, an artist pack)
 * against the test server and checks the final report, the files on disk and the number of
 * requests. The fixture's callback gathers final reports in a text, and answer() steps the game
 * until there is one. The later tests break the flow by server faults, cancelling and restarts.
 */
#include "content/loading/feature_downloads.h"

#include "tests/content/pipeline.h"

namespace {

struct FeatureDownloads : Pipeline {
  std::string told, edition;
  bool wasHalfWay = false;
  // Unfinished reports only set wasHalfWay. Final ones are appended, so a second one would show as
  // "done 1 done 1 ".
  AssetControl::OnProgress tell = [this](const AssetControl::FeatureProgress& p) {
    wasHalfWay |= !p.isDone;
    if (p.isDone) told += p.isFailed ? "failed " : fmt::format("done {} ", p.progress);
  };

  FeatureDownloads() { install(); }
  // The edition changes content and version together: with "2", the file "easy" holds "easy2" and
  // has version v=12.
  Shared<DownloadPath> file(const std::string& name) {
    return std::make_shared<DownloadPath>(WWWFile::TYPE::Bytes, serve(name, name + edition), folder + name,
                                          "v=1" + edition);
  }
  AssetControl::MusicFiles song() {  // it has no hard chart
    return {file("image"), file("sound"), file("easy"), file("normal"), nullptr, file("battle")};
  }
  // If nothing is told in time, this gives "", which fails the caller's comparison. Emptying told
  // makes it ready for the next download.
  std::string answer() {
    runUntil([&] { return !told.empty(); });
    return std::exchange(told, "");
  }
};

}  // namespace

TEST_F(FeatureDownloads, whatEachFetches) {
  AssetControl::DownloadMusic(song(), tell);
  EXPECT_EQ(answer(), "done 1 ");
  EXPECT_TRUE(wasHalfWay);
  // A plain song download leaves the battle chart out, hence the "-" of a missing file.
  EXPECT_EQ(read(folder + "normal") + read(folder + "battle"), "normal-");

  int before = requests();
  // Both songs name the same files, so the chart they share may be requested once only.
  std::array songs{song(), song()};
  AssetControl::DownloadMusicBattle(songs, tell);
  EXPECT_EQ(answer(), "done 1 ");
  EXPECT_EQ(requests(), before + 1);  // the battle's chart; the rest is there
  AssetControl::DownloadLiveTheme({file("video")}, tell);
  EXPECT_EQ(answer(), "done 1 ");
  // The video is stored back to front: "video" becomes "oediv".
  EXPECT_EQ(read(folder + "video"), reversed("video"));
  // With nothing to fetch, the callback must still come, or a caller would wait forever.
  AssetControl::DownloadArtistPack({}, {}, tell);
  EXPECT_EQ(answer(), "done 1 ");
}

TEST_F(FeatureDownloads, failuresAndCancelling) {
  server.fault("/content/sound", "http 500", 0);
  AssetControl::DownloadMusic(song(), tell);
  EXPECT_EQ(answer(), "failed ");
  server.mend();

  // Called off when all has come, but before anybody was told.
  auto signal = AssetControl::DownloadMusic(song(), tell);
  EXPECT_TRUE(runUntil([] { return WWWFile::GetLoadWaitCount() == 0; }));
  CancellableSignal::Cancel(signal);
  for (int i = 0; i < 10; ++i) step();
  EXPECT_EQ(told, "");

  // With all files present there would be nothing to fetch, and the hanging server would not
  // matter.
  std::filesystem::remove(folder + "sound");
  server.fault("/content/", "hang", 0);
  signal = AssetControl::DownloadMusic(song(), tell);
  step();
  CancellableSignal::Cancel(signal);
  AssetControl::DownloadMusic(song(), tell);
  step();
  AssetControl::Close();  // cancels it, too
  for (int i = 0; i < 50; ++i) step();
  EXPECT_EQ(told, "");
}

// The next start is after an update that changes the same files. Whoever needs them asks first whether they are there.
TEST_F(FeatureDownloads, killedInTheMidst) {
  server.fault("/content/normal", "hang", 0);
  AssetControl::DownloadMusic(song(), tell);
  EXPECT_TRUE(runUntil([&] { return read(folder + "easy") == "easy"; }));
  server.mend();
  startAgain();
  EXPECT_TRUE(install());
  edition = "2";
  // The files of the first edition are on disk, but with v=1; asked for as v=12, they must not
  // count.
  for (auto& path : {song().image, song().sound, song().seqEasy}) EXPECT_FALSE(WWWFile::DownloadPathExists(path));
  AssetControl::DownloadMusic(song(), tell);
  EXPECT_EQ(answer(), "done 1 ");
  for (auto name : {"image", "sound", "easy", "normal"}) EXPECT_EQ(read(folder + name), name + edition);
  game.run(1);
  startAgain();  // killed again, now that all is there
  // The new version has to be known after the restart too, not just the file.
  EXPECT_TRUE(WWWFile::DownloadPathExists(song().sound));
}
