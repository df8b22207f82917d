#include "engine/drive.h"

#include "engine/kinds.h"

namespace engine {

namespace {

std::map<std::string, void (*)(Headless&), std::less<>>& tours() {
  static std::map<std::string, void (*)(Headless&), std::less<>> all;
  return all;
}
std::map<std::string, void (*)(), std::less<>>& benches() {
  static std::map<std::string, void (*)(), std::less<>> all;
  return all;
}

}  // namespace

Headless::Headless(App::Options) {}
Headless::~Headless() = default;
void Headless::step(double) {}
void Headless::run(double) {}
bool Headless::runUntil(std::function<bool()> condition, double) { return condition(); }
void Headless::tap(std::string_view) {}
void Headless::drag(Vec2, Vec2, double) {}
void Headless::type(std::string_view) {}
void Headless::back() {}
void Headless::touch(int, TouchPhase, Vec2, int64_t) {}
void Headless::press(Key, bool, int64_t) {}
void Headless::setScreen(int, int, Rect, Orientation) {}
void Headless::setDate(int64_t) {}
void Headless::setPaused(bool) {}
std::string Headless::dump(std::string_view) { return {}; }
void Headless::screenshot(const std::filesystem::path&) {}
void Headless::stop(std::string_view) {}

const std::vector<Headless::Draw>& Headless::draws() const {
  static const std::vector<Draw> none;
  return none;
}
const std::vector<std::string>& Headless::errors() const {
  static const std::vector<std::string> none;
  return none;
}
const std::vector<std::string>& Headless::openedUrls() const { return errors(); }

Tour::Tour(std::string_view area, void (*walk)(Headless&)) { tours().emplace(area, walk); }
void Tour::run(std::string_view area) {
  Headless game;
  tours().at(std::string(area))(game);
}

Bench::Bench(std::string_view area, void (*print)()) { benches().emplace(area, print); }
void Bench::run(std::string_view area) { benches().at(std::string(area))(); }

}  // namespace engine
