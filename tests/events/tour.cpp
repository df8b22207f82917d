#include "tests/support/test.h"

TEST(EventsTour, visitsAllOfIt) { Tour::run("events"); }
