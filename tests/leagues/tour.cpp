#include "engine/drive.h"
#include "tests/support/test.h"

TEST(LeagueTour, aWholeWeek) { Tour::run("leagues"); }
