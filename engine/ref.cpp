#include "engine/ref.h"

namespace engine {

namespace {

struct Slots {
  std::vector<uint32_t> generations{0};  // the first slot stays unused: an empty Ref has it
  std::vector<uint32_t> free;
};
Slots& slots() {  // never destroyed: static objects hold things until the very end
  static auto& all = *new Slots;
  return all;
}

}  // namespace

Thing::Thing() {
  auto& all = slots();
  if (all.free.empty()) {
    slot_ = uint32_t(all.generations.size());
    all.generations.push_back(0);
  } else {
    slot_ = all.free.back();
    all.free.pop_back();
  }
  generation_ = ++all.generations[slot_];
}

Thing::~Thing() { retire(); }

void Thing::retire() {
  if (!alive(slot_, generation_)) return;
  auto& all = slots();
  ++all.generations[slot_];
  all.free.push_back(slot_);
}

bool Thing::alive(uint32_t slot, uint32_t generation) { return slots().generations[slot] == generation && slot; }

}  // namespace engine
