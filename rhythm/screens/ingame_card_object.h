#pragma once
#include "app/scenes/nview.h"
#include "rhythm/play_effects.h"
#include "widgets/displays/ui_number.h"
#include "widgets/widget_ui_cache.h"

class IngameWidgets;

// One card on the play screen: its picture, in the frame of its tier, with its stars.
class IngameCardObject : public NView {
 public:
  static inline const Vec3 DefaultSize{85, 120, 1};  // of the picture

  WidgetUICache Parent;                          // the card as a whole
  WidgetUICache Fill;                            // the picture
  WidgetUICache Tier, TierEmpty, TierLiveTheme;  // frames: one of them shows
  WidgetUICache Signature, Prism;                // lie over it. The latter may be absent
  WidgetUICache StarBase;
  std::vector<WidgetUICache> Stars;
  Ref<UINumber> StarCount;  // in place of them
  WidgetUICache Glow;

  void Rebuild();  // as a card without a picture
  void Refresh(const IngameWidgets& renderer, const PlayEffects::CardImage&);
  void HideTiers();

  FIELDS(IngameCardObject, NView, Parent, Fill, Tier, TierEmpty, TierLiveTheme, Signature, Prism, StarBase, Stars,
         StarCount, Glow)

 private:
  void ShowTier(const IngameWidgets&, const PlayEffects::CardImage&);
};
