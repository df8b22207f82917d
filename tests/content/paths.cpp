/*
 * Checks how addresses and ids become file paths, and how readable folder names become the stored
 * ones and back. Tables of cases are run through the path makers, and the expected paths are
 * written out in full, so a changed folder name fails here before players lose their files. The
 * last test renames a real tree on disk. Tests that make paths from addresses clear the shared
 * ones at their end, because a known address is linked to the file of its first user.
 */
#include "content/paths.h"

#include "content/local_paths.h"
#include "content/stored/folder_names.h"
#include "tests/support/folder.h"
#include "tests/support/test.h"

using namespace AssetPathControl;
using WWWFile::TYPE;

TEST(Paths, fromAddressToFile) {
  Headless game;
  std::string root = Paths::persistent().string() + "/asiudgasg/";
  auto none = std::nullopt;
  // The version is what follows the first question mark: "?v=1?v=2" gives "v=1?v=2". A bare "?"
  // gives an empty version, which is not the same as none. In the last row the name is empty, so
  // there is neither file nor version, although the address has one and a suffix is given.
  struct Case {
    ToMediaPath kind;
    std::string url;
    LocalPath folder;
    std::string name, suffix;
    TYPE type;
    std::string file;
    WWWFile::Version version;
  } cases[] = {
      {ToImagePath,        "http://c/1?v=3",     PATH_FOLDER_IMAGE_STORE_BANNER_KR,      "7",  "_ko", TYPE::Texture,
       root + "asodhsg/wehgswoi/hufevcz/kr/7_ko.i.bytes",                                                                                                    "v=3"    },
      {ToImageReversePath, "http://c/2?",        PATH_FOLDER_IMAGE_EVENT_MISSION_DETAIL, "7",  "",    TYPE::ReverseTexture,
       root + "asodhsg/tgnbf/yhgr7.i.bytes",                                                                                                                 ""       },
      {ToVideoPath,        "http://c/3",         PATH_FOLDER_AR_VIDEO,                   "12", "",    TYPE::Bytes,          root + "asodhsg/ccssmn/12v.mp4", none     },
      {ToVideoReversePath, "http://c/4?v=1?v=2", PATH_FOLDER_VIDEO_CARD,                 "12", "",    TYPE::ReverseVideo,
       root + "soidhskd/wadceg/12.v.bytes",                                                                                                                  "v=1?v=2"},
      {ToSoundPath,        "http://c/5?v=1",     PATH_FOLDER_SOUND_VOICE,                "1",  "",    TYPE::Bytes,
       root + "dslkjfsdalhh/uhtngvh/1.a.bytes",                                                                                                              "v=1"    },
      {ToBinaryPath,       "http://c/6?v=1",     PATH_FOLDER_DATA,                       "a",  "",    TYPE::Bytes,          root + "sdisgkdc/a.b.bytes",     "v=1"    },
      {ToSeqPath,          "http://c/7?v=1",     PATH_FOLDER_MUSICBATTLE,                "a",  "",    TYPE::Bytes,          root + "fe288060/a.seq",         "v=1"    },
      {ToBundlePath,       "http://c/8?v=1",     PATH_FOLDER_IMAGE,                      "a",  "",    TYPE::Bytes,          root + "asodhsg/a.bytes",        "v=1"    },
      {ToImagePath,        "http://c/9?v=1",     PATH_FOLDER_IMAGE,                      "",   "_x",  TYPE::Texture,        "",                              none     },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.url);
    auto path = c.kind(c.url, c.folder, c.name, c.suffix);
    EXPECT_EQ(path->Type(), c.type);
    EXPECT_EQ(path->Url(), c.url);
    EXPECT_EQ(path->FilePath(), c.file);
    EXPECT_EQ(path->Version(), c.version);
    // Without a version the file could never be recognised as outdated, so such a download isn't
    // saved. An empty version still is.
    EXPECT_EQ(path->Locations()[0].noSave, !c.version);
  }
  // An empty address is replaced by one that leads nowhere. The odd spelling is part of the
  // expected text.
  auto nowhere = ToImagePath("", PATH_FOLDER_IMAGE, "1")->Url();
  EXPECT_TRUE(nowhere.ends_with("/unknwon/data.i.bytes")) << nowhere;
  // Addresses stay known beyond the test; a later one that used the same address would get a
  // linked path.
  DownloadPath::ClearShared();
}

// Two records with one address share the file of the first.
TEST(Paths, linkedFiles) {
  Headless game;
  // The second record asks for the name "2" but gets the file of "1", so the picture is stored
  // once.
  auto first = ToImagePath("http://c/a?v=1", PATH_FOLDER_IMAGE, "1"),
       second = ToImagePath(first->Url(), PATH_FOLDER_IMAGE, "2");
  EXPECT_FALSE(first->IsLinked());
  EXPECT_TRUE(second->IsLinked());
  EXPECT_EQ(second->FilePath(), first->FilePath());
  DownloadPath::ClearShared();
}

