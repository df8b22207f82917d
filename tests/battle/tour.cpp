#include "tests/support/test.h"

TEST(BattleTour, fromTheLobbyToTheVerdict) { Tour::run("battle"); }
