#pragma once
#include "ar/tracking/tracking.h"

// Lets the outside studio's contents take part in the AR scene: adds their pictures to those that are looked for, and
// tells their control what is seen of them.
class StudioPictures : public Component {
 public:
  Ref<PictureTracker> tracker;

  void whenEnabled() override;
  void whenDisabled() override;
  void eachFrame() override;
  FIELDS(StudioPictures, Component, tracker)

 private:
  std::shared_ptr<PictureLibrary> filled_;  // the one that has them
  void OnChanged(const Changes&);
  static Task AddTo(std::shared_ptr<PictureLibrary>);
};
