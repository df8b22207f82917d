#pragma once
#include "engine/graphics.h"

// What one camera draws in a frame, in order, before any graphics library sees it. Canvases, texts and renderers fill
// it; the graphics side plays it; Headless::draws counts it. Its storage is reused from frame to frame.
namespace engine {

struct DrawVertex {
  Vec3f place;  // as the camera sees it: its own position and rotation are taken off already
  Vec2f uv;
  Color32 color;
};

enum class Ink { Picture, Text };  // Text: the texture's alpha shapes the colour

std::array<Vec2, 4> corners(const Rect&);  // lower left, upper left, upper right, lower right

class DrawList {
 public:
  struct Area {  // as the camera sees it
    float left, low, right, high;
  };
  struct Mask {
    std::array<Vec3f, 4> corners;  // as the camera sees them
    Area area;                     // nothing outside it can be seen, whatever the masks around this one
    bool upright;                  // its sides are those of the screen
    int outer;                     // the mask around this one; -1: none
  };
  struct Call {  // quads with the same state are one call, unless something between them lies over the earlier one
    Ink ink = Ink::Picture;
    Shared<Texture> texture;    // null: plain colour
    Shared<Material> material;  // null: the default of its ink
    int mask = -1;
    int firstIndex = 0, indexCount = 0, vertices = 0;
    Shared<Mesh> mesh;  // drawn as it is, at `place`; null: quads of this list
    Matrix place;       // from the mesh to the camera's view
    bool flat = true;   // drawn above all before it; false: what stands nearer may hide it
    Area reach{};       // of its quads
    int lastBox = -1;
  };

  struct Lamp {
    Vec3f towards, color;  // from what it lights, as the camera sees it
  };

  void begin(const Camera&);
  void end();    // sorts the indices by calls
  void clear();  // keeps the storage, holds no asset any longer

  // Where the following quads stand, in that object's own units, and what multiplies their colours: fades and the
  // opacity of groups.
  void setObject(const Object&, Color tint = {});
  bool sees(const Rect& box) const;  // false: nothing in this box of the object is in the camera's view and masks
  // Texts are sharp when they are rendered for the pixels of a unit, and stand on whole ones.
  void setScale(double pixelsPerUnit) { scale_ = pixelsPerUnit; }
  double scale() const { return scale_; }             // of the canvas
  double objectScale() const;                         // 0: the object is turned, stretched, or seen at an angle
  Vec2 onPixel(Vec2 inObject, double drawnAt) const;  // the nearest whole one; at another scale the point itself

  void quad(const Shared<Texture>&, const Shared<Material>&, Rect box, Rect uv, Color, Ink = Ink::Picture);
  void quad(const Shared<Texture>&, const Shared<Material>&, const std::array<Vec2, 4>& box,
            const std::array<Vec2, 4>& uv, Color, Ink = Ink::Picture);
  void mesh(const Object&, Shared<Mesh>, Shared<Material>);
  void light(const Light&);      // for all meshes of the list; the first four count
  void pushMask(const Object&);  // what follows shows only inside the object's rectangle
  void popMask();
  void setFlat(bool flat) { flat_ = flat; }

  const std::vector<Call>& calls() const { return calls_; }
  const std::vector<DrawVertex>& vertices() const { return vertices_; }
  const std::vector<uint32_t>& indices() const { return indices_; }
  const std::vector<Mask>& masks() const { return masks_; }
  const std::vector<Lamp>& lamps() const { return lamps_; }

 private:
  struct Box {  // where a call draws something of one object
    Area area;
    int object;
    int before;  // the call's box before this one; -1: none
  };

  bool outside(const std::array<Vec3f, 4>&) const;
  size_t callFor(const Shared<Texture>&, const Shared<Material>&, Ink, const Area&);
  bool liesOver(const Call&, const Area&) const;
  void reserve(Call&, const Area&);

  std::vector<Call> calls_;
  std::vector<DrawVertex> vertices_;
  std::vector<uint32_t> callOfQuad_, indices_;
  std::vector<Box> boxes_;
  std::vector<Mask> masks_;
  std::vector<Lamp> lamps_;
  Matrix toView_, place_;
  std::optional<Area> view_;  // of an orthographic camera; otherwise everything may be in view
  Vec2 middle_;               // of the view, in pixels
  double pixelsPerView_ = 1, scale_ = 1;
  Color tint_;
  int mask_ = -1, object_ = 0;
  bool flat_ = true;
};

// Canvases that name no camera stand before this one. It shows a height of 640 around the world's origin, is no part
// of any scene, and its picture lies above all others.
const Camera& screenCamera();

// ui.cpp: everything that this camera's canvases show.
void drawCanvases(const Camera&, DrawList&);
// render.cpp: the whole picture of one camera, canvases last.
void collect(const Camera&, DrawList&);

}  // namespace engine
