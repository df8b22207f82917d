/*
 * Runs a frame as a fixed sequence of steps and gives components their hooks within it. Components
 * are put into a list for each round of hooks they take part in, and into another while they wait
 * for their first frame; frame() walks these lists between the functions that At keeps for its
 * moments. A hook reaches just those that are alive, switched on and started, so firstFrames()
 * runs again before each later round.
 */
#include "engine/core.h"

// The order of a frame, and which component has a turn in it.
namespace engine {

namespace {

using Components = std::vector<Ref<Component>>;

// Everyone who overrides the hook, switched on or not, in the order of creation.
Components forEachFrame, forLate, forDraw;
bool lateInOrder = true;
// Switched on, and still to have their first frame.
Components forFirst;
uint64_t created = 0;

struct Registered {
  int order;
  void (*run)();
};
auto& registered() {  // filled before main
  static std::array<std::vector<Registered>, At::Reset + 1> all;
  return all;
}

}  // namespace

At::At(Moment moment, int order, void (*run)()) {
  auto& all = registered()[moment];
  // Stops at the first greater order, so equal orders run as they were registered: a new 5 among
  // 0, 5, 9 goes between 5 and 9.
  auto after = std::find_if(all.begin(), all.end(), [&](auto& r) { return r.order > order; });
  all.insert(after, {order, run});
}
void At::run(Moment moment) {
  for (auto& r : registered()[moment]) Core::guard("engine", r.run);
}

void Core::enlist(Component& c) {
  c.number_ = ++created;
  auto hooks = c.typeOf().hooks;
  if (hooks & HookEachFrame) forEachFrame.push_back(&c);
  if (hooks & HookBeforeDraw) forDraw.push_back(&c);
  if (hooks & HookLate) {
    forLate.push_back(&c);
    lateInOrder = false;
  }
}
void Core::awaitFirst(Component& c) {
  if (c.typeOf().hooks) forFirst.push_back(&c);
}
void Core::dropDead() {
  for (auto list : {&forEachFrame, &forLate, &forDraw, &forFirst}) std::erase(*list, nullptr);
}

template <class Hook>
void Core::runHook(const Components& all, std::string_view name, Hook hook) {
  // An index, as a hook may enlist components, and push_back can move the entries.
  for (size_t i = 0, count = all.size(); i < count; ++i)  // those that come meanwhile have their turn later
    if (auto c = all[i].get(); c && c->on_ && c->started_) guard(*c, name, [&] { (c->*hook)(); });
}

void Core::firstFrames() {
  static Components now;
  while (!forFirst.empty()) {  // one may bring the next
    std::swap(forFirst, now);
    // Empty entries must go before the sort, whose comparison looks into the components.
    std::erase_if(now, [](auto& c) { return !c || !c->on_ || c->started_; });
    std::sort(now.begin(), now.end(), [](auto& a, auto& b) { return a->number_ < b->number_; });
    for (auto& c : now) {
      // Checked again: an earlier whenFirstFrame in this round may have ended or switched off this
      // one.
      if (!c || !c->on_ || c->started_) continue;
      c->started_ = true;
      if (c->typeOf().hooks & HookFirstFrame) guard(*c, "whenFirstFrame", [&] { c->whenFirstFrame(); });
    }
    now.clear();
  }
}

void Core::eachFrameLate() {
  if (!lateInOrder) {
    // Here too the comparison can't take empty entries.
    std::erase(forLate, nullptr);
    std::sort(forLate.begin(), forLate.end(), [](auto& a, auto& b) {
      return std::pair(a->typeOf().lateOrder, a->number_) < std::pair(b->typeOf().lateOrder, b->number_);
    });
    lateInOrder = true;
  }
  runHook(forLate, "eachFrameLate", &Component::eachFrameLate);
}

void Core::beforeDraw() { runHook(forDraw, "beforeDraw", &Component::beforeDraw); }

void Core::frame() {
  beginTime();
  tellLog();
  beginTaskFrame();
  runHandedOver();
  takeInput();
  At::run(At::Input);
  firstFrames();
  runHook(forEachFrame, "eachFrame", &Component::eachFrame);
  runTasks();
  At::run(At::Clips);
  firstFrames();
  eachFrameLate();
  firstFrames();
  At::run(At::Layout);
  beforeDraw();
  At::run(At::Draw);
  runEndOfFrameTasks();
  destroyDue();
  clearGraves();
  At::run(At::FrameEnd);
}

}  // namespace engine
