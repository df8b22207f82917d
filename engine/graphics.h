#pragma once
#include "engine/input.h"
#include "engine/render.h"

// What a canvas shows: pictures and texts, and how they are laid out.
namespace engine {

class DrawList;

// Root of screen-space objects; as large as its camera's view.
class Canvas : public Listed<Canvas> {
 public:
  Ref<Camera> camera;  // none: it lies above the pictures of all cameras
  int sortingOrder =
      0;  // of equal ones the younger lies above. On another canvas with the same order it is drawn there
  Vec2 reference{1136, 640};
  bool expand = true;  // both reference sides always fit; else the width does
  void fit();          // to its camera, now; every frame does it too

  void whenEnabled() override;
  FIELDS(Canvas, Component, camera, sortingOrder, reference, expand)
};

class CanvasGroup : public Component {
 public:
  float alpha = 1;
  bool touchable = true;
  FIELDS(CanvasGroup, Component, alpha, touchable)
};

// Children are drawn and touched only inside its rectangle.
class Mask : public Component {
 public:
  FIELDS(Mask, Component)
};

// Values are plain members: write them, the next draw shows them.
class Graphic : public Component {
 public:
  Color color;
  bool touchable = true;
  Shared<Material> material;

  void fadeTo(Color, double seconds);  // tints what is drawn, not `color`; unscaled time
  void fadeAlphaTo(float, double seconds);
  Color drawnTint() const;
  virtual Vec2 nativeSize() const { return {}; }
  void setNativeSize();
  virtual void paint(DrawList&) const {}  // its quads; place, tint and mask are set
  virtual bool covers(Vec2 point) const;  // of its object: a touch there is meant for it

  FIELDS(Graphic, Component, color, touchable, material, setNativeSize)

 private:
  struct Fade {
    Color from, to;
    double since = 0, seconds = 0;
  } fade_;
};

class Image : public Graphic {
 public:
  enum Kind : int { Simple, Sliced, Tiled, Filled };
  enum Fill : int { Horizontal, Vertical, Radial };
  Shared<Sprite> sprite;
  Kind kind = Simple;
  Fill fill = Horizontal;
  bool fillReverse = false, keepAspect = false;
  float fillAmount = 1;
  float alphaHit = 0;  // touches pass through pixels that are more transparent
  Vec2 nativeSize() const override;
  void paint(DrawList&) const override;
  bool covers(Vec2 point) const override;
  FIELDS(Image, Graphic, sprite, kind, fill, fillReverse, keepAspect, fillAmount, alphaHit)
};

class RawImage : public Graphic {
 public:
  Shared<Texture> texture;
  Rect uvRect{0, 0, 1, 1};
  Vec2 nativeSize() const override;
  void paint(DrawList&) const override;
  FIELDS(RawImage, Graphic, texture, uvRect)
};

// A file of resources/fonts, and for letters that it lacks the system's fonts.
struct Font : Asset {
  static const Font& usual(bool bold = false);  // of a label that names none
  double advance(char32_t, double size) const;
  struct Face;
  std::shared_ptr<Face> face;
};

// A text.
class Label : public Graphic {
 public:
  enum Align : int {
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight
  };
  std::string text;
  Shared<Font> font;
  double fontSize = 24, lineSpacing = 1;
  Align align = MiddleCenter;
  bool bold = false, wrap = true, richText = true, bestFit = false;
  double smallest = 16;  // that `bestFit` makes the letters
  Color outline{0, 0, 0, 0};

  double preferredWidth() const;  // of `text`, in the present rectangle
  double preferredHeight() const;
  virtual const std::string& drawnText() const { return text; }  // a subclass may cut it

  Label();
  ~Label() override;
  void paint(DrawList&) const override;
  FIELDS(Label, Graphic, text, font, fontSize, lineSpacing, align, bold, wrap, richText, bestFit, smallest, outline)

  struct Shaped;  // the glyphs of the last text, kept until text or style differ
  mutable std::unique_ptr<Shaped> shaped;

 private:
  const Shaped& measured() const;
};

// Places its active children: one after the other, or as a grid.
class LayoutGroup : public Listed<LayoutGroup> {
 public:
  enum Kind : int { Row, Column, Grid };
  Kind kind = Column;
  Vec2 spacing;
  Vec2 cell;     // of a grid; zero: as large as its first child
  Vec4 padding;  // left, bottom, right, top
  Label::Align align = Label::UpperLeft;
  bool stretch = false;  // children are as high as the row, or as wide as the column
  int columns = 0;       // of a grid; 0: as many as there is room for
  FIELDS(LayoutGroup, Component, kind, spacing, cell, padding, align, stretch, columns)

  uint64_t laidOut = 0;  // a sum of all that it was laid out by
};

// Its object's size follows the preferred size of its text, picture or group.
class ContentFitter : public Listed<ContentFitter> {
 public:
  bool width = false, height = true;
  void fit();
  FIELDS(ContentFitter, Component, width, height, fit)

  uint64_t laidOut = 0;
};

// Now, instead of before the next draw: the object, what lies below it, and the groups and fitters around it.
void rebuildLayout(Ref<Object>);

}  // namespace engine
