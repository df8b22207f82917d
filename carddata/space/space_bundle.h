#pragma once
#include "carddata/space/space_controller.h"
#include "data/records/space.h"

Shared<Sprite> WholeOf(Shared<Texture>, double pixelsPerUnit);

// The space of a special theme as it is downloaded: a zip file, "park_android.abd".
class SpaceBundle {
 public:
  // Any thread. Throws when the file is missing or damaged, or has no object of that name.
  SpaceBundle(const std::filesystem::path&, const std::string& name);

  // The object, with a SpaceController. The sprite of its child "Artist" is the caller's.
  Ref<Object> Create(const Ref<Object>& parent) const;

 private:
  std::string name_;
  SpacePlan plan_;
  std::map<std::string, Shared<Texture>> pictures_;
};
