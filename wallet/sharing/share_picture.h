#pragma once
#include "engine/engine.h"

// The buttons below a picture that the player may share, in the order of every popup that has them.
enum class ShareWay : int32_t { System = 1, Facebook, Twitter, Instagram, Gallery };

// Null: the picture isn't there yet, and nothing happens. `isPortrait`: the device is held upright.
void SharePicture(ShareWay, const Shared<Texture>&, bool isPortrait = false);
