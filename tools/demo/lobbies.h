#pragma once
#include "tools/demo/world.h"

// Backgrounds of the lobby: an artist, each at another place. Drawn in lobbies.svg:
//   rsvg-convert lobbies.svg | convert - -flatten -quality 84 lobbies.jpg
namespace demo {

constexpr int lobbies = 10;

// The address of one of them, from 1 on. It covers the screen, or is as small as the store shows it.
std::string lobbyPicture(World&, const std::string& name, int number, bool isSmall);

// The colour of one of them; x and y go from 0 to 1, from the left upper corner. Any thread.
Color32 lobbyAt(int number, float x, float y);

}  // namespace demo
