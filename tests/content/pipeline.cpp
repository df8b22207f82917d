#include "tests/content/pipeline.h"

#include "data/contents.h"
#include "tests/net/kept_ports.h"

using AssetControl::STATE;

namespace {

bool noticesCome = true;
const ContentControl notices{"UpdateNoticeControl", [] { IsUpdateNoticeLoaded = noticesCome; }, [] {}};

}  // namespace

TEST_F(Pipeline, freshMachine) {
  pack("common", {"000", "001", "002", "003", "004", "005"}, 20);
  pack("en", {"006", "007"});
  pack("kr", {"008"});
  EXPECT_TRUE(install());
  EXPECT_EQ(states, "None Network OpenStorage OpenContents Done FirstDownload UnZip Download Done");
  EXPECT_EQ(wrongFiles(), "");
  EXPECT_EQ(requests("media"), 2);
  EXPECT_EQ(requests("packs/kr"), 0);
  EXPECT_FALSE(std::filesystem::exists(folder + "packing"));
  EXPECT_EQ(AssetControl::InstalledAssetVersion(), 1);
  EXPECT_FALSE(AssetControl::IsUpdating() || AssetControl::IsFirstDownload());

  auto before = requests();
  startAgain();
  EXPECT_TRUE(install());
  EXPECT_EQ(states, "None Network OpenStorage Done");
  EXPECT_EQ(requests(), before);
}

TEST_F(Pipeline, damagedFilesAreHealedAtOnce) {
  KeptPorts ports;
  int questions = 0;
  ports.port(ContentPorts::OpenLocalePopup) = [&](int32_t, const std::string&, const NetPorts::Answer& answer) {
    ++questions;
    answer(true);
  };
  AssetControl::Open(false);
  ASSERT_TRUE(runUntilEnd());
  startAgain();
  for (auto& [name, table] : tables) {
    auto file = AssetPathControl::PATH_FOLDER_DATA + std::string(FindRecordTable(name)->file);
    ASSERT_NE(read(file), "-");
    write(file, "damaged");
  }
  write(std::string(AssetPathControl::PATH_FILE_ASSET_URL_V2), "damaged");
  EXPECT_FALSE(install());
  EXPECT_EQ(AssetControl::ExceptionCode(), ExceptionCode::JsonParseError);
  EXPECT_EQ(questions, 0);
  EXPECT_TRUE(install());
  EXPECT_EQ(questions, 1);
  EXPECT_EQ(wrongFiles(), "");
}

TEST_F(Pipeline, packsOfTheLanguage) {
  KeptPorts ports;
  ports.port(NetPorts::LanguageBuiltInType) = [] { return 0; };
  pack("en", {"006"});
  pack("kr", {"007"});
  EXPECT_TRUE(install());
  EXPECT_EQ(requests("packs/kr/pack"), 1);
  EXPECT_EQ(requests("packs/en"), 0);
  EXPECT_EQ(wrongFiles(), "");
}

TEST_F(Pipeline, onlyWhatHasChangedIsFetched) {
  ASSERT_TRUE(install());
  startAgain();
  for (auto name : {"001", "004"}) pictures[name] = {fmt::format("new {}", name), 2, pictures[name].type};
  tables["HelpData"].second = version = 2;
  publish();
  auto before = requests();
  EXPECT_TRUE(install());
  EXPECT_EQ(requests() - before, 4);  // with the list of sizes
  EXPECT_EQ(wrongFiles(), "");

  for (int i = 0; i < 2; ++i) {  // both versions of the pictures stand in the lists now
    startAgain();
    before = requests();
    EXPECT_TRUE(install());
    EXPECT_EQ(requests(), before);
  }
  EXPECT_EQ(wrongFiles(), "");
}

// Wherever the game is killed, the next start gets everything right.
TEST_F(Pipeline, killedAndStartedAgain) {
  pack("common", {"000", "001", "002", "003", "004"}, 20);
  for (auto& moment : momentsOfInstall()) {
    startFrom(*moment);
    EXPECT_TRUE(install());
    EXPECT_EQ(wrongFiles(), "");
  }
}

