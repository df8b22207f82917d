#pragma once
#include "engine/draw_list.h"
#include "engine/drive.h"

// The graphics side: OpenGL ES 3, in a window or without one.
struct SDL_Window;

namespace engine {

// Names of the graphics library that belong to one asset; 0: none yet. Given back from whatever thread drops the asset.
struct Graphics {
  uint32_t texture = 0;
  uint32_t frame = 0, depth = 0;                // of a target
  uint32_t smoothFrame = 0, colors = 0;         // of one with smooth edges: what is drawn into
  uint32_t layout = 0, corners = 0, order = 0;  // of a mesh
  Graphics() = default;
  Graphics(const Graphics&) = delete;
  ~Graphics();
  void giveBack();
};

struct Texture::Store {
  std::vector<Color32> pixels;  // none: a target, or unloaded
  bool isTarget = false;
  int changedFrom = 0, changedTo = 0;   // rows that the graphics side lacks
  bool repeats = false, smooth = true;  // as last told to it
  bool hasSmallerCopies = false;        // for what is shown much smaller than it is, and moves
  Graphics graphics;
};

struct Mesh::Upload {
  uint32_t version = 0;
  bool usable = false;  // its indices fit its vertices
  Graphics graphics;
};

std::vector<Color32> readTarget(const Texture&);

// A window, by window.cpp: the first before SDL creates it, the second after. False: it can't be drawn into; the reason
// is logged.
void prepareWindow();
bool openWindow(SDL_Window*);
bool hasWindow();

// The screen as it looks now, whether there is a window or not. Its png() is a screenshot. Null, with the reason
// logged, when this machine can't draw.
Shared<Texture> screenPicture();

const std::vector<Headless::Draw>& frameDraws();  // the last frame's calls, in order; counted without graphics too

// For render.cpp. `into`: a target; null: the window. The first picture starts the graphics library.
bool clearPicture(const Shared<Texture>& into);  // black. False: this machine can't draw
void play(const Camera&, const DrawList&, const Shared<Texture>& into);
void showPicture(const Shared<Texture>& into);  // what was drawn since the last call

}  // namespace engine
