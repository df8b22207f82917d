#include "device/kits/stand_ins.h"
#include "tests/support/test.h"

namespace {

struct PopupGallery : testing::Test {
  ~PopupGallery() override { StandIns::Clear(); }
};

}  // namespace

TEST_F(PopupGallery, english) { Tour::run("popups"); }
TEST_F(PopupGallery, korean) { Tour::run("popups_korean"); }
