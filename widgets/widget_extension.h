#pragma once
#include "widgets/ports.h"
#include "widgets/ui_texture.h"

// What is asked of single widgets here and there.
namespace WidgetExtension {

Vec3 LastWidgetScale(UIWidget&);  // its size in the units of its panel
Vec3 LastRootScale(Ref<Object>);  // an object's in those of the first widget root

}  // namespace WidgetExtension

namespace UIWidgetExtension {

// Loads a picture and shows it. Of several requests for one widget only the newest counts, also when an older one is
// answered later. What can't be loaded is replaced by the picture that came with the game, if there is one.
// `isAutoVisible`: the widget is disabled until then. `callback` gets whether the picture was loaded; an outdated
// request is never answered. Gives the load on its way, or none.
Shared<TextureLoad> SetTexture(Ref<UITexture>, const TexturePath&, bool isMakePixelPerfect = false,
                               bool isAutoVisible = false, std::function<void(bool)> callback = {});
void ClearTexture(Ref<UITexture>);  // with the load on its way
void SetTextureFromBuiltIn(Ref<UITexture>, Shared<Texture>, bool isMakePixelPerfect = false,
                           bool isAutoVisible = false);

struct CenterPositionAB {
  double posA, posB;
};
// Places (x) of two widgets side by side that are centred on 0 together.
CenterPositionAB CalculateCenterLeftRight(UIWidget& left, UIWidget& right, double leftPadding);

}  // namespace UIWidgetExtension
