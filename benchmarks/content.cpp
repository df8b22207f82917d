#include <sys/resource.h>

#include <fstream>

#include "content/loading/www_file.h"
#include "content/paths.h"
#include "content/pending.h"
#include "content/ports.h"
#include "content/start/asset_control.h"
#include "content/stored/url_map.h"
#include "data/config.h"
#include "engine/core.h"
#include "engine/drive.h"
#include "net/network_control.h"
#include "server/standin.h"

namespace {

// What the main thread itself has done so far.
double cpuSeconds() {
  // Waiting and the work of other threads, such as the server's, are not in it.
  timespec time{};
  ::clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

// A headless step first waits for the server, and wakes up with every piece that comes. A real frame begins after that.
double frameBegan = 0;
// Runs ahead of a step's own work and notes the time there, for frameSeconds to subtract. Without
// it the frame would include waking up for the server's pieces.
const engine::At begin{engine::At::BeforeStep, 1, [] { frameBegan = cpuSeconds(); }};

// Valid only for the step it has just made, as the next one overwrites frameBegan. The update of
// WWWFile belongs to the measured time.
double frameSeconds(Headless& game) {
  game.step();
  WWWFile::Update();
  return cpuSeconds() - frameBegan;
}

// A first installation: files that only go to the device.
void Download(const std::string& title, int count, size_t size) {
  auto served = std::filesystem::temp_directory_path() / "bench-content";
  std::filesystem::create_directories(served);
  // The stream is a temporary and closes at the end of the statement, so the file is complete
  // before the server starts.
  std::ofstream(served / "file") << std::string(size, 'x');
  {
    // Server and game live in an inner block, so they are gone before the folder is removed.
    standin::Server server({.content = served});
    Headless game;
    Object::create("Runner")->add<CoroutineTaskManager>();
    // The callbacks count this down by reference. The loop below leaves only at 0, so the variable
    // outlives their use. Every file has a path of its own but comes from the same address.
    int left = count;
    auto began = std::chrono::steady_clock::now();
    for (int i = 0; i < count; ++i)
      WWWFile::LoadFrom_File_or_Location(WWWFile::TYPE::Bytes, AssetPathControl::PATH_FOLDER_IMAGE + std::to_string(i),
                                         "v=1", WWWFile::Location::CreateNet(server.address() + "/content/file", false),
                                         WWWFile::OPTION_SAVE_ONLY | WWWFile::OPTION_PROGRESS, WWWFile::ORDER::Default,
                                         [&left](auto&) { --left; });
    double longest = 0;
    while (left) longest = std::max(longest, frameSeconds(game));
    std::chrono::duration<double> took = std::chrono::steady_clock::now() - began;
    // 5,000 files of 4,096 bytes in 2 seconds would be 2,500 files and about 10 MB a second.
    fmt::print("{:<34}{:.0f} files a second, {:.0f} MB/s, longest frame {:.1f} ms\n", title, count / took.count(),
               double(size) * count / took.count() / 1e6, longest * 1e3);
    WWWFile::Terminate();
  }
  std::filesystem::remove_all(served);
}

// Looks through what the controls want, of which nothing is there.
void Filter(int count) {
  auto served = std::filesystem::temp_directory_path() / "bench-content";
  std::filesystem::create_directories(served);
  // The server has nothing but this list, with an empty context.
  std::ofstream(served / "assets.json") << R"({"version":1,"context":{}})";
  {
    standin::Server server({.content = served});
    mapAddress(standin::homeAddress, server.address());
    Headless game;
    Object::create("Runner")->add<CoroutineTaskManager>();
    ConfigControl::Open();
    NetworkControl::Open();
    game.runUntil(&NetworkControl::IsDone);
    AssetControl::Open(false);
    // Added before the first frame after Open, so the filter meets the whole number.
    for (int i = 0; i < count; ++i)
      AssetControl::AddDownloadPath(AssetPathControl::ToImagePath(fmt::format("http://c/card/{}_Large.png?v=12", i),
                                                                  AssetPathControl::PATH_FOLDER_IMAGE_CARD,
                                                                  std::to_string(i)));
    double whole = 0, longest = 0;
    while (AssetControl::State() != AssetControl::STATE::Done) {
      double frame = frameSeconds(game);
      // Adds up the frames' processor time, so waiting between them doesn't lengthen the result.
      whole += frame;
      longest = std::max(longest, frame);
    }
    fmt::print("{:<34}{:.0f} ms, longest frame {:.1f} ms\n", fmt::format("filter of {} files", count), whole * 1e3,
               longest * 1e3);
    AssetControl::Close();
    NetworkControl::Close();
  }
  std::filesystem::remove_all(served);
}

// What a player waits for: the demo world comes onto a fresh machine, and then the game starts once more.
void Starts() {
  // The demo world has to be built before this runs.
  standin::Server server({.content = Paths::build() / "demo"});
  Headless game;
  mapAddress(standin::homeAddress, server.address());
  Object::create("Runner")->add<CoroutineTaskManager>();
  ConfigControl::Open();
  NetworkControl::Open();
  game.runUntil(&NetworkControl::IsDone);
  // Answers yes at once, where a player would be asked. The former handler is kept and put back
  // after both starts.
  auto popup = ContentPorts::OpenLocalePopup.Exchange(
      [](int32_t, const std::string&, const NetPorts::Answer& answer) { answer(true); });
  for (auto title : {"first start of the demo world", "second start"}) {
    double began = Time::unscaledNow(), longest = 0;
    // Used twice in a start. The 60 seconds run from the beginning of the start, so both uses
    // share them.
    auto follow = [&] {
      while (AssetControl::State() != AssetControl::STATE::Done) {
        longest = std::max(longest, frameSeconds(game));
        if (Time::unscaledNow() - began > 60) throw std::runtime_error("the download doesn't end");
      }
    };
    AssetSharedUrlMapControl::Open();
    AssetControl::Open(false);
    follow();
    // The first pass has left the state at Done. If it still were so, the second follow would
    // return without waiting for the download.
    AssetControl::SetState(AssetControl::STATE::None);
    AssetControl::StartResourceDownload();
    follow();
    fmt::print("{:<34}{:.1f} s, longest frame {:.1f} ms\n", title, Time::unscaledNow() - began, longest * 1e3);
  }
  ContentPorts::OpenLocalePopup = popup;
  AssetControl::Close();
  NetworkControl::Close();
}

// Takes over what a pack brings, keeps the list, and reads it again.
void Maps(int count) {
  Headless game;
  AssetSharedUrlMapControl::UrlMap map;
  for (int i = 0; i < count; ++i)
    map.emplace_back(fmt::format("http://c/card/{}_Large.png?v=12", i), fmt::format("asodhsg/wadceg/{}.i.bytes", i));
  // The title is only known at run time, so fmt can't check it while compiling and has to be told
  // so.
  auto measure = [count](const char* title, auto act) {
    double before = cpuSeconds();
    act();
    fmt::print("{:<34}{:.0f} ms\n", fmt::format(fmt::runtime(title), count), (cpuSeconds() - before) * 1e3);
  };
  // The order matters: the addresses that are added here are saved next, and then read back.
  measure("{} files of packs", [&] { AssetSharedUrlMapControl::AddDownloadMap(map); });
  measure("saving {} addresses", [] { AssetSharedUrlMapControl::Save(); });
  measure("reading {} addresses", [] { AssetSharedUrlMapControl::Load(); });
  AssetSharedUrlMapControl::ClearDownloadMap();
}

const Bench bench{"content", [] {
                    Starts();
                    Maps(20'000);
                    Filter(20'000);
                    // The shift gives bytes: 4 << 10 is 4,096, and 30 << 20 below is 31,457,280.
                    Download("5,000 files of 4 KB", 5000, 4 << 10);
                    Download("10 files of 30 MB", 10, 30 << 20);
                    // The peak of the whole process since its start, so it comes last and includes
                    // the server. Linux gives it in kilobytes.
                    rusage usage{};
                    ::getrusage(RUSAGE_SELF, &usage);
                    fmt::print("most memory, with the server        {} MB\n", usage.ru_maxrss / 1024);
                  }};

}  // namespace
