#pragma once
// The whole engine for the folders of the game, whose precompiled header this is.
#include "engine/app.h"
#include "engine/audio.h"
#include "engine/kinds.h"
#include "engine/resources.h"
#include "engine/scroll.h"
#include "engine/store.h"
#include "engine/video.h"
#include "engine/web.h"

using namespace engine;