// Also when an update comes meanwhile, is taken back, or is published again.
TEST_F(Pipeline, killedBeforeAnotherVersion) {
  auto publishAs = [&](int edition) {
    ++version;
    for (auto& [name, picture] : pictures) picture = {fmt::format("{} of {}", name, edition), edition, picture.type};
    for (auto& [name, table] : tables) table = {std::string(size_t(edition), ' ') + "[]", edition};
    publish();
  };
  publishAs(1);
  auto moments = momentsOfInstall();
  startAgain();
  publishAs(2);
  for (auto& moment : momentsOfInstall()) moments.push_back(std::move(moment));
  for (size_t i = 0; i < moments.size(); ++i)
    for (auto editions : {
             std::array{1, 2},
             std::array{2, 1}
    }) {
      startFrom(*moments[i]);
      for (int edition : editions) {
        SCOPED_TRACE(fmt::format("killed at {}, then {}, now {}", i, editions[0], edition));
        publishAs(edition);
        EXPECT_TRUE(install());
        EXPECT_EQ(wrongFiles(), "");
        startAgain();
      }
    }
}

// A thread removes them: how much of them is left, the test decides.
TEST_F(Pipeline, killedWhileThePacksAreRemoved) {
  namespace fs = std::filesystem;
  pack("common", {"000", "001", "002", "003", "004", "005", "006", "007", "008", "009"});
  fs::path packs = folder + "packing";
  Folder moment;
  eachFrame = [&] {
    bool isRemoving = AssetControl::InstalledAssetVersion() != 0 && AssetControl::State() == STATE::Download;
    if (!isRemoving || !fs::is_empty(moment.path)) return;
    for (fs::recursive_directory_iterator at(home.path), end; at != end; ++at) {
      auto copy = moment.path / fs::relative(at->path(), home.path);
      if (at->path() == packs)
        at.disable_recursion_pending();
      else
        at->is_directory() ? void(fs::create_directories(copy)) : void(fs::copy_file(at->path(), copy));
    }
  };
  ASSERT_TRUE(install());
  eachFrame = {};
  ASSERT_FALSE(fs::is_empty(moment.path));
  AssetControl::Close();
  fs::remove_all(home.path / "files");
  fs::copy(moment.path, home.path, fs::copy_options::recursive | fs::copy_options::overwrite_existing);
  write(packs / "common/pack_1.data", "left behind");
  startAgain();
  EXPECT_TRUE(install());
  EXPECT_EQ(requests("packs/common/pack"), 1);
  EXPECT_FALSE(fs::exists(packs));
}

TEST_F(Pipeline, killedDuringTheLastFiles) {
  pack("common", {"000", "001", "002", "003"});
  server.fault("/content/media/007", "hang", 0);
  EXPECT_FALSE(install());
  server.mend();
  startAgain();
  EXPECT_TRUE(install());
  EXPECT_EQ(requests("packs/common/pack"), 1);
  EXPECT_EQ(wrongFiles(), "");
  EXPECT_FALSE(std::filesystem::exists(folder + "packing"));
}

// What a player sees of a bad connection, and that the next try gets everything.
TEST_F(Pipeline, faults) {
  struct Case {
    const char *what, *fault;
    int times;                          // 0: always
    std::optional<ExceptionCode> code;  // none: the game copes with it
  } cases[] = {
      {"Platform.checkAssetBundle",           "code -6004", 1, ExceptionCode::NetworkError  },
      {"/content/table/HelpData",             "cut 5",      1, ExceptionCode::DownloadFailed},
      {"/content/table/HelpData",             "http 404",   1, ExceptionCode::DownloadFailed},
      {"/content/table/HelpData",             "hang",       1, ExceptionCode::DownloadFailed},
      {"/content/table/HelpData",             "wrong",      1, ExceptionCode::JsonParseError},
      {"/content/table/AssetURLData",         "wrong",      0, {}                           },
      {"/content/packs/common/download.json", "http 500",   0, {}                           },
      {"/content/packs/common/download.json", "wrong",      0, {}                           },
      {"/content/packs/common/pack_0.data",   "cut 200",    2, {}                           },
      {"/content/packs/common/pack_0.data",   "cut 50",     0, ExceptionCode::DownloadFailed},
      {"/content/packs/common/pack_0.data",   "norange",    0, {}                           },
      {"/content/packs/common/pack_0.data",   "http 500",   2, {}                           },
      {"/content/packs/common/pack_0.data",   "http 500",   3, ExceptionCode::DownloadFailed},
      {"/content/packs/common/pack_0.data",   "hang",       0, ExceptionCode::DownloadFailed},
      {"/content/packs/common/pack_0.data",   "wrong",      1, ExceptionCode::UnzipFailed   },
      {"/content/media/007",                  "cut 3",      1, ExceptionCode::DownloadFailed},
      {"/content/media/007",                  "http 500",   1, ExceptionCode::DownloadFailed},
      {"/content/media/007",                  "hang",       1, ExceptionCode::DownloadFailed},
  };
  pack("common", {"000", "001", "002", "003"});
  for (auto& c : cases) {
    SCOPED_TRACE(fmt::format("{} {}", c.what, c.fault));
    AssetControl::Close();
    std::filesystem::remove_all(home.path);
    startAgain();
    server.fault(c.what, c.fault, c.times);
    EXPECT_EQ(install(), !c.code);
    if (c.code) EXPECT_EQ(AssetControl::ExceptionCode(), *c.code);
    server.mend();
    if (c.code) EXPECT_TRUE(install());
    EXPECT_EQ(wrongFiles(), "");
  }
}

