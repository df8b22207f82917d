#pragma once
#include "ar/tracking/tracking.h"

// Makes the library of the pictures that the AR scene looks for, from those of the table. Open while the scene is.
class ARTrackedImageInfoRuntimeControl {
 public:
  using InitResult = std::function<void(bool isSucess, std::shared_ptr<PictureLibrary>)>;

  static void Open();
  static void Close();  // a library that is still being made comes to nothing
  static void ARImageInit(Ref<PictureTracker> trackedImageManager, InitResult);  // false: the device can't
};
