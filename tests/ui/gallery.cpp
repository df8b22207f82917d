#include "tests/support/test.h"

// Fails when a widget leaves the screen, shows no answer to a touch, or logs an error.
TEST(Gallery, everyWidgetAnswers) { Tour::run("ui"); }
