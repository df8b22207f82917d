#pragma once
#include "engine/math.h"

// The game's artists: 24 singers, each drawn in a file of her or his own in singers/. Later artists have their faces
// again, with hair and costume in other colours. singers/sheet puts them on portraits.png, from the left and from
// above, and what may change its colour on parts.png. Any thread.
namespace demo {

struct Paint {  // 0..1, not multiplied by alpha
  float r = 0, g = 0, b = 0, a = 0;
};
Paint over(Paint top, Paint below);
Paint paintOf(Color32);
Color32 colorOf(Paint);

constexpr int cast = 24;                           // faces
constexpr int cardWidth = 720, cardHeight = 1012;  // as they are drawn

struct Area {  // of a card, from above
  float left, top, width, height;
};

Paint singerIn(int artist, Area);  // the average of what lies there
// Those who call in the AR stage are drawn once more, on callers.png: with what reaches beyond the sides of a card.
constexpr int firstCaller = 10, callers = 7;
Paint callerIn(int artist, Area);
Paint frameIn(int grade, Area);

// What stands behind a singer. It is called as a theme is: "Blue Station" is a station in blue.
class Scene {
 public:
  explicit Scene(std::string_view title);
  Paint at(Area) const;
  Paint color() const { return colors_[0]; }

 private:
  int place_ = 0;  // on grounds.jpg, which singers/grounds draws
  std::array<Paint, 3> colors_;
};
std::string sceneOf(int number);  // a title; those of neighbours have no word in common

const std::string& drawingsOfCast();  // says something else when somebody has drawn them anew

}  // namespace demo
