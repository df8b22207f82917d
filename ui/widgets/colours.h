#pragma once
#include "ui/managed_component.h"

// Copies the colour of an animated graphic to others, in the same frame.
class ColorAnimation : public ManagedComponent {
 public:
  Ref<engine::Graphic> graphic;
  bool alphaOnly = false;  // the others keep their red, green and blue
  std::vector<Ref<engine::Graphic>> colorFollowers, updateFollowers;
  bool isAutoUpdate = true;
  Ref<Animation> dependAnimation;

  engine::Color Color() const;  // black without a graphic
  void SetColor(engine::Color);
  void ForceSetColor(engine::Color color) { SetColor(color); }
  void SetColor(Ref<engine::Graphic>, engine::Color) const;
  void UpdateColor();
  void UpdateColorFollowers(const std::vector<Ref<engine::Graphic>>&, engine::Color) const;

  void whenEnabled() override;
  void eachFrameLate() override;
  FIELDS(ColorAnimation, ManagedComponent, graphic, alphaOnly, colorFollowers, updateFollowers, isAutoUpdate,
         dependAnimation)

 private:
  engine::Color prevColor_;
  bool isDependAnimLastFrame_ = true;
};

// Colours whatever is listed under a key: graphics, colour properties of components, and widgets of the play screen.
class ChangeColorComponent : public ManagedComponent {
 public:
  enum TYPE : int { Graphic, Script };
  struct Item {
    std::string key;
    TYPE type_ = Graphic;
    Ref<engine::Graphic> graphic;
    Ref<Component> script;
    std::string propertyName;
    GROUP_FIELDS(Item, key, type_, graphic, script, propertyName)
  };
  struct WidgetItem {
    std::string key;
    Ref<Component> widget;  // its property "color"
    GROUP_FIELDS(WidgetItem, key, widget)
  };
  std::vector<Item> items;
  std::vector<WidgetItem> widgetItems;

  void SetColor(std::string_view key, Color32);
  FIELDS(ChangeColorComponent, ManagedComponent, items, widgetItems)
};

// Fits a sprite renderer to a rectangle of the screen.
class SpriteResizer : public Component {
 public:
  enum TYPE : int { Fixed, Expand };
  Ref<Object> cachedTransform, rectTransform;  // the sprite's element, and what it has to fill
  Ref<SpriteRenderer> spriteRenderer;
  Ref<BoxCollider> optionalCollider;
  float scalePerUnit = 100;
  TYPE type_ = Fixed;

  void UpdateResize();
  void UpdateCollider();

  void whenEnabled() override;
  FIELDS(SpriteResizer, Component, cachedTransform, rectTransform, spriteRenderer, optionalCollider, scalePerUnit,
         type_)
};

// Composes pictures from blocks of others. Arrays of pixels, the lowest row first. A block that doesn't lie inside both
// pictures is an error in the log and changes nothing.
namespace ImageMerger {
using Pixels = std::vector<Color32>;
Pixels& SetPixels32_src32(Pixels& colors, int colorsWidth, int x, int y, int w, int h, const Pixels& colors_src,
                          int src_x, int src_y, int src_w);
Pixels& SetPixels32_src24(Pixels& colors, int colorsWidth, int x, int y, int w, int h, const Pixels& colors_src,
                          int src_x, int src_y, int src_w);
Pixels& SetPixels32_AlphaBlending_src32_NoDestAlpha(Pixels& colors, int colorsWidth, int x, int y, int w, int h,
                                                    const Pixels& colors_src, int src_x, int src_y, int src_w);
}  // namespace ImageMerger
