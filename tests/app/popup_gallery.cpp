#include "tests/support/test.h"

TEST(PopupGallery, tour) { Tour::run("popups"); }
