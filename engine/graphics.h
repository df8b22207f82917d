#pragma once
#include "engine/input.h"
#include "engine/render.h"

// What a canvas shows: pictures and texts, and how they are laid out.
namespace engine {

class DrawList;

// Root of screen-space objects; as large as its camera's view.
class Canvas : public Component {
 public:
  Ref<Camera> camera;
  int sortingOrder = 0;
  Vec2 reference{1136, 640};
  bool expand = true;  // both reference sides always fit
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

// Falls back through resources/fonts, then the system's fonts for the script.
struct Font : Asset {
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
  Color outline{0, 0, 0, 0};

  double preferredWidth() const;  // of `text`, in the present rectangle
  double preferredHeight() const;
  virtual std::string drawnText() const { return text; }  // a subclass may cut it

  Label();
  ~Label() override;
  void paint(DrawList&) const override;
  FIELDS(Label, Graphic, text, font, fontSize, lineSpacing, align, bold, wrap, richText, bestFit, outline)

  struct Shaped;  // the glyphs of the last text, kept until text or style differ
  mutable std::unique_ptr<Shaped> shaped;
};

class LayoutGroup : public Component {
 public:
  enum Kind : int { Row, Column, Grid };
  Kind kind = Column;
  Vec2 spacing, cell;
  Vec4 padding;  // left, bottom, right, top
  Label::Align align = Label::UpperLeft;
  bool stretch = false;
  int columns = 0;
  FIELDS(LayoutGroup, Component, kind, spacing, cell, padding, align, stretch, columns)
};

// Its object's size follows the preferred size of its text or group.
class ContentFitter : public Component {
 public:
  bool width = false, height = true;
  void fit();
  FIELDS(ContentFitter, Component, width, height, fit)
};

void rebuildLayout(Ref<Object>);  // now, instead of before the next draw

}  // namespace engine
