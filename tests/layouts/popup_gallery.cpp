#include "device/kits/stand_ins.h"
#include "tests/support/test.h"

TEST(PopupGallery, tour) {
  Tour::run("popups");
  StandIns::Clear();
}
