#pragma once
#include "engine/input.h"
#include "engine/kinds.h"

// The engine's inside, for its own .cpp files. The game never includes this.
namespace engine {

// What a file of the engine does at some moment of the program. It registers itself, so the frame loop needs no list:
//   static At clips{At::Clips, 0, [] { ... }};
struct At {
  enum Moment {
    BeforeStep,  // headless: before the clock moves; running requests get their chance to answer
    Input,       // of a frame: requests that ended, pointer events. Touches and keys are there already
    Clips,       // clips go on, with their calls
    Layout,      // canvases, groups and fitters find their sizes
    Draw,        // the picture
    FrameEnd,    // after the last task and the last destruction of the frame
    Resized,     // the screen has another size; before anybody reads a place
    Paused,      // to the background (preferences are saved), and when the program quits
    Reset,       // between two headless programs: forget everything
  };
  At(Moment, int order, void (*run)());  // a smaller order runs first
  static void run(Moment);
};

struct Core {
  // --- The program, as App::run and the headless driver move it.
  static void begin(const App::Options&);  // settings, clock, folders, screen; opens no scene
  static void end();                       // destroys every object, stops every task, then At::Reset
  static void frame();                     // one frame at the clock's present time
  static void step(double seconds);        // headless: At::BeforeStep, the clock moves, one frame
  static const App::Options& options();
  static bool headless();
  static bool paused();
  static void setScreen(int width, int height, Rect safeArea, Orientation);  // no safe area: the whole
  static void setDate(int64_t unixMs);
  static void setPaused(bool);
  static const std::vector<std::string>& errors();      // log lines of level Error since begin
  static const std::vector<std::string>& openedUrls();  // since begin

  // --- Events of the next frame. `finger` is the device's number; the game sees the smallest free one. A negative time
  // is that of the frame.
  static void feedTouch(int64_t finger, TouchPhase, Vec2, int64_t timeUs);
  static void feedKey(Key, bool down, bool repeat, int64_t timeUs);
  static void feedText(std::string_view typed);
  static void feedWheel(Vec2 position, Vec2 notches);  // of a mouse; to the right and away from the player
  static void feedComposition(std::string_view);       // letters that the system's keyboard is still putting together
  static const std::string& composition();
  static const std::vector<std::pair<Vec2, Vec2>>& wheel();  // this frame's turns, as they were fed
  static void openKeyboard(Rect pixels);                     // of the system, for a text that stands there
  static void closeKeyboard();

  // --- Errors. Runs a hook, a handler, a callback: what it throws is logged with the object's path, and we go on.
  template <class F>
  static void guard(const Component& c, std::string_view hook, F&& run) {
    try {
      run();
    } catch (...) {
      logFailure(&c, hook);
    }
  }
  template <class F>
  static void guard(std::string_view what, F&& run) {
    try {
      run();
    } catch (...) {
      logFailure(nullptr, what);
    }
  }
  static void logFailure(const Component*, std::string_view hook);            // in a catch block
  static const Component& remains(const Ref<Component>& c) { return *c.p_; }  // of one that may have died this frame

  // --- Objects.
  // Binds an event ("click", "info.click") to a handler and remembers it, so that a clone can listen anew.
  struct Binding {
    Ref<Component> of;
    std::string event;
    Listener listener;
  };
  static void listen(Component& of, std::string_view event, Listener);
  static const std::vector<Ref<Object>>& roots();  // the kept ones too, in the order in which they became roots
  static bool kept(const Object& root);            // across scenes
  static void destroyScenes();                     // every root that isn't kept, now
  static void beforeDraw();                        // the hook of that name, for all; the frame does it by itself

  // --- Places. A layout object without a layout object above it stands on the screen's own canvas: 1136 x 640 units,
  // extended to the screen's shape, and scaled so that a camera of the default size sees its whole height.
  static Rect screenCanvas();
  static double screenCanvasScale();
  // By Canvas, when it begins and at At::Resized and At::Layout: this object's rectangle is its camera's view, whatever
  // lies above it.
  static void setCanvas(Object&, Vec2 size, double scale);

  // --- The parts of the core among themselves.
  static Object::Node& node(const Object&);
  static void own(std::unique_ptr<Thing>);
  static void bury(Thing&);   // its Refs are null from now on
  static void clearGraves();  // the memory of what died in this frame
  static Ref<Component> attach(Object&, std::unique_ptr<Component>);
  static void buryTree(Object&);
  static void destroyDue();  // what destroy() was asked for
  static void destroyAll();

  static void changeActive(Object&);  // after a change of what it depends on: runs the hooks that follow from it
  static void giveLife(Component&);   // each of these runs its hook, when it is the time for it
  static void switchOn(Component&);
  static void switchOff(Component&);
  static bool endLife(Component&);  // false: it had none

  static void copyObject(const Object& from, Object& to);
  static void copyValues(const Object& from, const Copies&);  // of the components in the whole tree
  static void copyBindings(const Object& from, const Copies&);

  static void enlist(Component&);      // a new one, for its per-frame hooks
  static void awaitFirst(Component&);  // it is on, and has not had its first frame
  static void dropDead();              // from those lists
  static void firstFrames();
  static void eachFrameLate();
  template <class Hook>
  static void runHook(const std::vector<Ref<Component>>&, std::string_view name, Hook);

  static void moved(Object&);                                          // its place, and so those of all below it
  static void keepPlace(Object&, const Matrix& world, Quat rotation);  // after its parent has changed

  static TaskHandle start(Component&, Task);
  static void stopTasks(const Component&);
  static void beginTaskFrame();
  static void runTasks();  // all but those that wait for the frame's end
  static void runEndOfFrameTasks();

  static void openInSystem(const std::string& url);
  static void openLog(const std::filesystem::path& folder);
  static void hushLog();                            // from here on stderr gets its errors only
  static void informOnce(const std::string& text);  // to the log; what would otherwise be told for each frame or clone
  static void tellLog();                            // lines of other threads come to Log::written
  static void startClock(bool headless);
  static void beginTime();      // of a frame
  static void runHandedOver();  // what other threads gave to App::runOnMain
  static void takeInput();      // the events since the last frame become this one's touches and keys
};

// What an object is made of.
struct Object::Node {
  Ref<Object> parent;
  std::vector<Ref<Object>> children;
  std::vector<Ref<Component>> components;
  std::vector<Core::Binding> bindings;  // what the layout bound to the events of its components
  bool activeSelf = true;
  bool active = false;  // in the hierarchy
  bool dying = false;   // from the first hook of its end
  bool kept = false;    // across scenes

  // Its place. Of a layout object's position only z counts; x and y follow from the anchored position.
  Vec3 position, scale{1, 1, 1};
  Quat rotation;
  bool layout = false;
  bool canvas = false;  // its size is its own, whatever lies above it
  Vec2 anchorMin{0.5, 0.5}, anchorMax{0.5, 0.5}, pivot{0.5, 0.5}, sizeDelta{100, 100}, anchored;

  // Computed when asked for. Who is placed has placed parents, so a change stops at the first that isn't.
  bool placed = false, hasToLocal = false;
  Rect rect;
  Matrix toWorld, toLocal;
};

}  // namespace engine