TEST_F(Pipeline, packsOfTheSameFilesAreTheSame) {
  pack("common", {"000", "004"});
  pack("kr", {"000", "004"});
  auto bytes = read(served.path / "packs/common/pack_0.data");
  EXPECT_TRUE(bytes == read(served.path / "packs/kr/pack_0.data"));
  EXPECT_NE(bytes.find(reversed(pictures["004"].content)), bytes.npos);
}

// A pack that came halfway goes on where it stopped: what was there before isn't fetched again, and so a fault in it
// stays. Then the pack goes, and the next try has a good one.
TEST_F(Pipeline, packsAreContinued) {
  pack("common", {"000", "001", "002", "003"});
  auto whole = read(served.path / "packs/common/pack_0.data");
  auto half = whole.substr(0, whole.size() / 2);
  half[whole.find("picture 0")] = 'P';
  write(folder + "packing/common/pack_0.data_temp", half);
  AssetControl::Open(false);
  runUntilEnd();
  constexpr int single = 6 << 20;
  EXPECT_EQ(AssetControl::DownloadedSize(), int64_t(single + whole.size() - half.size()));
  EXPECT_FALSE(install());
  EXPECT_EQ(AssetControl::ExceptionCode(), ExceptionCode::UnzipFailed);
  EXPECT_TRUE(install());
  EXPECT_EQ(wrongFiles(), "");
}

TEST_F(Pipeline, packsComeOnceHoweverOftenTheDownloadBegins) {
  pack("common", {"000", "001", "002", "003"}, 20);
  AssetControl::Open(false);
  ASSERT_TRUE(runUntilEnd());
  AssetControl::SetState(STATE::None);
  AssetControl::StartResourceDownload();
  EXPECT_TRUE(runUntil([&] { return requests("packs/common/pack_1.data") > 0; }));
  AssetControl::StartResourceDownload();
  EXPECT_TRUE(runUntilEnd());
  EXPECT_EQ(requests("packs/common/pack_0.data"), 1);
  EXPECT_EQ(wrongFiles(), "");
}

// A full disk, or whatever else keeps a file from being written: the pack stays for the next try.
TEST_F(Pipeline, packThatCantBeUnpacked) {
  pack("common", {"000", "001"});
  write(folder + pathOf("001") + "/blocked", "");
  EXPECT_FALSE(install());
  EXPECT_EQ(AssetControl::ExceptionCode(), ExceptionCode::UnzipFailed);
  std::filesystem::remove_all(folder + pathOf("001"));
  EXPECT_TRUE(install());
  EXPECT_EQ(requests("packs/common/pack_0.data"), 1);
  EXPECT_EQ(wrongFiles(), "");
}

TEST_F(Pipeline, theBarCountsPacksNotAttempts) {
  pack("common", {"000", "001", "002", "003", "004"}, 20);
  int packs = 0;
  while (std::filesystem::exists(served.path / fmt::format("packs/common/pack_{}.data", packs))) ++packs;
  ASSERT_GT(packs, 1);
  server.fault("/content/packs/common/pack_0.data", "http 500", 2);
  float before = 0;  // the second one is asked for
  eachFrame = [&] {
    if (AssetControl::State() == STATE::FirstDownload && requests("packs/common/pack_1.data") == 0)
      before = std::max(before, AssetControl::Progress());
  };
  EXPECT_TRUE(install());
  EXPECT_LE(before, 1.01f / float(packs));
}

