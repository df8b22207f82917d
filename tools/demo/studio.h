#pragma once
#include "tools/demo/cast.h"
#include "tools/demo/world.h"

// What the outside studio made for the AR stage: films, calls and a game of the seven members of one group.
namespace demo {

constexpr int members = callers;
constexpr float aboveCaller = 0.3f;  // of the pictures and films of a call: a name stands there
constexpr int artistOf(int member) { return firstCaller + member; }  // the third group's, from its first one on

std::string studioFilm(World&, int code);  // by the number that the game asks for it with; gives the address
void addStudio(World&);                    // what came with the game

}  // namespace demo
