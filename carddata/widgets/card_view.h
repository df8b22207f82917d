#pragma once
#include "app/viewdata/params.h"
#include "content/loading/www_file.h"
#include "ui/animation_clips.h"
#include "ui/view.h"
#include "ui/widgets/number_box.h"

// A card as every screen draws it: small in lists, decks and rankings, large in popups. ViewControl makes the records
// (card_view_data.h); the parts come with the layout, and those that are missing are skipped.
class CardView : public View {
 public:
  using Params = CardViewParams;

  Ref<RawImage> photo, tier;                  // the picture, and the frame of its grade
  Shared<Texture> photoTexture, tierTexture;  // in place of what can't be had
  Ref<SpritesComponent> starSprites;          // a row for each grade, a sprite for each level
  Ref<Image> starLevel;
  Ref<NumberBox> numberLevel;  // of R cards
  Ref<AnimationClips> effect;  // of R cards
  struct SpecialEffect {       // of a theme
    Ref<Object> root;
    Ref<Animation> skeletonGraphic;  // with the clips "idleC" to "idleR"
    GROUP_FIELDS(SpecialEffect, root, skeletonGraphic)
  };
  std::vector<SpecialEffect> specialEffects;  // effect 1 first
  Ref<AnimationClips> reflection;
  Ref<Object> limitedEffect, prismEffect;

  void Refresh() override;  // draws its record
  void Hide() override;     // its parts, and what still loads for them; the card stays where it is

  // --- While a card is being revealed. They show what the card has.
  void ShowReflection();
  void HideReflection();
  void ShowLimitedEffect();
  void HideLimitedEffect();
  void ShowPrismEffect();
  void HidePrismEffect();
  bool UseReflection() const { return useReflection_; }
  bool IsMaterialCard() const { return Buffer() && Buffer()->isMaterialCard; }

  void whenDestroyed() override;
  FIELDS(CardView, View, photo, photoTexture, tier, tierTexture, starSprites, starLevel, numberLevel, effect,
         specialEffects, reflection, limitedEffect, prismEffect)

 protected:
  virtual const Params* Buffer() const { return nullptr; }  // its record; null: none yet
  virtual void OnRefresh();

  // Loads a picture into one of its parts. What still loads when the card is hidden or gets another record doesn't
  // show any more.
  using OnPicture = std::function<void(bool isSucceed)>;
  void Load(Ref<RawImage> part, const Shared<DownloadPath>&, Shared<Texture> otherwise, bool autoSize, OnPicture);

 private:
  std::vector<Shared<WWWFile::Result>> loads_;
  bool useReflection_ = false;

  void SetLevel(const Params&);
  void SetEffect(const Params&);
};

class CardSmallView : public CardView {
 public:
  using Params = CardSmallViewParams;
  enum class MARK_INDEX : int32_t { Equip, Material, New, Lock, Leader };

  Ref<SpritesComponent> markSprites;  // by MARK_INDEX
  Ref<Image> mark;
  Ref<Graphic> effectImage;
  Shared<Material> materialAdd, materialAddStencil, materialGray, materialGrayStencil;
  Vec2 BasicSize{92, 130}, MaterialSize{116, 156};

  using CardView::Refresh;
  void Refresh(const Params&);
  void RefreshWithMark(const Params&);
  Params& GetParam();  // its record with nothing in it, to be filled for the next Refresh

  FIELDS(CardSmallView, CardView, markSprites, mark, effectImage, materialAdd, materialAddStencil, materialGray,
         materialGrayStencil, BasicSize, MaterialSize)

 protected:
  const CardView::Params* Buffer() const override { return buffer_ ? &*buffer_ : nullptr; }
  void OnRefresh() override;

 private:
  std::optional<Params> buffer_;
};

class CardLargeView : public CardView {
 public:
  using Params = CardLargeViewParams;

  Ref<Animation> selectEffect, halo;
  Ref<RawImage> emblem, themeName, artistName, background, backgroundAnim;
  Shared<Material> materialGray;
  Vec2 BasicSize{226, 318}, MaterialSize{270, 360};

  using CardView::Refresh;
  void Refresh(const Params&);
  Params& GetParam();  // its record with nothing in it, to be filled for the next Refresh
  void Hide() override;

  void ShowSelectEffect();  // by the card's grade
  void HideSelectEffect();

  void eachFrame() override;
  FIELDS(CardLargeView, CardView, selectEffect, halo, emblem, themeName, artistName, background, backgroundAnim,
         materialGray, BasicSize, MaterialSize)

 protected:
  const CardView::Params* Buffer() const override { return buffer_ ? &*buffer_ : nullptr; }
  void OnRefresh() override;

 private:
  std::optional<Params> buffer_;
  std::optional<std::array<Vec2, 3>> defaults_;  // where the layout has emblem, artist and theme
  struct Moving {                                // the background
    bool isOn = false;
    size_t loaded = 0, current = 0;
    double time = 0;
  } moving_;
};

// Empties a record for the next card. A small card stays grey and stencilled until somebody says otherwise, and both
// keep what they have of prisms and special effects.
void Dispose(CardViewParams&);
void Dispose(CardSmallViewParams&);
void Dispose(CardLargeViewParams&);
