#include "tests/support/test.h"

TEST(ThemesTour, visitsAllOfIt) { Tour::run("themes"); }
