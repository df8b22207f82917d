// The collection of a player whose game has many live themes, and what he waits for in the book and in the viewer.
#include "benchmarks/frames.h"
#include "benchmarks/measure.h"
#include "content/stored/housekeeping.h"
#include "themes/install_live_theme_assist.h"
#include "themes/live_theme_assist.h"
#include "tools/demo/video.h"
#include "tools/tours/signed_in_walk.h"

namespace {

template <class Row>
std::vector<Shared<Row>> Rows() {
  // Collects shared pointers and not copies, which keeps the rows alive after the storage has been
  // given others.
  std::vector<Shared<Row>> rows;
  for (auto row : Storage<int16_t, Row>::Values()) rows.push_back(row);
  return rows;
}
template <class Row>
void Open(const std::vector<Shared<Row>>& rows) {
  Storage<int16_t, Row>::Open(rows, [](auto& row) { return row.code; });
}

void Collection(int16_t themes, int16_t cards) {
  // Both kinds of rows are taken before Open puts the enlarged collection in their place.
  auto themeRows = Rows<LiveThemeData>();
  auto cardRows = Rows<LiveThemeCardData>();
  std::vector<Shared<LiveThemeData>> manyThemes;
  std::vector<Shared<LiveThemeCardData>> manyCards;
  for (int16_t code = 1; code <= themes; ++code) {
    auto& theme = manyThemes.emplace_back(std::make_shared<LiveThemeData>(*themeRows.front()));
    theme->code = theme->orderIndex = code;
  }
  for (int16_t code = 1; code <= cards; ++code) {
    // The cards repeat the contents of the first five stored ones, so at least five must be there.
    auto& card = manyCards.emplace_back(std::make_shared<LiveThemeCardData>(*cardRows[size_t(code % 5)]));
    card->code = code;
    // Deals the cards out in turn. With 200 themes, card 1 goes to theme 2, card 199 to theme 200
    // and card 200 to theme 1, so 2,000 cards give each theme ten.
    card->liveThemeID = int16_t(1 + code % themes);
    card->liveThemeSoundID = card->liveThemeGifID = std::nullopt;
  }
  Open(manyThemes);
  Open(manyCards);
  // The two data controls are opened outside the measurement; only LiveThemeControl::Open is
  // timed.
  LiveThemeDataControl::Open();
  LiveThemeCardDataControl::Open();
  fmt::print("{:<42} {:.2f} ms\n", fmt::format("{} themes with {} cards", themes, cards),
             1e3 * Measure(&LiveThemeControl::Open));
}

constexpr int16_t video = 2;  // of a card that every player has
const Shared<DownloadPath>& Film() { return LiveThemeGifDataControl::Find(video)->VideoDownloadPath; }

void Install(SignedInWalk& walk) {
  bool isDone = false;
  // The callback writes to a local variable, so this function must not return before the wait
  // below has seen it. It is set whichever result the callback brings.
  InstallLiveThemeAssist::Open([&](bool) { isDone = true; });
  walk.tap("Popup_Notice_2Btn/btnOk");
  walk.tap("Popup_Gauge/btnOk", 60);
  walk.await("the sounds and videos", [&] { return isDone; });
}

// Stores the bytes back to front: "abc" is written as "cba". The string is taken by value, so the
// caller's own bytes keep their order. The stream is a temporary, so the file is closed when the
// function returns.
void Write(const std::filesystem::path& path, std::string bytes) {
  std::ranges::reverse(bytes);
  std::filesystem::create_directories(path.parent_path());
  std::ofstream(path, std::ios::binary) << bytes;
}

void Copy() {
  // This makes 33,554,432 bytes, so a copy that takes half a second is printed as 67 MB/s.
  constexpr size_t size = 32 << 20;
  Write(Film()->FilePath(), std::string(size, 'x'));
  // The copy is deleted within the measured step, so that a further run can't find it ready. The
  // time of the deletion is therefore included.
  double seconds = Measure([] { std::filesystem::remove(AssetControl::PlayableCopyOf(*Film())); });
  fmt::print("{:<42} {:.0f} MB/s\n", "a copy that can be played", double(size) / 1e6 / seconds);
}

void Touch(SignedInWalk& walk, const std::string& card, const std::string& name) {
  // The same Frames takes the tap and each frame of the wait, so its sum is the whole time until
  // the photo appears.
  Frames frames{walk.game};
  frames.run(1, [&] { walk.game.tap(card); });
  while (walk.game.dump("themeSelectView/card/photo").empty()) frames.run(1);
  fmt::print("{:<42} {:.0f} ms in {} frames\n", name, frames.sum, frames.count);
  walk.game.run(1);
  // Going back leaves the book open, where the next call looks for its card.
  walk.tap("titleArea/back");
}

void Watch(SignedInWalk& walk) {
  constexpr int width = 1280, height = 720;
  auto file = Paths::cache() / "film.mp4";
  writeVideo(file, {.width = width,
                    .height = height,
                    .rate = 30,
                    .pictures = 90,
                    .paint = [](int number, std::span<Color32> pixels) {
                      // Red moves on by 4 with each picture, so no picture equals the one before.
                      // The values wrap at 256: row 300 gets green 44.
                      for (size_t i = 0; i < pixels.size(); ++i)
                        pixels[i] = {uint8_t(i + size_t(number) * 4), uint8_t(i / width), uint8_t(number), 255};
                    }});
  // Goes through Write, so that the film lies in the file reversed, and replaces the filler that
  // Copy left under the same path.
  std::ifstream film(file, std::ios::binary);
  Write(Film()->FilePath(), {std::istreambuf_iterator(film), {}});

  auto card = LiveThemeCardDataControl::FindAsVideoID(video);
  LiveThemeAssist::Open(LiveThemeControl::FindToThemeCardItem(card->Code()), [] {});
  walk.awaitObject("Popup_LiveTheme");
  walk.game.run(3);
  // Two separate counts: 60 frames before the film is started and 120 after it. The frames between
  // them, while it starts, belong to neither.
  Frames still{walk.game}, moving{walk.game};
  still.run(60);
  walk.game.tap("landscape/videoButton");
  walk.game.run(0.3);
  moving.run(120);
  for (auto& [name, frames] : {
           std::pair("the viewer, a frame drawn by the processor", still), {"with a film of 720 lines", moving}
  })
    fmt::print("{:<42} {:.2f} ms, the longest {:.1f} ms\n", name, frames.sum / frames.count, frames.longest);
  walk.tap("Popup_LiveTheme/btnX");
}

// The order matters: Copy and Watch both overwrite the installed film, and Collection comes last
// because it replaces the themes and cards that the steps before it use.
Bench bench{"themes", [] {
              Headless game;
              SignedInWalk walk(game);
              walk.signIn();
              Install(walk);
              Copy();
              SceneControl::OpenScene(SCENE_TYPE::LiveThemeBook);
              walk.awaitObject("themeView/page");
              Touch(walk, "Container/0/rightItem/cardArea/0", "a card opens");
              Touch(walk, "Container/0/leftItem/cardArea/0", "a card before a video");
              Watch(walk);
              Collection(200, 2'000);
              UserControl::Close();
            }};

}  // namespace
