#pragma once
#include "content/types.h"
#include "ui/sprites.h"
#include "ui/view.h"

// A background of the lobby, as an offer shows it: in the stores, in the question before a purchase and as a reward. A
// layout may leave out all but name and picture.
class MyLobbyBgStroreItem : public View {
 public:
  enum OPEN_TYPE : int32_t { STORE, STORE_BUY, REWARD };
  enum class ITEM_TYPE : int32_t { Normal, Limited, Event, Free };
  enum class SELL_TYPE : int32_t { Inapp, Diamond, RhythmPoint, ArenaCoin, None };  // Inapp: real money
  struct Param {
    OPEN_TYPE openType{};
    std::string bgName, sellName, sku;
    int64_t startAt = 0, endAt = 0;  // of the sale; server milliseconds, 0: open
    Shared<DownloadPath> bgPath;     // the small picture
    ITEM_TYPE itemType{};
    Color bgColor, titleColor;
    bool newitem = false, leaderItem = false;  // leaderItem: it stands on the player's card
    bool isNonPurchasable = false;             // it is only shown
    SELL_TYPE sellType{};
    std::string price, priceSymbol;
    Shared<Sprite> cashIcon;

    // --- In the list of the store.
    bool haveState = false, usingState = false;  // the player owns it, and shows it in the lobby
    std::string haveName, usingName, eventName;
    int32_t dataIndex = -1;
    std::function<void(int32_t dataIndex)> onClickListener{};
  };
  using View::Refresh;
  void Refresh(const Param&);
  void OnClick();
  void eachFrame() override;

  Ref<Label> bgName, message, timeLimit, price, priceSymbol;
  Ref<RawImage> bgImage;
  Ref<Image> strip, cashIcon;  // the strip lies under the name
  Ref<Object> time, lock, limited, event, newitem, leaderItem, priceBox;
  FIELDS(MyLobbyBgStroreItem, View, bgName, message, timeLimit, price, priceSymbol, bgImage, strip, cashIcon, time,
         lock, limited, event, newitem, leaderItem, priceBox, OnClick)

 private:
  Param param_;
  int64_t shownSecond_ = -1;
  void WriteTime();
};
