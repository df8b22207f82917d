/*
 * Keeps a sleeping template for each kind of content and clones it when a picture needs one; the
 * clone is then stored under the picture's name to be moved, shown and hidden again. While
 * currentMainGO_ is set, contents are neither placed nor hidden. isActivated_ holds back further
 * new clones until OffContentObject hides a content or the main object is cleared.
 */
#include "ar/korrimo/ar_prefab_control.h"

#include "foundation/log.h"

namespace korrimo {

COMPONENT(ARPrefabControl)

static Ref<ARPrefabControl> current;

Ref<ARPrefabControl> ARPrefabControl::Instance() { return current; }

void ARPrefabControl::whenCreated() {
  Super::whenCreated();
  current = this;
}

void ARPrefabControl::whenFirstFrame() {
  Super::whenFirstFrame();
  auto table = VXARControl::Instance();
  if (!table) return;
  auto shelf = Object::create("Templates", object(), true);
  shelf->setActive(false);  // so nothing of them runs
  for (auto& name : table->ContentType()) _objectList[name] = Layouts::make("KORRIMO/TrackingPrefabs/" + name, shelf);
}

void ARPrefabControl::SetCurrentMainGO(Ref<Object> content) {
  currentMainGO_ = content;
  if (!content) isActivated_ = false;
}

bool ARPrefabControl::UpdateContentObject(const TrackedPicture& tracked) {
  auto table = VXARControl::Instance();
  auto row = table ? table->GetDataForImage(tracked.reference.name) : nullptr;
  if (!row) {
    DebugX::Log("ARData not found!");
    return false;
  }
  if (currentMainGO_) return true;
  auto known = _prefabDic.find(tracked.reference.name);
  // Null means that a clone has to be made, which is refused while isActivated_ is set. A clone
  // that exists is shown again regardless of that flag.
  Ref<Object> content = known == _prefabDic.end() ? nullptr : known->second;
  // What a content reads when it begins, be it a new one or one that comes back.
  if (!content && isActivated_) return true;
  cardName_ = tracked.reference.name;
  // The table counts members from 1, this field from 0: a MemberCode of 3 becomes 2.
  currentMemberCode_ = row->MemberCode - 1;
  if (!content) {
    auto pattern = _objectList.find(VXARControl::NameOf(row->ContentType));
    if (pattern == _objectList.end() || !pattern->second) return true;
    content = pattern->second->clone(pattern->second->parent());  // still asleep
    content->name = cardName_;
    // The shelf kept the clone asleep until now. It must be switched off itself before it leaves
    // the shelf, or it could wake under the new parent before it has its place.
    content->setActive(false);
    content->setParent(object());
    _prefabDic[cardName_] = content;
    isActivated_ = true;
  }
  content->setPosition(tracked.object->position());
  content->setRotation(tracked.object->rotation());
  content->setActive(true);
  return true;
}

bool ARPrefabControl::OffContentObject(const TrackedPicture& tracked) {
  auto known = _prefabDic.find(tracked.reference.name);
  if (known == _prefabDic.end()) return false;
  // The picture is known, hence true, but its content stays visible while another has the screen.
  if (currentMainGO_) return true;
  isActivated_ = false;
  if (known->second) known->second->setActive(false);
  return true;
}

bool ARPrefabControl::DestroyPrefabFromDic(const Ref<Object>& content) {
  // Relies on the object still having the name it got when cloned, which is the key in _prefabDic.
  return content && _prefabDic.erase(content->name) > 0;
}

void ARPrefabControl::whenDestroyed() {
  // A newer instance may already have taken the slot, and that one must stay.
  if (current == this) current = nullptr;
  Super::whenDestroyed();
}

}  // namespace korrimo
