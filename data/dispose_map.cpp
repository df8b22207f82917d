/*
 * Holds shared references to open objects in lists by tag, so a registered object lives at least
 * until it is taken off. Disposing first moves the lists out under the lock and then calls Dispose
 * without it.
 */
#include "data/dispose_map.h"

namespace {

using Objects = std::vector<std::shared_ptr<IDisposable>>;

struct {
  std::mutex lock;  // never held while something is disposed: that takes it off here again
  std::map<std::string, Objects> objects;
} state;

void DisposeEach(const Objects& objects) {
  for (auto& object : objects) object->Dispose();
}

}  // namespace

void DisposeMap::AddObject(const std::string& tag, std::shared_ptr<IDisposable> object) {
  std::lock_guard hold(state.lock);
  state.objects[tag].push_back(std::move(object));
}

bool DisposeMap::RemoveObject(const std::string& tag, const IDisposable& object) {
  std::lock_guard hold(state.lock);
  auto list = state.objects.find(tag);
  if (list == state.objects.end()) return false;
  auto& objects = list->second;
  // Compares addresses, not contents.
  auto found = std::find_if(objects.begin(), objects.end(), [&](auto& o) { return o.get() == &object; });
  if (found == objects.end()) return false;
  // The tag stays even when its list is now empty, so DisposeAllByTag still returns true for it.
  objects.erase(found);
  return true;
}

bool DisposeMap::DisposeAllByTag(const std::string& tag) {
  Objects objects;
  {
    std::lock_guard hold(state.lock);
    auto list = state.objects.find(tag);
    if (list == state.objects.end()) return false;
    // Taken out first: an object that calls RemoveObject from its Dispose gets false and doesn't
    // disturb the loop.
    objects = std::move(list->second);
    state.objects.erase(list);
  }
  DisposeEach(objects);
  return true;
}

void DisposeMap::DisposeAll() {
  std::map<std::string, Objects> all;
  {
    std::lock_guard hold(state.lock);
    all.swap(state.objects);
  }
  // Tags come in alphabetical order, not in that of registration.
  for (auto& [tag, objects] : all) DisposeEach(objects);
}

void DisposeMap::Reset() {
  std::lock_guard hold(state.lock);
  state.objects.clear();
}
