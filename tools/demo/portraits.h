#pragma once
#include "tools/demo/world.h"

// The artists on their cards, and the frames around them. Drawn in portraits.svg: rsvg-convert portraits.svg -o
// portraits.png
namespace demo {

struct Portrait {
  int width = 0, height = 0;
  int artist = 0;                                           // another one, another face or hair
  enum { Painted, CutOut, Outline, Round } look = Painted;  // Round: the head, for the rings around players
  Color32 ground{};                                         // behind the artist
};
std::string portrait(World&, const std::string& name, const Portrait&);  // gives the address

struct GroupPortrait {  // of its first three members
  int width = 0, height = 0;
  int firstArtist = 0, members = 0;
  Color32 ground{};
};
std::string portrait(World&, const std::string& name, const GroupPortrait&);

std::string portraitFilm(World&, const std::string& name, const Portrait&);  // the artist sways to a song

// The frame of a grade, in all sizes that a card has.
std::string frames(World&, const std::string& name, int grade, Color32 line);
std::string openFrame(World&, const std::string& name, int grade);  // large, and nothing of the picture is darker

}  // namespace demo
