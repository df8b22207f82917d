/*
 * Checks what the game remembers about its files from one run to the next: the index of versions,
 * the map from addresses to shared files and the table of sizes. Most tests change the state in
 * memory, save it, load it again and ask what is left; loading drops what wasn't saved and so
 * plays the part of a restart. Index and map live outside the fixture, so within a test the order
 * of calls matters. One test kills a real process while it writes.
 */
#include <signal.h>
#include <sys/wait.h>

#include "content/start/url_sizes.h"
#include "content/stored/index_file.h"
#include "content/stored/safe_file.h"
#include "content/stored/url_map.h"
#include "tests/content/downloads.h"

using Map = AssetSharedUrlMapControl;

namespace {

struct IndexFiles : Downloads {
  std::string data = AssetPathControl::PATH_FOLDER_DATA;
  // The map is global, so entries left in it would show up in the next test.
  void TearDown() override {
    Map::Close();
    Map::ClearDownloadMap();
  }
};

}  // namespace

TEST_F(IndexFiles, versionsOutliveTheGame) {
  auto file = folder + "asodhsg/outlives.i.bytes", version = WWWFile::MakeVersionPath(file);
  write(file, "picture");
  // No index has been saved yet, and that is reported as false, not as an error.
  EXPECT_FALSE(WWWFile::LoadVersionInfo());
  WWWFile::UpdateVersionInfo(version, "v=1");
  // An empty version doesn't replace a known one: after the reload below, the file still counts as
  // v=1.
  WWWFile::UpdateVersionInfo(version, "");
  WWWFile::SaveVersionInfo();
  EXPECT_NE(read(data + "url_version.bin"), "-");
  // The index must not show file names as plain text.
  EXPECT_EQ(read(data + "url_version.bin").find("outlives"), std::string::npos);

  WWWFile::UpdateVersionInfo(version, "v=2");  // not saved
  // Loading replaces what is in memory, so the unsaved v=2 is gone and v=1 counts again.
  EXPECT_TRUE(WWWFile::LoadVersionInfo());
  EXPECT_TRUE(WWWFile::FileExists(file, "v=1"));
  EXPECT_FALSE(WWWFile::FileExists(file, "v=2"));
  // Without a version, the question is just whether the file is on disk.
  EXPECT_TRUE(WWWFile::FileExists(file, {}));
  EXPECT_FALSE(WWWFile::FileExists(file + "x", {}));

  std::filesystem::remove(data + "url_version.bin");
  WWWFile::SaveVersionInfo();  // nothing has changed
  EXPECT_EQ(read(data + "url_version.bin"), "-");

  // A file that the index doesn't know.
  write(folder + "unknown", "");
  // For a file that the index doesn't know, the first question is answered with no, but the
  // version asked for is taken over. The second question therefore gets a yes.
  EXPECT_FALSE(WWWFile::FileExists(folder + "unknown", "v=1"));
  EXPECT_TRUE(WWWFile::FileExists(folder + "unknown", "v=1"));

  // One that is about to be replaced.
  WWWFile::ForgetVersion(WWWFile::MakeVersionPath(folder + "unknown"));
  // A forgotten version differs from an unknown one: asking doesn't make it count, however often.
  for (int i = 0; i < 2; ++i) EXPECT_FALSE(WWWFile::FileExists(folder + "unknown", "v=1"));
}

TEST_F(IndexFiles, brokenOnes) {
  // Each text stands in for both indexes in turn. Both loaders must return false and not throw, so
  // that the game can start without them.
  for (auto text : {"", "not Base64!", "AAAAAAAAAAAAAAAAAAAAAA==", "e30="}) {
    SCOPED_TRACE(text);
    write(data + "url_version.bin", text);
    write(data + "url_shared_map.bin", text);
    EXPECT_FALSE(WWWFile::LoadVersionInfo());
    EXPECT_FALSE(Map::Load());
  }
}

TEST_F(IndexFiles, nothingToTakeOver) {
  WWWFile::LoadOldVersionFileAsync();
  // With no old version files there is nothing to wait for, so loading is over without a single
  // step.
  EXPECT_FALSE(WWWFile::IsLoadingOldVersionFile());
}

// Another process saves and is killed at some moment: what is there can always be read.
TEST_F(IndexFiles, killedWhileSaving) {
  Json::Object list;
  for (int i = 0; i < 2000; ++i) list.emplace_back(fmt::format("http://c/{}.png?v=1", i), "asodhsg/file.i.bytes");
  // A complete file has to be there before the first kill, since a child may die before it
  // finishes its own.
  IndexFile::Write(data + "index.bin", list);
  for (int i = 0; i < 20; ++i) {
    pid_t child = ::fork();
    // The child writes without end and never returns into the test framework. SIGKILL can't be
    // caught, so no clean-up runs in it.
    if (child == 0)
      while (true) IndexFile::Write(data + "index.bin", list);
    // The wait grows from 5 to 24 ms, so that the kills hit different moments of a write.
    std::this_thread::sleep_for(std::chrono::milliseconds(5 + i));
    ::kill(child, SIGKILL);
    ::waitpid(child, nullptr, 0);
    auto found = IndexFile::Read(data + "index.bin");
    ASSERT_TRUE(found);
    // Being readable isn't enough: a list cut short would have fewer than 2000 entries.
    EXPECT_EQ(found->size(), list.size());
  }
}

