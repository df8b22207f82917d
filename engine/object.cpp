/*
 * Keeps all objects and components in one world and runs their hooks as objects are made, moved,
 * switched and destroyed. The world owns the memory by slot, while the tree holds only Refs, which
 * have to be tested again after a hook, since it may destroy anything. Switching sets the flags of
 * a whole subtree first and runs hooks afterwards. Destruction runs the hooks, takes the object
 * out of the tree and moves its memory to the graves, where it stays until clearGraves, so a hook
 * can finish even when its own component is gone.
 */
#include "engine/object.h"

#include "engine/core.h"

// The tree of objects, their components, and the hooks that follow from both.
namespace engine {

namespace {

struct World {
  std::vector<std::unique_ptr<Thing>> living;  // by slot
  std::vector<std::unique_ptr<Thing>> graves;  // dead, until the frame's end
  std::vector<Ref<Object>> roots;
  struct Due {
    Ref<Object> object;
    double time;
  };
  std::vector<Due> due;  // what destroy() was asked for
  // Components whose hooks are to run. A stack, since a hook may switch other objects; kept, so that it allocates
  // nothing.
  std::vector<Ref<Component>> hooks;
};
World& world() {  // never destroyed: static objects may refer to things until the very end
  static auto& all = *new World;
  return all;
}

// Runs each pass for every component that stands there at the beginning, parents first.
template <class... Pass>
void forComponents(const Object& top, bool descendantsToo, Pass... passes) {
  // Nested calls share this stack: each one works above its own begin and cuts back to it, leaving
  // the entries of the outer call alone. Access is by index, as a nested call may make the vector
  // move.
  auto& stack = world().hooks;
  size_t begin = stack.size();
  auto gather = [&](auto& self, const Object& o) -> void {
    auto& n = Core::node(o);
    stack.insert(stack.end(), n.components.begin(), n.components.end());
    if (descendantsToo)
      for (auto& child : n.children) self(self, *child);
  };
  gather(gather, top);
  size_t end = stack.size();
  // One pass goes over all components before the next begins. Those that a hook has destroyed in
  // the meantime are null and skipped.
  auto run = [&](auto& pass) {
    for (size_t i = begin; i < end; ++i)
      if (auto component = stack[i].get()) pass(*component);
  };
  (run(passes), ...);
  stack.resize(begin);
}

// Goes from the top down, as each flag depends on the one above. A dying object never counts as
// active.
void setActiveFlags(Object& o, bool active) {
  auto& n = Core::node(o);
  n.active = active && n.activeSelf && !n.dying;
  for (auto& child : n.children) setActiveFlags(*child, n.active);
}

std::vector<Ref<Object>>& siblings(const Object& o) {
  auto above = Core::node(o).parent.get();
  return above ? Core::node(*above).children : world().roots;
}

auto placeAmong(std::vector<Ref<Object>>& siblings, const Object& o) {
  return std::find_if(siblings.begin(), siblings.end(), [&o](auto& s) { return s.get() == &o; });
}

// The object must still stand in the list of its parent, since erase doesn't accept the end
// iterator.
void leaveParent(const Object& o) {
  auto& all = siblings(o);
  all.erase(placeAmong(all, o));
}

// Only the flag of the root counts, so the question climbs up to it.
bool isKept(const Object& o) {
  auto above = o.parent();
  return above ? isKept(*above) : Core::kept(o);
}

}  // namespace

// --- Life of the memory.

Object::Node& Core::node(const Object& o) { return *o.node_; }

void Core::own(std::unique_ptr<Thing> thing) {
  auto& living = world().living;
  auto slot = thing->slot();
  if (living.size() <= slot) living.resize(slot + 1);
  living[slot] = std::move(thing);
}

void Core::bury(Thing& thing) {
  // Only the ownership moves, so plain pointers to the thing stay usable until clearGraves.
  world().graves.push_back(std::move(world().living[thing.slot()]));
  thing.retire();
}

void Core::clearGraves() {
  auto& graves = world().graves;
  if (graves.empty()) return;
  dropDead();
  // By index, because the vector may grow during the loop.
  for (size_t i = 0; i < graves.size(); ++i) graves[i] = nullptr;  // a destructor may end further things
  graves.clear();
}

// --- Hooks of life.

void Core::changeActive(Object& top) {
  auto& n = node(top);
  auto above = n.parent.get();
  bool now = n.activeSelf && !n.dying && (!above || node(*above).active);
  // If the top keeps its flag, nothing below can change either.
  if (now == n.active) return;
  // All flags change before the first hook, so hooks find the whole subtree in its new state.
  setActiveFlags(top, now);
  if (now) {
    // Two passes, so every whenCreated below top has run before the first whenEnabled, and that
    // hook can count on its neighbours.
    forComponents(top, true, giveLife, switchOn);
  } else {
    forComponents(top, true, [](Component& c) {
      if (node(*c.object_).active) return;  // a hook has switched it on again
      switchOff(c);
      stopTasks(c);
    });
  }
}

void Core::giveLife(Component& c) {
  // A component on an inactive object waits here until the object is first switched on.
  if (c.created_ || !node(*c.object_).active) return;
  // Set before the hook, which may lead back here and must not run twice.
  c.created_ = true;
  guard(c, "whenCreated", [&] { c.whenCreated(); });
}

void Core::switchOn(Component& c) {
  // All conditions are asked anew, since whenCreated or another hook may have changed them.
  if (!c.created_ || !c.enabled_ || c.on_ || !node(*c.object_).active) return;
  c.on_ = true;
  if (!c.started_) awaitFirst(c);
  guard(c, "whenEnabled", [&] { c.whenEnabled(); });
}

void Core::switchOff(Component& c) {
  if (!c.on_) return;
  c.on_ = false;
  guard(c, "whenDisabled", [&] { c.whenDisabled(); });
}

void Component::setEnabled(bool enabled) {
  // The wish is kept even while the object is inactive; switchOn then does nothing, and
  // changeActive makes up for it later.
  enabled_ = enabled;
  if (enabled)
    Core::switchOn(*this);
  else
    Core::switchOff(*this);
}
bool Component::active() const { return enabled_ && object_ && object_->activeInHierarchy(); }

// Even with 0 seconds the object lives on until destroyDue runs.
void Object::destroy(double afterSeconds) { world().due.push_back({this, Time::now() + afterSeconds}); }

void Core::destroyDue() {
  auto& due = world().due;
  for (size_t i = 0; i < due.size(); ++i)  // grows while hooks destroy more
    if (due[i].time <= Time::now())
      if (Ref<Object> object = std::exchange(due[i].object, nullptr)) object->destroyNow();
  std::erase_if(due, [](auto& d) { return !d.object; });
}

void Object::destroyNow() {
  Ref<Object> self = this;
  if (!self || node_->dying) return;
  // Keeps a hook from starting this a second time, and the object from becoming active again.
  node_->dying = true;
  // Runs whenDisabled throughout the tree before the first whenDestroyed.
  Core::changeActive(*this);
  // Hooks may still bring things into the dying tree, and those have their end here as well.
  for (bool more = true; more && self;) {
    more = false;
    // Repeats until a round finds no component with life left in it. Components that were never
    // created get no whenDestroyed.
    forComponents(*this, true, [&](Component& c) { more |= Core::endLife(c); });
  }
  if (!self) return;  // a hook has destroyed the parent, and this with it
  leaveParent(*this);
  Core::buryTree(*this);
}

// Looks at the list anew each time, so roots that hooks create on the way go too.
void Core::destroyAll() {
  while (!world().roots.empty()) world().roots.back()->destroyNow();
  world().due.clear();
}

bool Core::endLife(Component& c) {
  if (!c.created_) return false;
  c.created_ = false;
  stopTasks(c);
  guard(c, "whenDestroyed", [&] { c.whenDestroyed(); });
  return true;
}

// Runs no hooks; destroyNow has done that. The children go first, while the list that leads to
// them is still there.
void Core::buryTree(Object& o) {
  auto& n = node(o);
  for (auto& child : n.children) buryTree(*child);
  for (auto& c : n.components) bury(*c);
  n.children.clear();
  n.components.clear();
  bury(o);
}

// --- The tree.

Object::Object() : node_(std::make_unique<Node>()) {}
Object::~Object() = default;

Ref<Object> Object::create(std::string_view name, Ref<Object> parent, bool layout) {
  std::unique_ptr<Object> made(new Object);
  Ref<Object> object = made.get();
  auto& n = *made->node_;
  made->name = name;
  n.layout = layout;
  n.parent = parent;
  n.active = !parent || parent->activeInHierarchy();
  // Needs the parent set above, since siblings looks up the list through it.
  siblings(*object).push_back(object);
  Core::own(std::move(made));
  return object;
}

Ref<Object> Object::findRoot(std::string_view name) {
  // Looks among the roots of scenes first, so a kept one of the same name is found only if they
  // have none. Inactive roots are passed over.
  for (bool kept : {false, true})
    for (auto& root : world().roots)
      if (root->name == name && root->node_->kept == kept && root->activeSelf()) return root;
  return {};
}

void Object::keepAcrossScenes() {
  if (node_->parent) setParent({}, !isLayout());  // a scene takes its whole tree along
  // After setParent, which sets this flag itself.
  node_->kept = true;
}
const std::vector<Ref<Object>>& Core::roots() { return world().roots; }
bool Core::kept(const Object& root) { return node(root).kept; }
void Core::destroyScenes() {
  // A copy, since destroyNow changes the list; a hook may also end other roots, hence the test for
  // null.
  auto roots = world().roots;
  for (auto& root : roots)
    if (root && !kept(*root)) root->destroyNow();
}
std::vector<Ref<Object>> kinds::roots() {
  auto roots = world().roots;
  // Roots of scenes come first and kept ones last, both in their old order.
  std::stable_partition(roots.begin(), roots.end(), [](auto& root) { return !Core::kept(*root); });
  return roots;
}

bool Object::activeSelf() const { return node_->activeSelf; }
bool Object::activeInHierarchy() const { return node_->active; }
void Object::setActive(bool active) {
  node_->activeSelf = active;
  Core::changeActive(*this);
}

Ref<Object> Object::parent() const { return node_->parent; }
void Object::setParent(Ref<Object> parent, bool keepWorldPlace) {
  // Climbs from the new parent to the root. It throws before anything has changed, so a refused
  // move leaves the tree as it was.
  for (auto above = parent; above; above = above->parent())
    if (above == this) throw std::invalid_argument(fmt::format("{} can't lie below itself", path()));
  // Measured while the old parent is still in place.
  Matrix world = keepWorldPlace ? toWorld() : Matrix();
  Quat turned = keepWorldPlace ? rotation() : Quat();
  node_->kept = !parent && isKept(*this);  // what leaves a kept tree stays with the kept ones
  // Finds the list through the old parent, so it must come before the new one is set.
  leaveParent(*this);
  node_->parent = parent;
  siblings(*this).push_back(this);
  Core::moved(*this);
  if (keepWorldPlace) Core::keepPlace(*this, world, turned);
  // The new parent may be switched differently from the old one.
  Core::changeActive(*this);
}
const std::vector<Ref<Object>>& Object::children() const { return node_->children; }

int Object::siblingIndex() const {
  auto& all = siblings(*this);
  return int(placeAmong(all, *this) - all.begin());
}
void Object::setSiblingIndex(int index) {
  auto& all = siblings(*this);
  auto from = placeAmong(all, *this);
  // An index out of range, negative ones included, means the last place.
  auto to = index < 0 || index >= int(all.size()) ? all.end() - 1 : all.begin() + index;
  // Only what lies between the two places shifts by one: in a b c d, moving a to 2 gives b c a d.
  if (from < to)
    std::rotate(from, from + 1, to + 1);
  else
    std::rotate(to, from, from + 1);
}

Ref<Object> Object::find(std::string_view path) const {
  auto name = path.substr(0, path.find('/'));
  for (auto& child : node_->children) {
    if (child->name != name) continue;
    if (name.size() == path.size()) return child;
    // If the rest of the path isn't found here, the search goes on with the next child of the same
    // name.
    if (auto found = child->find(path.substr(name.size() + 1))) return found;
  }
  return {};
}
std::string Object::path() const { return node_->parent ? node_->parent->path() + "/" + name : name; }

// --- Components.

const std::vector<Ref<Component>>& Object::components() const { return node_->components; }

Ref<Component> Object::addType(const Type& type) {
  if (!type.make) throw std::invalid_argument(fmt::format("{} can't be added to an object", type.name));
  return Core::attach(*this, std::unique_ptr<Component>(type.make()));
}

Ref<Component> Core::attach(Object& o, std::unique_ptr<Component> made) {
  Ref<Component> c = made.get();
  own(std::move(made));
  // Object and list are set before the hooks, which may already ask for them.
  c->object_ = &o;
  node(o).components.push_back(c);
  enlist(*c);
  giveLife(*c);
  // whenCreated may have destroyed the component; the caller then gets an empty Ref.
  if (c) switchOn(*c);
  return c;
}

int Object::send(std::string_view handler, const Value& argument, bool descendantsToo) {
  int ran = 0;
  forComponents(*this, descendantsToo, [&](Component& c) {
    // Components without this handler aren't counted. Nothing here asks whether they are active,
    // so inactive ones are called too.
    auto field = c.typeOf().find(handler);
    if (!field || !field->call) return;
    Core::guard(c, handler, [&] { field->call(&c, argument); });
    ++ran;
  });
  return ran;
}

}  // namespace engine