// The language goes before a png ending that is followed by a version, whatever the case, and at
// each such place. In "img-PnG?V=3" the dash becomes a dot while the letters keep their case.
// Without a version, without a character before "png" or with another ending, the address stays as
// it is.
TEST(Paths, picturesOfALanguage) {
  struct Case {
    std::string_view url, converted;
  } cases[] = {
      {"http://c/a/img.png?v=3", "http://c/a/img_en.png?v=3"},
      {"http://c/a/img-PnG?V=3", "http://c/a/img_en.PnG?V=3"},
      {"a.png?v=1b.png?v=2",     "a_en.png?v=1b_en.png?v=2" },
      {"http://c/a/img.png",     "http://c/a/img.png"       },
      {"png?v=3",                "png?v=3"                  },
      {"http://c/a/img.jpg?v=3", "http://c/a/img.jpg?v=3"   },
      {"",                       ""                         },
  };
  for (auto& c : cases) EXPECT_EQ(ConvertImageURL(c.url, "en"), c.converted);
}

TEST(Paths, songsAndSounds) {
  Headless game;
  std::string root = Paths::persistent().string() + "/asiudgasg/";
  // The charts of a song share the folder and the id; just the part after the underscore tells
  // them apart.
  EXPECT_EQ(AssetControl::MakeSeqEasyFilePath(1234), root + "aweid/1234_4.seq");
  EXPECT_EQ(AssetControl::MakeSeqNormalFilePath(1234), root + "aweid/1234_7.seq");
  EXPECT_EQ(AssetControl::MakeSeqHardFilePath(1234), root + "aweid/1234_13.seq");
  EXPECT_EQ(AssetControl::MakeSeqMusicBattleFilePath(1234), root + "aweid/1234_battle.seq");
  // A negative id isn't refused, it simply becomes part of the name.
  EXPECT_EQ(AssetControl::MakeSoundFilePath(-1), root + "dslkjfsdalhh/-1.a.bytes");
  EXPECT_EQ(AssetControl::MakeSoundPreviewFilePath(1), root + "dslkjfsdalhh/asdlkasdqoweirypqwier/1.a.bytes");
  EXPECT_EQ(AssetControl::MakeLiveThemeSoundFilePath(1), root + "dslkjfsdalhh/uhvyxz/1.a.bytes");
  EXPECT_EQ(AssetControl::MakeVideoFilePath(1), root + "soidhskd/1.a.webm");
  EXPECT_EQ(AssetControl::MakeVideoFilePathForMP4(1), root + "soidhskd/1.a.mp4");
  EXPECT_EQ(VIDEO_PATHS[10].Text(), root + "soidhskd/arena_league_lobby.webm");
  // The table has gaps. An empty entry gives an empty text without the root, so callers can
  // recognise it.
  EXPECT_EQ(VIDEO_PATHS[9].Text(), "");
}

TEST(FolderNames, thereAndBack) {
  // Readable and stored names go into one set, so a name that occurs on both sides is noticed too.
  // A new pair raises the expected 160 by two.
  std::set<std::string_view> all;
  for (auto& names : ChangeFolderName::All()) {
    all.insert({names.origin, names.chaos});
    // The name is put in the middle of a path, to show that whole parts are converted and their
    // neighbours "x" and "y" are left alone.
    std::string readable = fmt::format("/x/{}/y", names.origin), stored = fmt::format("/x/{}/y", names.chaos);
    EXPECT_EQ(ChangeFolderName::Conversion(readable, true), stored);
    EXPECT_EQ(ChangeFolderName::Conversion(stored, false), readable);
  }
  EXPECT_EQ(all.size(), 160);  // no name is used twice
  // Conversion also tidies the path: backslashes become slashes, empty parts and the last slash
  // go, and a slash is put in front. If no part is left, the result is empty.
  EXPECT_EQ(ChangeFolderName::Conversion("a\\b//image/", true), "/a/b/asodhsg");
  EXPECT_EQ(ChangeFolderName::Conversion("//", true), "");
}

// Whoever comes from a version with readable folders keeps the files, where the game now looks for them.
TEST(FolderNames, treeIsRenamed) {
  Folder folder;
  auto root = folder.path.string();
  // "kr", "hidhhz" and "other" have no stored name here and must come through unchanged, while the
  // folders above them are renamed.
  for (auto path : {"zv/image/store/newsbanner/kr", "zv/sound/hidhhz", "other"})
    std::filesystem::create_directories(folder.path / path);
  EXPECT_TRUE(ChangeFolderName::CheckRootFolderName(root, false));
  // Renames at all depths: zv/image/store/newsbanner/kr becomes
  // asiudgasg/asodhsg/wehgswoi/hufevcz/kr.
  ChangeFolderName::RecursiveChangeFolderName(root, true);
  for (auto path : {"asiudgasg/asodhsg/wehgswoi/hufevcz/kr", "asiudgasg/dslkjfsdalhh/hidhhz", "other"})
    EXPECT_TRUE(std::filesystem::exists(folder.path / path)) << path;
  // The flag chooses which root name is looked for: false the readable one, true the stored one.
  // The answers swap after the renaming, so a second start can tell that the work is done.
  EXPECT_FALSE(ChangeFolderName::CheckRootFolderName(root, false));
  EXPECT_TRUE(ChangeFolderName::CheckRootFolderName(root, true));
  EXPECT_FALSE(ChangeFolderName::CheckRootFolderName(root + "/other", true));
}