TEST_F(IndexFiles, sharedFiles) {
  auto home = Paths::persistent().string();
  Map::AddDownloadMap("http://c/a?v=1", folder + "asodhsg/a.i.bytes");
  // The address has a file already, so this second one is ignored: after Map::Open() below it
  // still leads to a.i.bytes.
  Map::AddDownloadMap("http://c/a?v=1", folder + "asodhsg/b.i.bytes");
  Map::AddDownloadMap("http://c/plain", folder + "asodhsg/plain.i.bytes");
  // A pack lists its paths relative to the document folder, which is put in front of them. A path
  // that climbs out with ".." or is absolute must not get into the map.
  Map::AddDownloadMap({
      {"http://c/a?v=2",   "asodhsg/a.i.bytes"},
      {"http://c/bad?v=1", "../../outside"    },
      {"http://c/bad?v=2", "/etc/passwd"      },
      {"http://c/bad?v=3", "a/../../outside"  },
  });
  EXPECT_FALSE(Map::ContainsDownloadUrl("http://c/bad?v=1"));
  EXPECT_EQ(Map::TryGetValue("http://c/a?v=1"), std::nullopt);  // only of packs, until the next start
  EXPECT_EQ(Map::TryGetValue("http://c/a?v=2"), folder + "asodhsg/a.i.bytes");
  Map::Save();

  // After reopening, the saved single entries can be found as well as those of packs.
  Map::Open();
  EXPECT_EQ(Map::TryGetValue("http://c/a?v=1"), folder + "asodhsg/a.i.bytes");
  EXPECT_FALSE(Map::TryGetValue("http://c/bad?v=1") || Map::TryGetValue("http://c/bad?v=2"));

  // Both versions name one file. The newer one counts, also after a restart.
  write(folder + "asodhsg/a.i.bytes", "");
  Map::UpdateDownloadMapVersionInfo();
  EXPECT_TRUE(WWWFile::FileExists(folder + "asodhsg/a.i.bytes", "v=2"));

  // What an unfinished run has added is gone with the next one.
  Map::AddDownloadMap("http://c/unfinished?v=1", folder + "x");
  EXPECT_TRUE(Map::Load());
  EXPECT_FALSE(Map::ContainsDownloadUrl("http://c/unfinished?v=1"));

  Map::ClearDownloadMap();
  Map::AddDownloadMap(Map::UrlMap());  // "changed", but empty: the file stays
  Map::Save();
  EXPECT_TRUE(Map::Load());
}

// Each row sets up a file, its map entry and its version in the index, and says whether the entry
// survives ForgetLost(). "lost" and "picture.i.bytes" differ only in the path: a missing picture
// may stay listed, as long as its version fits. The two "twice" rows share one file, and the later
// address wins.
TEST_F(IndexFiles, onlyWhatIsHereCounts) {
  struct Case {
    const char *url, *path;
    bool isHere;
    std::optional<std::string> version;  // that the index has; none: it doesn't know the file
    bool counts;
  } cases[] = {
      {"http://c/film?v=1",     "film",             true,  "v=1", true },
      {"http://c/replaced?v=1", "replaced",         true,  "v=2", false},
      {"http://c/begun?v=1",    "begun",            true,  "",    false},
      {"http://c/unlisted?v=1", "unlisted",         true,  {},    true }, // the index was lost
      {"http://c/twice?v=1",    "twice",            true,  {},    false},
      {"http://c/twice?v=2",    "twice",            true,  {},    true },
      {"http://c/plain",        "plain",            true,  {},    true },
      {"http://c/lost?v=1",     "lost",             false, "v=1", false},
      {"http://c/picture?v=1",  "picture.i.bytes",  false, "v=1", true }, // comes when it is shown
      {"http://c/old.png?v=1",  "replaced.i.bytes", false, "v=2", false},
  };
  for (auto& c : cases) {
    Map::AddDownloadMap(c.url, folder + c.path);
    auto versionPath = WWWFile::MakeVersionPath(folder + c.path);
    if (c.isHere) write(folder + c.path, "");
    // An empty version alone wouldn't mark the file as begun, as it doesn't replace a known one;
    // ForgetVersion does.
    if (c.version == "") WWWFile::ForgetVersion(versionPath);
    WWWFile::UpdateVersionInfo(versionPath, c.version);
  }
  // Runs once, after all rows are entered, because rows that share a file are weighed against each
  // other.
  Map::ForgetLost();
  for (auto& c : cases) EXPECT_EQ(Map::ContainsDownloadUrl(c.url), c.counts) << c.url;
}

TEST_F(IndexFiles, sizes) {
  auto path = [](const char* url) { return std::make_shared<DownloadPath>(WWWFile::TYPE::Bytes, url); };
  URLsControl::Open();
  // Without a table, sizes are 0 and nothing fails.
  EXPECT_EQ(URLsControl::GetFileSize(path("http://c/a")), 0);
  IndexFile::Write(AssetPathControl::PATH_FILE_ASSET_URL_V2, {
                                                                 {"http://c/a", 2048         },
                                                                 {"http://c/b", 5'000'000'000}
  });
  URLsControl::Open();
  // Unknown addresses and null paths add 0, so only the 2048 of "a" remain.
  EXPECT_EQ(URLsControl::CalcFileSize({path("http://c/a"), path("http://c/unknown"), nullptr}), 2048);
  // Five billion doesn't fit into 32 bits, so sizes have to stay 64 bits wide from the file to the
  // caller.
  EXPECT_EQ(URLsControl::GetFileSize(path("http://c/b")), 5'000'000'000);
}
