#pragma once
#include "content/types.h"
#include "ui/view.h"

// What the reward popup shows of this folder's goods.

// The packs of a bundle, one a line.
class ArtistPackPackageRewardView : public View {
 public:
  void SetData(bool voiceOn, bool signOn, int32_t count, std::function<std::string(int32_t index)> getPackName);

  Ref<Label> packName;
  FIELDS(ArtistPackPackageRewardView, View, packName)
};

// A background of the lobby, as an offer shows it.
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
    SELL_TYPE sellType{};
    std::string price, priceSymbol;
    Shared<Sprite> cashIcon;

    // --- In the list of the store.
    bool haveState = false, usingState = false;  // the player owns it, and shows it in the lobby
    std::string haveName, usingName, eventName;
    int32_t dataIndex = -1;
  };
  using View::Refresh;
  void Refresh(const Param&);

  Ref<Label> bgName;
  Ref<RawImage> bgImage;
  FIELDS(MyLobbyBgStroreItem, View, bgName, bgImage)
};
