/*
 * Clones a template under a parent, in place of the child of that name.
 */
#include "app/scenes/screens/setup_prefab.h"

COMPONENT(SetupPrefab)

Ref<Object> SetupPrefab::Info::Setup(double pos_x, double pos_y, std::string name) const {
  if (name.empty()) name = prefab->name;
  // Before the copy exists, which will bear the same name.
  EngineExtension::DestroyChild(parent, name);
  auto copy = prefab->clone(parent);
  copy->name = name;
  copy->setLocalScale({1, 1, 1});
  copy->setLocalRotation({});
  copy->setLocalPosition({pos_x, pos_y, 0});
  return copy;
}
