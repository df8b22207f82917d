/*
 * Plays the game frame by frame for tests: input is handed to Core, and a step then lets a frame
 * pass. A tap looks its object up among the visible ones, takes the middle of its place and first
 * asks what a touch there would reach, so a covered control throws. Tours and benchmarks enter
 * themselves in registries by area name, and a tour walks on a Headless of its own. The running
 * state and the tour's record are shared by the whole file, which is why a second Headless at the
 * same time is refused.
 */
#include "engine/drive.h"

#include "engine/core.h"
#include "engine/gl.h"
#include "engine/visible.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

// As long as step()'s default, which runUntil relies on when it takes this much off for each
// step().
constexpr double frameSeconds = 1.0 / 60;

struct State {
  bool running = false;
  fs::path ownHome;  // made for this program, and removed with it
} state;

// mkdtemp writes the real name over the X's in the string itself, so the path returned is that of
// the new folder.
fs::path freshHome() {
  auto name = (fs::temp_directory_path() / "game-XXXXXX").string();
  if (!::mkdtemp(name.data())) throw std::system_error(errno, std::generic_category(), name);
  return name;
}

Vec2 middleOf(const Object& object) {
  for (auto& v : visibleObjects())
    if (v.object.get() == &object && v.place) return v.place->center();
  throw std::runtime_error(fmt::format("{} is not to be seen", object.path()));
}

// Who gets a touch on the middle of the object instead of it: "" when nobody does.
std::string coverOf(const Ref<Object>& object, Vec2 middle) {
  Ref<Object> touched;
  if (!isInWorld(*object)) {
    touched = Pointers::under(middle);
  } else {
    // When several cameras hit something in the object's layer, the last one counts.
    for (auto& camera : findAll<Camera>())
      if (auto hit = raycast(*camera, middle, 1u << object->layer)) touched = hit->object;
  }
  if (!touched) return "nothing that takes touches";
  // Climbs from what was hit, so a touch on a label inside a button reaches the button. The
  // comparison must come before the Button test, or a button could not be its own target.
  for (auto at = touched; at; at = at->parent()) {
    if (at == object) return "";
    if (at->get<Button>()) break;  // a control inside the object keeps the touch for itself
  }
  return touched->path();
}

// The visible object that the path names and a touch reaches; of several, the one nearest to its root.
Ref<Object> touchable(std::string_view path) {
  std::vector<Ref<Object>> found;
  int foundDepth = 0;
  std::string covered;
  for (auto& v : visibleObjects()) {
    if (!v.place || !isNamed(*v.object, path)) continue;
    if (auto cover = coverOf(v.object, v.place->center()); !cover.empty()) {
      covered += fmt::format("; a touch on {} reaches {}", v.object->path(), cover);
      continue;
    }
    // Matches at depths 4, 3 and 3: the second clears the first, the third joins the second, and
    // two remaining make the name ambiguous.
    if (!found.empty() && v.depth > foundDepth) continue;
    if (v.depth < foundDepth) found.clear();
    found.push_back(v.object);
    foundDepth = v.depth;
  }
  if (found.size() == 1) return found[0];
  if (found.empty() && covered.empty()) throw std::runtime_error(fmt::format("no \"{}\" is to be seen", path));
  if (found.empty()) throw std::runtime_error(fmt::format("\"{}\" is covered{}", path, covered));
  std::string all;
  for (auto& each : found) all += "; " + each->path();
  throw std::runtime_error(fmt::format("\"{}\" may be any of {}{}", path, found.size(), all));
}

template <class Run>
struct Registry {
  std::string_view kind;
  std::map<std::string, Run, std::less<>> all;
  Run find(std::string_view area) const {
    if (auto found = all.find(area); found != all.end()) return found->second;
    std::string names;
    for (auto& [name, run] : all) names += " " + name;
    throw std::invalid_argument(fmt::format("there is no {} \"{}\", only:{}", kind, area, names));
  }
};
// Local to a function, so that it exists as soon as the first static Tour enters itself.
auto& tours() {  // filled before main
  static Registry<void (*)(Headless&)> registry{"tour", {}};
  return registry;
}
auto& benches() {
  static Registry<void (*)()> registry{"benchmark", {}};
  return registry;
}

struct Walk {  // the tour that runs
  fs::path folder{};
  TourOptions options{};
  std::string cramped{};  // with the stop at which each was seen first
  std::set<std::string> known{};
} tour;

}  // namespace

Headless::Headless(App::Options options) {
  if (state.running) throw std::logic_error("another headless program is still running");
  options.headless = true;
  // With a folder from the caller ownHome stays empty, and the destructor leaves that folder
  // alone.
  if (options.home.empty()) options.home = state.ownHome = freshHome();
  Core::begin(options);
  state.running = true;
}

