/*
 * Hands the whole test over to the tour named "widgets".
 */
#include "tests/support/test.h"

TEST(WidgetGallery, tour) { Tour::run("widgets"); }
