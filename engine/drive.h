#pragma once
#include "engine/app.h"
#include "engine/controls.h"

// Runs the game without a window, for tests, tours and scripts.
namespace engine {

// Time moves only by step. There is one at a time.
class Headless {
 public:
  explicit Headless(App::Options = {});  // fresh home folder unless given; opens no scene by itself
  ~Headless();                           // destroys every object and stops every task

  void step(double seconds = 1.0 / 60);  // one frame
  void run(double seconds);
  bool runUntil(std::function<bool()> condition, double most = 10);  // false when the time ran out

  // Names in their order; levels between may be left out, so that a test outlives a new layout. Presses and releases
  // on the middle of the object; throws, naming what covers it, when a touch there goes elsewhere.
  void tap(std::string_view path);
  void tap(Ref<Object>);
  void drag(Vec2 from, Vec2 to, double seconds = 0.2);
  void type(std::string_view text);
  void back();
  // Single events of the next frame; -1: its time.
  void touch(int finger, TouchPhase, Vec2, int64_t timeUs = -1);
  void press(Key, bool down, int64_t timeUs = -1);

  void setScreen(int width, int height, Rect safeArea = {}, Orientation = Orientation::LandscapeLeft);
  void setDate(int64_t unixMs);
  void setPaused(bool);  // to the background, where time goes on without frames, or back

  std::string dump(std::string_view path = "");  // the visible tree: name, components, texts, states; passwords as "*"
  void screenshot(const std::filesystem::path& png);  // opens the off-screen renderer on first use
  void stop(std::string_view name);                   // of a tour: a picture and a dump() in build/tours/AREA/

  struct Draw {
    Shared<Material> material;
    int vertices;
  };
  const std::vector<Draw>& draws() const;          // of the last frame, in order; counted without a renderer too
  const std::vector<std::string>& errors() const;  // log lines of level Error since the start
  const std::vector<std::string>& openedUrls() const;
};

struct TourOptions {
  int width = 0, height = 0;                      // given: of the whole walk, whatever sizes it asks for
  std::string folder{};                           // in build/tours/; empty: named after the area
  std::map<std::string, std::string> settings{};  // of the whole walk, as App::Options has them
};

struct Tour {  // at file scope: static Tour x{"lobby", [](Headless& game) {...}};
  Tour(std::string_view area, void (*walk)(Headless&));
  // Leaves beside the pictures cramped.txt: the texts that have no room.
  static void run(std::string_view area, const TourOptions& = {});
};

struct Bench {
  Bench(std::string_view area, void (*print)());
  static void run(std::string_view area);
};

}  // namespace engine
