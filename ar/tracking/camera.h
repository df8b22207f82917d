#pragma once
#include "ar/tracking/match.h"
#include "engine/picture_files.h"
#include "engine/render.h"

// The camera at the back of the phone. This machine has none: in its place somebody holds pictures over a table. The
// stand-in "camera" says whether there is one.
namespace PhoneCamera {

constexpr int width = 640, height = 360;  // of a frame
constexpr double framesPerSecond = 30;
constexpr double focalLength = 480;  // pixels

bool IsThere();  // and the game may use it

struct View {                    // what lies before it
  Shared<const Pixels> picture;  // null: nothing but the table
  Matching::Outline outline{};
  bool operator==(const View&) const = default;
};
void Hold(const Shared<Texture>&);  // slightly turned and tilted, as people do
void Hold(const Shared<Texture>&, const Matching::Outline&);
void TakeAway();
View Now();                                         // with a window the hand moves a little
void Paint(const View&, std::span<Color32> frame);  // any thread

}  // namespace PhoneCamera