TEST_F(Pipeline, aFullDiskIsNamed) {
  pack("common", {"000", "001"});
  std::filesystem::create_directories(std::filesystem::path(folder + pathOf("001")).parent_path());
  std::filesystem::create_symlink("/dev/full", folder + pathOf("001"));
  EXPECT_FALSE(install());
  EXPECT_NE(AssetControl::ExceptionMessage().find("No space left"), std::string::npos);
}

TEST_F(Pipeline, packsOfAnotherVersionArentContinued) {
  pack("common", {"000", "001", "002", "003"}, 20);
  server.fault("/content/packs/common/pack_1.data", "http 500", 0);
  EXPECT_FALSE(install());
  server.mend();
  for (auto name : {"000", "001", "002"}) pictures[name] = {"newer " + std::string(name), 2};
  version = 2;
  publish();
  pack("common", {"000", "001", "002", "003"}, 20);
  EXPECT_TRUE(install());
  EXPECT_EQ(wrongFiles(), "");
}

TEST_F(Pipeline, packsWriteNothingOutside) {
  auto& picture = pictures["000"];
  std::vector<demo::PackedFile> files;
  for (auto path : {"../../outside", "/tmp/outside-of-all", "a/../../../outside", "asodhsg/inside"})
    files.push_back({fmt::format("http://c{}", path), path, served.path / "media/000"});
  demo::writePacks(served.path / "packs/common", files);
  EXPECT_TRUE(install());
  EXPECT_EQ(read(folder + "asodhsg/inside"), picture.content);
  for (auto& path : {home.path / "outside", home.path / "files/outside", std::filesystem::path("/tmp/outside-of-all")})
    EXPECT_FALSE(std::filesystem::exists(path)) << path;
  EXPECT_EQ(wrongFiles(), "");
}

TEST_F(Pipeline, listOfAssets) {
  struct Case {
    std::function<void()> spoil;
    ExceptionCode code;
  } cases[] = {
      {[&] { server.fault("Platform.checkAssetBundle", "code -6004"); },                              ExceptionCode::NetworkError  },
      {[&] { server.fault("Platform.checkAssetBundle", R"(code 1000 {"result":{"version":"x"}})"); },
       ExceptionCode::JsonParseError                                                                                               },
      {[&] { write(folder + "sdisgkdc/a.json.new/blocked", ""); },                                    ExceptionCode::FileException },
      {[&] { Client::setAssetVersion(version); },                                                     ExceptionCode::JsonParseError}, // but there is no list
  };
  for (auto& c : cases) {
    SCOPED_TRACE(int(c.code));
    c.spoil();
    EXPECT_FALSE(install());
    EXPECT_EQ(AssetControl::State(), STATE::Except);
    EXPECT_EQ(AssetControl::ExceptionCode(), c.code);
    EXPECT_NE(AssetControl::ExceptionMessage(), "");
    EXPECT_FALSE(AssetControl::IsOpened());
    std::filesystem::remove_all(folder + "sdisgkdc/a.json.new");
  }
  EXPECT_TRUE(install());
  EXPECT_EQ(AssetControl::Bundle()->Find("HelpData")->version, 1);
  EXPECT_EQ(AssetControl::Bundle()->Find("CdnAddress"), nullptr);  // no asset
  EXPECT_EQ(DataPorts::AssetVersion("HelpData"), 1);
  EXPECT_EQ(DataPorts::AssetVersion("Help"), std::nullopt);
}

