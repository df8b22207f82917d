/*
 * Runs the tour named "widgets" as a single test.
 */
#include "tests/support/test.h"

TEST(WidgetTour, showsEveryWidget) { Tour::run("widgets"); }
