#include "tests/support/test.h"

TEST(StoreTour, visitsAllOfIt) { Tour::run("store"); }