Headless::~Headless() {
  Core::end();
  // An error code instead of an exception, which must not leave a destructor.
  std::error_code ignored;
  if (!state.ownHome.empty()) fs::remove_all(state.ownHome, ignored);
  state = {};
}

void Headless::step(double seconds) { Core::step(seconds); }

void Headless::run(double seconds) {
  // run(0.04) makes two full frames and one of about 0.0067 s; the limit keeps rounding leftovers
  // from adding a frame.
  for (; seconds > 1e-6; seconds -= frameSeconds) step(std::min(seconds, frameSeconds));
}

bool Headless::runUntil(std::function<bool()> condition, double most) {
  // The condition is asked before each step and again after the last one, so one that already
  // holds costs no frame.
  for (; !condition(); most -= frameSeconds) {
    if (most <= 0) return false;
    step();
  }
  return true;
}

void Headless::tap(std::string_view path) { tap(touchable(path)); }

void Headless::tap(Ref<Object> object) {
  Vec2 middle = middleOf(*object);
  if (auto cover = coverOf(object, middle); !cover.empty())
    throw std::runtime_error(fmt::format("{} is covered: a touch there reaches {}", object->path(), cover));
  // Press and release fall into separate frames, both at the point measured before the press, even
  // if the object moves meanwhile.
  touch(0, TouchPhase::Began, middle);
  step();
  touch(0, TouchPhase::Ended, middle);
  step();
}

void Headless::drag(Vec2 from, Vec2 to, double seconds) {
  touch(0, TouchPhase::Began, from);
  step();
  // The finger is still moving when it lifts, as it is when a list is flung.
  int frames = std::max(1, int(std::lround(seconds / frameSeconds)));
  // 0.2 s gives 12 events, the twelfth being the release at `to`; even 0 s gives that one.
  for (int i = 1; i <= frames; ++i) {
    touch(0, i < frames ? TouchPhase::Moved : TouchPhase::Ended, from + (to - from) * (double(i) / frames));
    step();
  }
}

void Headless::type(std::string_view text) {
  Core::feedText(text);
  step();
}

void Headless::back() {
  press(Key::Back, true);
  step();
  press(Key::Back, false);
  step();
}

void Headless::touch(int finger, TouchPhase phase, Vec2 position, int64_t timeUs) {
  Core::feedTouch(finger, phase, position, timeUs);
}
void Headless::press(Key key, bool down, int64_t timeUs) { Core::feedKey(key, down, false, timeUs); }

void Headless::setScreen(int width, int height, Rect safeArea, Orientation orientation) {
  if (tour.options.width) return;
  Core::setScreen(width, height, safeArea, orientation);
}
void Headless::setDate(int64_t unixMs) { Core::setDate(unixMs); }
void Headless::setPaused(bool paused) { Core::setPaused(paused); }

std::string Headless::dump(std::string_view path) { return engine::dump(path); }

void Headless::screenshot(const fs::path& png) { savePicture(png); }

void Headless::stop(std::string_view name) {
  auto place = (tour.folder / name).string();
  savePicture(place + ".png");
  saveDump(place + ".txt");
  // A line seen at two stops is listed under the first only. The file is rewritten at each stop,
  // so it is complete up to there if the walk throws later.
  for (auto& line : engine::cramped())
    if (tour.known.insert(line).second) tour.cramped += fmt::format("{}: {}\n", name, line);
  saveText(tour.folder / "cramped.txt", tour.cramped);
}

const std::vector<Headless::Draw>& Headless::draws() const { return frameDraws(); }
const std::vector<std::string>& Headless::errors() const { return Core::errors(); }
const std::vector<std::string>& Headless::openedUrls() const { return Core::openedUrls(); }

Tour::Tour(std::string_view area, void (*walk)(Headless&)) { tours().all.emplace(area, walk); }

void Tour::run(std::string_view area, const TourOptions& options) {
  // Looked up first: an unknown area throws before the old folder is removed.
  auto walk = tours().find(area);
  tour = {.folder = Paths::build() / "tours" / (options.folder.empty() ? area : options.folder), .options = options};
  fs::remove_all(tour.folder);
  auto usual = App::Options();
  Headless game({.width = options.width ? options.width : usual.width,
                 .height = options.height ? options.height : usual.height,
                 .settings = options.settings});
  walk(game);
  tour = {};
  // Read while the game still lives. Logged errors fail the tour only after the whole walk, with
  // its pictures already saved.
  if (!game.errors().empty())
    throw std::runtime_error(fmt::format("the tour \"{}\" logged: {}", area, game.errors()[0]));
}

Bench::Bench(std::string_view area, void (*print)()) { benches().all.emplace(area, print); }
void Bench::run(std::string_view area) {
  auto print = benches().find(area);
  Core::hushLog();  // it would bury the figures
  print();
}

}  // namespace engine
