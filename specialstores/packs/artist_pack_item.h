#pragma once
#include "content/types.h"
#include "ui/sprites.h"
#include "ui/view.h"

// An artist pack as the store sells it. ArtistPackAssist fills it; what happens to the pack is changed here, and every
// cell that shows it follows.
struct ArtistPackItemParams {
  int16_t code = 0;                // of the product
  int32_t orderIndex = 0;          //
  int64_t startAt = 0, endAt = 0;  // of the sale; server milliseconds, 0: open
  bool purchased = false;          // the player owns the pack
  int16_t artistPackID = 0;
  int32_t group = 0, groupOrderIndex = 0;
  bool isNonPurchasable = false;  // it is only shown

  // --- What its cell shows.
  bool isShow = true;  // at all
  bool isLock = false;
  Shared<DownloadPath> productImagePath;
  std::string productName, periodText;
  bool renew = false;  // the period runs
  bool voiceOn = false, signOn = false;
  int32_t badgeType = 0;
  bool buyOn = true, equipOn = false, bottomOn = false;
  std::string bottomText;                                // in place of the buttons
  std::string priceText, notPriceText, priceSymbolText;  // notPriceText: instead of a price
  Shared<Sprite> priceIconImage;                         // null: real money

  using Clicked = std::function<void(int16_t code)>;
  Clicked onClickListener, onClickEquipListener;
  std::function<void(int16_t code, int32_t type, std::function<void()> done)> onClickDetailListener;

  void SetPurchasedState() {
    purchased = equipOn = true;
    isLock = buyOn = bottomOn = renew = false;
  }
};

class ArtistPackItem : public View {
 public:
  enum class TYPE : int32_t { StorePopup, StoreBuyPopup };  // where it stands
  using Params = ArtistPackItemParams;

  using View::Refresh;
  void Refresh(Shared<Params>, TYPE);
  const Shared<Params>& GetParam() const { return paramBuffer_; }
  void SetDetailBtnEvent(std::function<void()> start, std::function<void()> complete);  // of a popup that tells more

  void OnBuy(), OnEquip(), OnDetail();
  void eachFrame() override;

  Ref<RawImage> productImage;
  Ref<Label> productName, periodText, bottomText;
  Ref<Object> voiceOn, signOn, isLock;
  std::vector<Ref<Object>> badges;    // by badgeType, from 1; the fifth marks the pack in use
  std::vector<Ref<Object>> usedLook;  // ... as these do
  Ref<Object> btnBuy, btnEquip, btnEquipUsed, priceArea;
  Ref<Label> buyText, equipText, equipUsedText, priceText, priceSymbolText;
  Ref<Image> priceIconImage;
  FIELDS(ArtistPackItem, View, productImage, productName, periodText, bottomText, voiceOn, signOn, isLock, badges,
         usedLook, btnBuy, btnEquip, btnEquipUsed, priceArea, buyText, equipText, equipUsedText, priceText,
         priceSymbolText, priceIconImage, OnBuy, OnEquip, OnDetail)

 private:
  Shared<Params> paramBuffer_;
  TYPE type_{};
  double interval_ = 0;  // seconds since the period was written
  std::function<void()> onClickDetailStart_, onClickDetailComplete_;

  void Draw();
  void DrawPrice();
  void UpdatePeriodText();
};
