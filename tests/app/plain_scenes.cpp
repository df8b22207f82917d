#include "tests/support/plain_scenes.h"

static const auto* const plain = testing::AddGlobalTestEnvironment(new PlainScenes);
