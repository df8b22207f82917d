#include "engine/core.h"

// The order of a frame, and which component has a turn in it.
namespace engine {

namespace {

struct Turn {
  Ref<Component> component;
  int order;
  uint64_t number;
  bool operator<(const Turn& o) const { return std::tie(order, number) < std::tie(o.order, o.number); }
};

// Everyone who overrides the hook, switched on or not, in the order of creation.
std::vector<Ref<Component>> frameList, drawList;
std::vector<Turn> lateList;
size_t lateSorted = 0;  // how many of them are in order
// Switched on, and still to have their first frame.
std::vector<Turn> first, firstNow;

uint64_t created = 0;

struct Registered {
  int order;
  void (*run)();
};
auto& registered() {  // filled before main
  static std::array<std::vector<Registered>, At::Reset + 1> all;
  return all;
}

void runFirst() {
  while (!first.empty()) {  // one may bring the next
    std::swap(first, firstNow);
    std::sort(firstNow.begin(), firstNow.end());
    for (auto& turn : firstNow) Core::firstFrame(turn.component.get());
    firstNow.clear();
  }
}

}  // namespace

At::At(Moment moment, int order, void (*run)()) {
  auto& all = registered()[moment];
  auto after = std::find_if(all.begin(), all.end(), [&](auto& r) { return r.order > order; });
  all.insert(after, {order, run});
}
void At::run(Moment moment) {
  for (auto& r : registered()[moment]) Core::guard("engine", r.run);
}

void Core::enlist(Component& c) {
  c.number_ = ++created;
  auto& type = c.typeOf();
  if (type.hooks & HookEachFrame) frameList.push_back(&c);
  if (type.hooks & HookBeforeDraw) drawList.push_back(&c);
  if (type.hooks & HookLate) lateList.push_back({&c, type.lateOrder, c.number_});
}
void Core::awaitFirst(Component& c) {
  if (c.typeOf().hooks) first.push_back({&c, 0, c.number_});
}
void Core::firstFrame(Component* c) {
  if (!c || !c->on_ || c->started_) return;
  c->started_ = true;
  if (c->typeOf().hooks & HookFirstFrame) guard(*c, "whenFirstFrame", [&] { c->whenFirstFrame(); });
}
void Core::dropDead() {
  std::erase(frameList, nullptr);
  std::erase(drawList, nullptr);
  std::erase_if(lateList, [](auto& turn) { return !turn.component; });
  lateSorted = lateList.size();
}

void Core::eachFrame() {
  auto& all = frameList;
  for (size_t i = 0, count = all.size(); i < count; ++i)
    if (auto c = all[i].get(); c && c->on_ && c->started_) guard(*c, "eachFrame", [&] { c->eachFrame(); });
}
void Core::eachFrameLate() {
  if (lateSorted != lateList.size()) std::sort(lateList.begin(), lateList.end());
  lateSorted = lateList.size();
  for (size_t i = 0, count = lateList.size(); i < count; ++i)
    if (auto c = lateList[i].component.get(); c && c->on_ && c->started_)
      guard(*c, "eachFrameLate", [&] { c->eachFrameLate(); });
}
void Core::beforeDraw() {
  auto& all = drawList;
  for (size_t i = 0, count = all.size(); i < count; ++i)
    if (auto c = all[i].get(); c && c->on_ && c->started_) guard(*c, "beforeDraw", [&] { c->beforeDraw(); });
}

void Core::frame() {
  beginTime();
  tellLog();
  beginTaskFrame();
  runHandedOver();
  takeInput();
  At::run(At::Input);
  runFirst();
  eachFrame();
  runTasks();
  At::run(At::Clips);
  runFirst();
  eachFrameLate();
  runFirst();
  At::run(At::Layout);
  beforeDraw();
  At::run(At::Draw);
  runEndOfFrameTasks();
  destroyDue();
  clearGraves();
  At::run(At::FrameEnd);
}

}  // namespace engine
