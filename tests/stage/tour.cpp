/*
 * Runs the tour named "stage" as a test of its own.
 */
#include "tests/support/test.h"

TEST(StageTour, fromTheSongsToTheResultAndBack) { Tour::run("stage"); }
