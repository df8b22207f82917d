// What players wait for in the settings and the guide, and what announcements cost.
#include "benchmarks/frames.h"
#include "benchmarks/measure.h"
#include "settings/guide_assist.h"
#include "settings/rules/next_notice.h"
#include "settings/setting.h"
#include "tools/tours/guide_topics.h"
#include "tools/tours/settings_page.h"
#include "tools/tours/signed_in_walk.h"

namespace {

// The menu behind moreButton has to be open, since the tap goes to a button in the same TopView.
void Page(SignedInWalk& walk) {
  Frames opening{walk.game};
  opening.run(20, [&] { walk.game.tap("TopView/settingButton"); });
  auto page = SettingsPage::popup();
  // Stops here with a clear message, as the lines below use the page without another check.
  if (!page) throw std::runtime_error("the page of the settings doesn't open");
  fmt::print("opening the settings           {:.1f} ms, the longest frame {:.1f} ms\n", opening.sum, opening.longest);
  fmt::print("all its sections anew          {:.3f} ms\n", 1e3 * Measure([&] { page->Refresh(); }));
  // A single look is too short for the clock, so a run makes 1,000 and the result is divided: 20
  // us for a run are 0.02 us for a look.
  fmt::print("a look at a setting            {:.3f} us\n", 1e6 * Measure([] {
                                                             for (int i = 0; i < 1000; ++i) Setting::IsLowQuality();
                                                           }) / 1000);
  // Closes the page and gives it a second, so that the guide's frames don't include it.
  page->OnX();
  walk.game.run(1);
}

void Guide(SignedInWalk& walk, int topics) {
  // The topics have to be there before the guide opens and lists them.
  OpenGuideTopics(topics);
  Frames opening{walk.game};
  bool isOpen = false;
  auto open = [] { GuideAssist::Open(GuideAssist::GuideType::GamePlay, [](bool) {}); };
  // Goes on frame by frame until the title has appeared and the loading sign is gone, but for 600
  // frames at most.
  while (!isOpen && opening.count < 600) {
    // The guide is opened in the first frame only, while the count is still 0; the later ones just
    // run.
    opening.run(1, opening.count == 0 ? std::function<void()>(open) : nullptr);
    isOpen = !walk.game.dump("Popup_Guide/contentsTitle").empty() && !LoadingIndicator::IsActive();
  }
  fmt::print("the guide with {:3} topics      {:.1f} ms, the longest frame {:.1f} ms\n", topics, opening.sum,
             opening.longest);
  Popup::Focused()->OnX();
  walk.game.run(1);
}

void Announcements1000() {
  Announcements all;
  for (int16_t code = 0; code < 1000; ++code) {
    all.push_back(std::make_shared<Announcement>());
    all.back()->notice.code = code;
    // Together with lastShown, set to now below, this holds every announcement back: no time has
    // passed, and the interval is 1.
    all.back()->notice.intervalTime = 1;
  }
  DateTime now(2024, 3, 5);
  for (auto& each : all) each->lastShown = now;  // none is due
  fmt::print("a pick among 1,000 announcements {:.2f} us\n", 1e6 * Measure([&] { NextNotice(all, now); }));
}

Bench bench{"settings", [] {
              Headless game;
              SignedInWalk walk(game);
              walk.signIn();
              walk.tap("TopView/moreButton");
              Page(walk);
              // The same walk with ten times the topics shows how the cost grows with their
              // number.
              Guide(walk, 20);
              Guide(walk, 200);
              Announcements1000();
              UserControl::Close();
            }};

}  // namespace
