#pragma once
#include "content/types.h"
#include "store/store_popup.h"
#include "ui/view.h"

// A product as the store shows it. StoreAssist fills the records, one for each kind of product.

struct StoreItemParam {
  int16_t code = 0;                                    // of the product
  int32_t index = 0;                                   // its place in the list; the list sets it
  StorePopup::TYPE itemType = StorePopup::TYPE::None;  // of that list; the list sets it, too
  int32_t sizeType = 2;                                // 2: two share the height of the list; else it takes all of it

  Shared<DownloadPath> productPath, productBGPath;
  int32_t productName = 0;  // code of its text
  std::optional<int32_t> productDesc;
  int16_t badgeIconType = 0;  // StoreItem::EVENT_STORE
  bool newitem = false;
  std::optional<int32_t> descriptionType;

  std::string price, priceSymbol;  // without a symbol the icon of the currency stands there
  int16_t paymentIcon = 0;
  int32_t paymentType = 0;  // a PaymentCategory
  bool isSoldout = false;
  std::string count;  // what is left, when `isCount`
  bool isCount = false;

  // `event`: a StoreItem::EVENT
  std::function<void(int32_t event, const Shared<StoreItemParam>&)> onClickListener;

  virtual ~StoreItemParam() = default;
  virtual bool IsOwned() const { return false; }  // the player has all that it brings
};

struct FreeDiamondStoreItemParam : StoreItemParam {
  int32_t productSubtitle = 0;  // code of its text
  Shared<DownloadPath> productIconImagePath;
};

struct InvenExpandStoreItemParam : StoreItemParam {
  bool isPriceMax = false;  // nothing more can be had
  std::string priceMax;     // says so
  std::string currentQuantity, IncreasedQuantity;
  bool isQuantityObj_On = true;
};

struct RecommendStoreItemParam : StoreItemParam {
  int16_t ordexindex = 0;
  std::optional<std::string> remainDays;  // of a membership that runs, in place of "sold out"
  bool isTimeLimit = false;
  std::string timeLimitHeader;
  bool isAllHave = false;
  bool igonre = false;      // only the common part is drawn
  bool pointState = false;  // it brings points
  std::string pointRewardValue;
  Color pointRewardColor;

  bool IsOwned() const override { return isAllHave; }
};

struct SpecialStoreItemParam : StoreItemParam {
  int16_t ordexindex = 0;
  bool igonre = false;  // only the common part is drawn
  bool isUse = false, isInventory = false, isTimeLimit = false, isOnedaySell = false;
  int16_t buyCount = 0;
  std::optional<std::string> remainDays;  // then it isn't sold out for good
  std::string timeLimitHeader;
  int32_t specialitemcount = 0;  // that the player holds
  bool isSecondPrice = false;
  std::string secondprice;
  int16_t secondPaymentIcon = 0;
  bool isOnlyUseItem = false;  // isn't sold
  std::string usedCount;
};

struct CardPackStoreItemParam : StoreItemParam {
  bool isNormal = false, isReflection = false, isYears = false;  // looks of the pack
  Shared<DownloadPath> iconPath, previewPath;

  // --- Free for a video.
  bool isAD = false;
  std::string freeText, OpenText, remainingText;
  std::function<DateTime()> timeFunc;
  DateTime nextOpenTime;
  std::function<void()> timeEnd;
};

// The common part of all cells. A layout may leave out what it doesn't show.
class StoreItem : public View {
 public:
  using Param = StoreItemParam;
  enum EVENT_STORE : int16_t { NONE, NEW, EVENT, LIMITED };  // the badge
  enum TOUCH : int32_t {                                     // what the player wants
    Buy = 1,
    RecommendDetail = 10,
    SpecialDetail = 20,
    SpecialUse = 22,
    CardPackDetail = 60,
  };

  using View::Refresh;
  void Refresh(Shared<Param>);
  const Shared<Param>& GetParam() const { return paramBuffer_; }  // null: it is still empty
  virtual void RefreshRemainingTime(const std::string&) {}        // of its sale

  void OnBuy() { Tell(Buy); }

  Ref<RawImage> rawImageBox, rawImageBG, costImage;
  Ref<Label> textPrice, priceSymbol, infoText_Title, infoText_Desc, RemainTxt;
  Ref<Object> objSoldOut, newObj, buyLight;
  Ref<Button> storebutton;
  std::vector<Ref<Object>> newBadgeList;  // by EVENT_STORE
  FIELDS(StoreItem, View, rawImageBox, rawImageBG, costImage, textPrice, priceSymbol, infoText_Title, infoText_Desc,
         RemainTxt, objSoldOut, newObj, buyLight, storebutton, newBadgeList, OnBuy)

 protected:
  virtual void OnRefresh() {}  // what a kind adds
  void Tell(TOUCH) const;

  // Parts that a layout may leave out.
  static void Switch(const Ref<Object>&, bool isOn);
  static void SetText(const Ref<Label>&, const std::string&);

 private:
  Shared<Param> paramBuffer_;
};