TEST_F(Pipeline, questions) {
  KeptPorts ports;
  std::vector<NetPorts::Answer> asked;
  std::string message;
  ports.port(ContentPorts::PopupMessage) = [](int32_t code) { return fmt::format("{}: {{0}} MB", code); };
  ports.port(ContentPorts::OpenLocalePopup) = [&](int32_t, const std::string& text, const NetPorts::Answer& answer) {
    message = text;
    asked.push_back(answer);
  };
  auto answer = [&](bool isOk) {
    ASSERT_TRUE(runUntil([&] { return !asked.empty(); }));
    std::exchange(asked, {}).at(0)(isOk);
  };

  // Over mobile data nothing is fetched before the player agrees.
  AssetControl::Open(true);
  EXPECT_TRUE(runUntil([] { return AssetControl::IsDownloading(); }));
  game.run(1);
  EXPECT_EQ(requests(), 0);
  AssetControl::TryDownload();
  EXPECT_TRUE(runUntilEnd());

  AssetControl::OnDownloadConfirm();
  answer(false);
  EXPECT_EQ(AssetControl::State(), STATE::RejectDownload);
  AssetControl::OnDownloadConfirm();
  answer(true);
  EXPECT_TRUE(AssetControl::IsConfirmedDownload());

  AssetControl::SetState(STATE::None);
  AssetControl::StartResourceDownload();
  answer(false);
  answer(false);
  EXPECT_EQ(requests("media"), 0);
  answer(true);
  EXPECT_EQ(message, "53: 10.0 MB");
  EXPECT_TRUE(runUntilEnd());
  EXPECT_EQ(wrongFiles(), "");
}

// The tables are there from an earlier start, so it is the packs that come to the question about mobile data first.
TEST_F(Pipeline, packsWaitForTheAnswer) {
  pack("common", {"000"});
  AssetControl::Open(false);
  ASSERT_TRUE(runUntilEnd());
  startAgain();
  AssetControl::Open(true);
  ASSERT_TRUE(runUntilEnd());
  AssetControl::SetState(STATE::None);
  AssetControl::StartResourceDownload();
  game.run(1);
  EXPECT_TRUE(AssetControl::IsDownloading());
  EXPECT_EQ(requests("packs/common/pack"), 0);
  AssetControl::TryDownload();
  EXPECT_TRUE(runUntilEnd());
  EXPECT_EQ(wrongFiles(), "");
}

TEST_F(Pipeline, withoutConnection) {
  KeptPorts ports;
  auto type = ContentPorts::NetworkType::NONE;
  ports.port(ContentPorts::GetNetworkType) = [&] { return type; };
  int retries = 0;
  ports.port(NetPorts::OpenNetworkNotConnectedPopup_OneBtn_Retry) = [&](const NetPorts::Answer& answer) {
    if (++retries == 3) type = ContentPorts::NetworkType::MOBILE;
    answer(true);
  };
  EXPECT_TRUE(install());
  EXPECT_EQ(retries, 3);
}

// Whoever started the second part may call it off; nobody waits for ever when it breaks.
TEST_F(Pipeline, secondPartEnds) {
  KeptPorts ports;
  AssetControl::Open(false);
  ASSERT_TRUE(runUntilEnd());
  AssetControl::SetState(STATE::None);
  auto signal = std::make_shared<CancellableSignal>();
  AssetControl::StartResourceDownload(signal);
  CancellableSignal::Cancel(signal);
  game.run(1);
  EXPECT_FALSE(AssetControl::IsResourceDownloadComplete());

  ports.port(ContentPorts::GetNetworkType) = []() -> ContentPorts::NetworkType { throw std::runtime_error("broken"); };
  AssetControl::StartResourceDownload();
  EXPECT_TRUE(runUntilEnd());
  EXPECT_EQ(AssetControl::State(), STATE::Except);
  EXPECT_EQ(AssetControl::ExceptionCode(), ExceptionCode::DownloadFailed);
}

TEST_F(Pipeline, noticesThatNeverCome) {
  noticesCome = false;
  auto began = Time::unscaledNow();
  EXPECT_TRUE(install());
  EXPECT_GE(Time::unscaledNow() - began, 15);
  noticesCome = true;
}

TEST_F(Pipeline, whichAddressesAreOfTheNetwork) {
  for (auto url : {"HTTPS://c/a", "http://c", "ftp://c", "ftps:"})
    EXPECT_TRUE(AssetControl::DownloadUrlChecker(url)) << url;
  for (auto url : {"", "http", "file:///a", ":http"}) EXPECT_FALSE(AssetControl::DownloadUrlChecker(url)) << url;
}

TEST(ContentTour, installsTheDemoWorld) { Tour::run("content"); }
