/*
 * Runs the tour named "cards"; any checks happen inside Tour::run.
 */
#include "tests/support/test.h"

TEST(CardsTour, visitsAllOfIt) { Tour::run("cards"); }
