// The content of the demo world comes onto a fresh machine: all states with their progress, from the first question to
// the end. Then the game starts once more, and nothing is left to fetch.
#include "content/loading/www_file.h"
#include "content/ports.h"
#include "content/start/asset_control.h"
#include "content/stored/url_map.h"
#include "engine/drive.h"
#include "net/network_control.h"
#include "server/standin.h"

using AssetControl::STATE;

namespace {

// The server is a member, so it runs before the constructor body maps the home address to it, and
// it is destroyed after the destructor body. The loaders thus close while it still answers.
struct ContentWalk {
  Headless& game;
  standin::Server server{{.content = Paths::build() / "demo"}};

  explicit ContentWalk(Headless& game) : game(game) {
    mapAddress(standin::homeAddress, server.address());
    // Added only if no singleton exists yet, so one that is already there is used again and not
    // doubled.
    if (!CoroutineTaskManager::Singleton()) Object::create("Game")->add<CoroutineTaskManager>();
    NetworkControl::Open();
    game.runUntil(&NetworkControl::IsDone);
  }
  ~ContentWalk() {
    AssetControl::Close();
    NetworkControl::Close();
    WWWFile::Terminate();
  }

  // Counts log entries, not distinct names: a file that is asked for twice counts twice. Callers
  // compare two counts.
  size_t fetched() {  // files so far
    auto log = server.log();
    return size_t(std::ranges::count_if(log, [](auto& seen) { return seen.what.starts_with("/content/"); }));
  }

  // Prints each state, and how far the gauge came in it.
  void follow() {
    auto shown = STATE::None;
    float progress = 0;
    // The progress is stored after the print, so the line for a state that was left shows the last
    // value read within it.
    auto isOver = [&] {
      WWWFile::Update();
      auto now = AssetControl::State();
      if (now != shown && shown != STATE::None) fmt::print("  {:<14}{:4.0f} %\n", NameOf(shown), progress * 100);
      shown = now;
      progress = AssetControl::Progress();
      return now == STATE::Done || now == STATE::Except;
    };
    if (!game.runUntil(isOver, 600)) throw std::runtime_error("the download doesn't end");
    fmt::print("  {}\n", NameOf(shown));
    if (shown == STATE::Except) throw std::runtime_error("the download failed: " + AssetControl::ExceptionMessage());
  }

  void start(const char* title) {
    auto before = fetched();
    double began = Time::unscaledNow();
    fmt::print("{}\n", title);
    WWWFile::LoadVersionInfo();
    AssetSharedUrlMapControl::Open();
    AssetControl::Open(false);
    follow();
    fmt::print("  to download: {:.1f} MB\n", double(AssetControl::DownloadedSize()) / (1 << 20));
    // The first pass ended in Done. If that still stood, the next follow() could stop at its first
    // look, before the download has begun.
    AssetControl::SetState(STATE::None);
    AssetControl::StartResourceDownload();
    follow();
    fmt::print("  fetched: {} files in {:.1f} s; installed: version {}\n", fetched() - before,
               Time::unscaledNow() - began, AssetControl::InstalledAssetVersion());
  }
};

void WalkContent(Headless& game) {
  // Nobody taps here, so each question is answered with yes at once. Exchange hands back the
  // earlier handler, which is put back at the end.
  auto popup = ContentPorts::OpenLocalePopup.Exchange([](int32_t code, const std::string&, const auto& answer) {
    fmt::print("  popup {}: yes\n", code);
    answer(true);
  });
  {
    ContentWalk walk(game);
    walk.start("a fresh machine");
    // Closed so that the second start opens the control anew. The server and its log live on,
    // which makes the two counts comparable.
    AssetControl::Close();
    auto before = walk.fetched();
    walk.start("the second start");
    if (walk.fetched() != before) throw std::runtime_error("the second start has fetched files again");
  }
  ContentPorts::OpenLocalePopup = popup;
}

Tour tour{"content", WalkContent};

}  // namespace
