#pragma once
#include "engine/math.h"

// A picture of the demo content: a colour that tells what it belongs to, a figure that tells whom it shows, and its
// purpose in letters. So a screenshot tells which file it shows.
namespace demo {

enum class Figure {
  None,
  Person,  // an artist of cast.h
  Prism,
  Frame,
  Disc,
  Cover,
  Stage,  // on which notes fall, with beams in the picture's colour
  Lobby,  // an artist of lobbies.h, with the caption beside
  Autograph,
};

struct Picture {
  int width = 64, height = 64;
  Color32 color{};
  std::string caption{};  // lines
  Figure figure = Figure::None;
  int look = 0;                // of the figure
  bool isTransparent = false;  // around the figure and the letters, or outside of round corners

  std::string description() const;  // the same for the same pixels
  const char* ending() const;       // of its file
};

std::vector<std::byte> draw(const Picture&);  // a file. Any thread

// A PNG file of something painted, a third smaller than with colours that nobody tells apart.
std::vector<std::byte> pngOf(int width, int height, std::vector<Color32>);

Color32 colorOf(int number);  // far from those of its neighbours

}  // namespace demo
