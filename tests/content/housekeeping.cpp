/*
 * Checks the care of stored files: finding and deleting old ones, texts that are kept with a
 * version file, and the asset bundles of the installation. The first two tests give files made-up
 * ages and look at what is chosen or deleted. The others start work that ends in a callback or a
 * flag, and step the game until it arrives.
 */
#include "content/stored/housekeeping.h"

#include <fstream>

#include "content/bundles.h"
#include "content/loading/custom_assets.h"
#include "tests/content/downloads.h"

namespace {

struct Housekeeping : Downloads {
  std::filesystem::path sounds = home.path / "sounds";

  // Files "0", "1", ..., each a day older than the next.
  void writeSounds(int count) {
    // File i is count - i days old: of five files, "0" is five days old and "4" one day. Each
    // holds five bytes, which the size check relies on.
    std::filesystem::create_directories(sounds);
    for (int i = 0; i < count; ++i) {
      write(sounds / std::to_string(i), "12345");
      AssetControl::SetLastWriteTime((sounds / std::to_string(i)).string(), Time::unixMs() - int64_t(count - i) * day);
    }
  }
  static std::string namesOf(const AssetControl::Paths& files) {
    std::string names;
    for (auto& file : files) names += file.filename().string() + " ";
    return names;
  }
  static constexpr int64_t day = 24 * 3600 * 1000;
};

}  // namespace

// The eight oldest are passed over in each row: 58 files give none, 60 give "8" and "9". With 61
// the list ends at "11", so one more file can add two names.
TEST_F(Housekeeping, oldestFiles) {
  struct Case {
    int count;
    std::string files;
  } cases[] = {
      {60, "8 9 "      },
      {61, "8 9 10 11 "},
      {57, ""          },
      {58, ""          },
  };
  for (auto& c : cases) {
    // Without this, files of a larger case would be counted in a smaller one, such as 57 after 61.
    std::filesystem::remove_all(sounds);
    writeSounds(c.count);
    auto old = AssetControl::GetFileInfoOld(sounds, 8, 50);
    EXPECT_EQ(namesOf(old), c.files) << c.count;
    EXPECT_EQ(AssetControl::GetFileSize(old), int64_t(old.size()) * 5);
  }
}

TEST_F(Housekeeping, oldPictures) {
  writeSounds(5);
  // A period of 0 deletes nothing, although all five files are older than that.
  AssetControl::DeleteFilePeriod(sounds, 0);
  EXPECT_TRUE(std::filesystem::exists(sounds / "0"));
  AssetControl::DeleteFilePeriod(sounds, 3);  // 4 and 5 days old go
  EXPECT_FALSE(std::filesystem::exists(sounds / "1"));
  EXPECT_TRUE(std::filesystem::exists(sounds / "2"));
  AssetControl::DeleteFile(home.path / "nowhere");  // a warning
}

TEST_F(Housekeeping, textsWithAVersion) {
  using namespace CustomAssetControl;
  auto ver = serve("rank.ver", "7"), data = serve("rank.txt", "hello");
  auto verFile = (home.path / "a/rank.ver").string(), dataFile = (home.path / "a/rank.txt").string();
  std::string told;
  // Asks for the version and waits for the callback. The answer is the result's number and the
  // text: 0 when the local files are current, 1 when they have to be fetched.
  auto check = [&] {
    CheckVersion(nullptr, ver, verFile, dataFile,
                 [&](auto result, const std::string& text) { told = fmt::format("{} {}", int(result), text); });
    runUntil([&] { return !told.empty(); });
    return std::exchange(told, "");
  };
  EXPECT_EQ(check(), "1 7");
  // Fetches the data and writes both files; their folder "a" doesn't exist before.
  Update(nullptr, ver, verFile, data, dataFile, std::nullopt,
         [&](auto result, const std::string& text) { told = fmt::format("{} {}", int(result), text); });
  EXPECT_TRUE(runUntil([&] { return !told.empty(); }));
  EXPECT_EQ(std::exchange(told, ""), "0 hello");
  EXPECT_EQ(read(verFile) + read(dataFile), "7hello");
  EXPECT_EQ(check(), "0 7");
  // The version file still says 7, but without the data it doesn't count, so the answer is 1
  // again.
  std::filesystem::remove(dataFile);
  EXPECT_EQ(check(), "1 7");

  // A path that can't be read as a file gives false and a reason; a file that is merely missing
  // gives false and an empty text. Callers can tell the two apart by the text.
  EXPECT_FALSE(TryReadFile(home.path.string(), told));  // a folder
  EXPECT_NE(std::exchange(told, ""), "");
  EXPECT_FALSE(TryReadFile(dataFile, told));
  EXPECT_EQ(told, "");

  // No folder can be made under /proc, not even by root, so this fails on any Linux machine.
  Write(nullptr, "/proc/no/file", "x", [&](auto result, const std::string& text) {
    told = text;
    EXPECT_EQ(int(result), 1);
  });
  EXPECT_TRUE(runUntil([&] { return !told.empty(); }));
  EXPECT_TRUE(told.starts_with("CREATE_DIRECTORY_FAILED:FILE:/proc/no/file, DIRECTORY:/proc/no, EXCEPT:")) << told;
}

TEST_F(Housekeeping, packsOfTheInstallation) {
  EXPECT_EQ(AssetLoader::BundlePath("a/list", AssetLoader::Resource_Type::Json), "a/list.json");
  // An ending that is there already isn't added again, whatever its case.
  EXPECT_EQ(AssetLoader::BundlePath("a/list.JSON", AssetLoader::Resource_Type::Json), "a/list.JSON");
  // Bundles may be left from before; after this, a lookup must give null until they are loaded
  // again.
  CustomAssetBundleManager::Destroy();
  EXPECT_EQ(AssetLoader::LoadTexture("special/star"), nullptr);
  CoroutineTaskManager::AddTask(CustomAssetBundleManager::OnStart());
  CoroutineTaskManager::AddTask(CustomAssetBundleManager::OnLoadAssetBundles(DeliveryMode::InstallTime));
  ASSERT_TRUE(runUntil([] { return CustomAssetBundleManager::IsLoadedAssetBundle("special"); }));
  // Names are found regardless of case. The texture and the template share one name, so the type
  // asked for decides which is given.
  EXPECT_EQ(AssetLoader::LoadTexture("Special/Star")->width, 64);
  EXPECT_TRUE(AssetLoader::LoadText("special/star", AssetLoader::Resource_Type::Template)->starts_with("star"));

  float fetched = 0;
  CoroutineTaskManager::AddTask(CustomAssetBundleManager::OnDownloadAssetBundles([&](float now) { fetched = now; }));
  EXPECT_TRUE(runUntil([&] { return fetched == 1; }));
  EXPECT_NE(read(home.path / "files/AssetBundle/later"), "-");
  // The manager's state is global and would otherwise reach the next test.
  CustomAssetBundleManager::Destroy();
}
