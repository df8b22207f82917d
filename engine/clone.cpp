/*
 * Hooks listeners to events and copies a tree of objects with its components, values and
 * listeners. clone works in passes that share one Copies, which leads from each original to its
 * copy: first the bare tree, then the values, then the bindings, because a field or listener may
 * refer to anything in the tree. The copy gets its parent last, when it is complete.
 */
#include "engine/core.h"

namespace engine {

void Core::listen(Component& of, std::string_view event, Listener listener) {
  auto place = placeOf(of, event);
  if (!place || !place.kind->listen)
    throw std::invalid_argument(fmt::format("{} has no event \"{}\"", of.typeOf().name, event));
  place.kind->listen(place.at, listener);
  // Kept in the object's node so that copyBindings can hook the same listener up for a clone.
  node(*of.object_).bindings.push_back({&of, std::string(event), std::move(listener)});
}

namespace {

// The objects and their components, still without values. `to` is inactive, so no hook runs yet.
void copyTree(const Object& from, Object& to, Copies& copies) {
  copies.made[&from] = &to;
  Core::copyObject(from, to);
  for (auto& c : from.components()) copies.made[c.get()] = to.addType(c->typeOf()).get();
  for (auto& child : from.children()) copyTree(*child, *Object::create(child->name, &to), copies);
}

}  // namespace

void Core::copyObject(const Object& from, Object& to) {
  auto &a = node(from), &b = node(to);
  to.layer = from.layer;
  // Written straight into the node, not by setActive; it takes effect when clone sets the parent.
  b.activeSelf = a.activeSelf;
  b.position = a.position, b.scale = a.scale, b.rotation = a.rotation;
  b.layout = a.layout, b.canvas = a.canvas;
  b.anchorMin = a.anchorMin, b.anchorMax = a.anchorMax, b.pivot = a.pivot;
  b.sizeDelta = a.sizeDelta, b.anchored = a.anchored;
}

void Core::copyValues(const Object& from, const Copies& copies) {
  for (auto& original : from.components()) {
    auto& copy = *copies.of(original);
    copy.enabled_ = original->enabled_;
    // Climbs through the base types, so inherited fields are copied too.
    for (auto type = &original->typeOf(); type; type = type->base)
      for (auto& f : type->fields)
        if (f.kind && f.kind->copy) f.kind->copy(f.at(&copy), f.at(original.get()), copies);
  }
  for (auto& child : from.children()) copyValues(*child, copies);
}

void Core::copyBindings(const Object& from, const Copies& copies) {
  for (auto& binding : node(from).bindings) {
    if (!binding.of) continue;
    auto listener = binding.listener;
    listener.receiver = copies.of(listener.receiver);
    if (listener.argument)
      if (auto object = std::get_if<Ref<Object>>(&*listener.argument)) *object = copies.of(*object);
    // listen also records the binding with the copy, so a clone of the clone gets it as well.
    listen(*copies.of(binding.of), binding.event, std::move(listener));
  }
  for (auto& child : from.children()) copyBindings(*child, copies);
}

Ref<Object> Object::clone(Ref<Object> parent) const {
  auto copy = create(name);
  copy->setActive(false);
  Copies copies;
  copyTree(*this, *copy, copies);
  Core::copyValues(*this, copies);
  Core::copyBindings(*this, copies);
  copy->setParent(parent);  // and becomes active, like the original
  return copy;
}

}  // namespace engine
