/*
 * Feeds records of code and address to ExtraResourceControl and checks which file each code gets,
 * which of them are registered for download and how the language changes an address. The fixture
 * fills the record storage first and opens the control after it. All of this state is global, so
 * the destructor puts it back for the next test.
 */
#include "content/extra_resources.h"

#include "content/paths.h"
#include "content/pending.h"
#include "content/ports.h"
#include "data/storage.h"
#include "tests/support/test.h"

namespace {

using Records = Storage<int16_t, ExtraResourceData>;

struct ExtraResources : testing::Test {
  Headless game;
  std::string root = AssetPathControl::PATH_FOLDER_DOCUMENT;

  // The records must be there before ExtraResourceControl::Open(), which gets no arguments and
  // finds them in the storage.
  void open(const std::map<int16_t, std::string>& urls) {
    Records::Open({}, [](auto& record) { return record.code; });
    for (auto& [code, url] : urls) {
      auto record = std::make_shared<ExtraResourceData>();
      record->code = code;
      record->url = url;
      Records::Add(code, record);
    }
    ExtraResourceControl::Open();
  }
  // ReplaceUri may hold a lambda that refers to a local of the test, so it must not outlive the
  // test. Language 1 is put back because a test may switch to 0.
  ~ExtraResources() override {
    ExtraResourceControl::Close();
    Records::Close();
    AssetControl::ClearDownloadPaths();
    DownloadPath::ClearShared();
    ContentPorts::ReplaceUri = nullptr;
    NetPorts::LanguageBuiltInType = [] { return 1; };
  }
};

}  // namespace

TEST_F(ExtraResources, whatEachCodeIs) {
  // An empty "downloaded" means that the code has a path but isn't registered, as with 24 and
  // 1004. Code 1005 depends on the language, in its address (_enUS) and in its file (_en). The
  // address of 1102 has no version, and its path ends at the folder.
  struct Case {
    int16_t code;
    std::string url, downloaded, file;  // downloaded: "" for none
  } cases[] = {
      {2,    "http://c/easy.webm?v=1", "http://c/easy.webm?v=1",    "soidhskd/2.a.webm"                },
      {24,   "http://c/ar.mp4?v=1",    "",                          "soidhskd/24.a.mp4"                },
      {201,  "http://c/icon.png?v=1",  "http://c/icon.png?v=1",     "asodhsg/bhfbfhbf/201.i.bytes"     },
      {999,  "http://c/last.png?v=1",  "http://c/last.png?v=1",     "asodhsg/bhfbfhbf/999.i.bytes"     },
      {1000, "http://c/none.png?v=1",  "http://c/none.png?v=1",     "asodhsg/qywuqhquh/1000.i.bytes"   },
      {1004, "http://c/sync.png?v=1",  "",                          "asodhsg/ehdhxnm/auto_sync.i.bytes"},
      {1005, "http://c/img.png?v=7",   "http://c/img_enUS.png?v=7", "asodhsg/qywuqhquh/1005_en.i.bytes"},
      {1102, "http://c/page.html",     "",                          "asodhsg/qywuqhquh/"               },
  };
  std::map<int16_t, std::string> urls;
  for (auto& c : cases) urls[c.code] = c.url;
  std::string film;
  // The comma stores the text and then returns true. A later call would overwrite film, so it
  // holds the last one.
  ContentPorts::ReplaceUri = [&](int32_t type, const std::string& uri) {
    return film = fmt::format("{} {}", type, uri), true;
  };
  open(urls);

  // Both lists are joined to one text, so the order of registration is compared as well. The cases
  // are therefore sorted by code, as the map is.
  std::string expected, registered;
  for (auto& c : cases)
    if (!c.downloaded.empty()) expected += c.downloaded + " " + root + c.file + "\n";
  for (auto& path : *AssetControl::DownloadPathList()) registered += path->Url() + " " + path->FilePath() + "\n";
  EXPECT_EQ(registered, expected);
  EXPECT_EQ(film, "2 file://" + root + "soidhskd/2.a.webm");
  // Code 2 is left out here; its file was compared through film and the registered list.
  for (auto& c : cases)
    if (c.code != 2) EXPECT_EQ(ExtraResourceControl::FindPath(c.code)->FilePath(), root + c.file) << c.code;
  EXPECT_EQ(ExtraResourceControl::Find(1102)->Url(), "http://c/page.html");
  EXPECT_EQ(ExtraResourceControl::FindPath(7), nullptr);
}

// Language 0 turns img.png into img_koKR.png, where the first test got img_enUS.png.
TEST_F(ExtraResources, videosOfTheStudio) {
  NetPorts::LanguageBuiltInType = [] { return 0; };
  open({
      {24,   "http://c/a.mp4?v=1"  },
      {1005, "http://c/img.png?v=7"}
  });
  EXPECT_EQ(ExtraResourceControl::FindPath(1005)->Url(), "http://c/img_koKR.png?v=7");
  EXPECT_EQ(ExtraResourceControl::GetKORRIMOAllFiles().size(), 1u);
  EXPECT_FALSE(ExtraResourceControl::IsExistKORRIMOAllFiles());
  // After closing, no files are asked for, so "all exist" holds. The destructor closes a second
  // time, which Close() has to bear.
  ExtraResourceControl::Close();
  EXPECT_TRUE(ExtraResourceControl::IsExistKORRIMOAllFiles());
  EXPECT_EQ(ExtraResourceControl::Find(24), nullptr);
}
