/*
 * Runs the tour named rhythm as one single test.
 */
#include "tests/support/test.h"

TEST(PlayTour, everyNumberOfLanes) { Tour::run("rhythm"); }
