/*
 * Follows App through a Headless game: in what order pausing and quitting are told, how a setting
 * is looked up with a fallback, and which addresses get as far as being opened.
 */
#include "tests/support/test.h"

namespace {

std::string record;

class Watcher : public Component {
 public:
  void whenPaused(bool paused) override { record += paused ? "paused " : "back "; }
  void whenQuit() override { record += "quit "; }
  FIELDS(Watcher, Component)
};
COMPONENT(Watcher)

}  // namespace

TEST(App, pauseAndQuit) {
  {
    Headless game;
    auto object = Object::create("object");
    object->add<Watcher>();
    // A disabled component is told nothing; otherwise this second Watcher would double the words
    // in the record.
    Object::create("off")->add<Watcher>()->setEnabled(false);
    game.setPaused(true);
    // Pausing twice is told once, as nothing has changed.
    game.setPaused(true);
    game.setPaused(false);
    App::quitting.add([] { record += "quitting "; });
  }
  // Read after the inner block, because the quitting words come as the game is destroyed.
  EXPECT_EQ(record, "paused back quit quitting ");
}

TEST(App, settings) {
  App::Options options;
  options.settings = {
      {"server.address", "http://localhost:1"}
  };
  Headless game(options);
  EXPECT_EQ(setting("server.address"), "http://localhost:1");
  EXPECT_EQ(setting("no.such.setting", "otherwise"), "otherwise");
}

TEST(App, opensOnlyWebAndMailAddresses) {
  Headless game;
  for (auto url : {"https://a.example/?q=1", "HTTP://b.example", "mailto:help@a.example", "file:///etc/passwd",
                   "javascript:alert(1)", "--help", "", "/bin/sh"})
    App::openUrl(url);
  EXPECT_EQ(game.openedUrls(),
            (std::vector<std::string>{"https://a.example/?q=1", "HTTP://b.example", "mailto:help@a.example"}));
}
