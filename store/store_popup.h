#pragma once
#include "app/popups/popup.h"
#include "app/ports/store.h"
#include "store/products/store_menu_control.h"

class StoreArea;
class StoreMenuListView;

// A menu's code as a type of its own, so that nothing takes it for a type of menus or for a flag.
enum class StoreMenuCode : int16_t {};

// The store's window, "Custom/Popup_Store": what the player has on top, menus at the left, and beside them what the
// chosen one offers. It sells nothing: StoreAssist opens it, and is told what the player touches.
class StorePopup : public Popup {
 public:
  using Menu = Shared<StoreMenuControl::Data>;
  using TYPE = Ports::StoreTab;  // of a menu: what it offers
  enum class POPUP_TYPE : int32_t { Banner, CommonScroll, InventoryExpand, BGStore, MyStore, ArtistPack };
  static POPUP_TYPE GetPopupType(TYPE);  // the kind of area that shows it

  struct Params : PopupParams {
    StoreMenuCode code{};                          // the first menu
    bool showAd = false, showAdOfferwall = false;  // these buttons
    std::string probabilityText, popupStoreText;   // on these

    // --- What the player touches. A callback that isn't set does nothing.
    using ItemClicked = std::function<void(Ref<StorePopup>, int32_t product, TYPE)>;
    ItemClicked itemClickedCallback, itemDetailClickedCallback;  // to buy it; to know more of it
    std::function<void(Ref<StorePopup>, int32_t product)> itemUseClickedCallback;
    using Clicked = std::function<void(Ref<StorePopup>)>;
    Clicked clickedAdCallback, clickedProbabilityCallback, clickedPopupStoreCallback;  // these buttons
    std::function<bool(Ref<StorePopup>)> clickedAdOfferwallCallback;  // true: it has chosen a menu itself

    // --- What the window asks for.
    std::function<void(Ref<StorePopup>)> callbackRefreshTop;  // to show what the player has
    std::function<void(Ref<StorePopup>)> updateCallback;      // every 0.1 seconds: have the tables changed?
    std::function<std::string(Ref<StorePopup>, int32_t product)> updateItemCallback;  // what is left of its sale
  };

  // --- The shown menu. The news stand in for one that doesn't exist; one that offers nothing isn't switched to.
  void SetState(StoreMenuCode);
  void SetState(TYPE);  // its first menu
  void SetState(const Menu&);
  void SelectParentsMenu(const Menu&);  // as if the player had touched its header
  void SelectChildMenu(const Menu&);    // ... or its entry
  StoreMenuCode CurrentSelectMenu() const { return current_select_code_; }
  TYPE mType() const { return mType_; }

  // --- Something has changed.
  void SetCurrentItems();                                       // what the shown menu offers
  void SetCurrentItems(StoreMenuCode);                          // the same, filled from that menu
  void RefreshMenuList(const std::vector<int16_t>& tabGroups);  // the menus of these groups
  void ResetMenuList(int16_t tabGroup);
  void RefreshStoreMenuItems();  // their marks; what is new counts as seen from then on

  // --- What the player has, `maxValue` at most. While the window is hidden nothing is drawn: Show does it anew.
  void RefreshTop();
  void RefreshHeadPhone(int32_t value, int32_t maxValue);
  void RefreshRhythmPoint(int32_t value, int32_t maxValue);
  void RefreshDiamond(int32_t value, int32_t maxValue);
  void RefreshQuarvCoin(int32_t value, int32_t maxValue);
  void SetLeagueActive();  // hides what only the leagues pay with

  // --- The button for a video.
  bool IsStoreADEnable = false;  // it is there at all
  void RefreshAdButton(bool isActive, const std::string& bonusText, const std::string& hourText,
                       const std::string& minuteText);  // what it says when a video waits; else how long it takes

  void Show() override;
  void Hide() override;  // while other popups stand in its place
  void OnBuild() override;
  void OnRefresh() override;
  void OnClose() override;
  void eachFrame() override;

  Ref<StoreMenuListView> storeMenuListView;
  std::vector<Ref<StoreArea>> menus;  // by POPUP_TYPE
  Ref<Animation> turn;                // moves a new menu's contents in
  Ref<Label> headphone, hdRemainingTime, rhythmPoint, diamond, quarvCoin;
  Ref<Object> headphoneMax, RemainingTimeBase, quarvCoinObj;
  ButtonCache btnAd, btnAdOfferwall;
  Ref<Object> objAdAvailable;
  Ref<Label> probabilityText, popupStoreText;

  void OnClickMoveStore(int16_t code);  // a banner: leads to that menu
  void OnBalance(int32_t type);         // what the player has of a currency: leads to its menu
  void OnClickAD();
  void OnClickOfferwall();
  void OnClickProbability();
  void OnClickPopupStore();
  FIELDS(StorePopup, Popup, storeMenuListView, menus, turn, headphone, hdRemainingTime, rhythmPoint, diamond, quarvCoin,
         headphoneMax, RemainingTimeBase, quarvCoinObj, btnAd, btnAdOfferwall, objAdAvailable, probabilityText,
         popupStoreText, OnBalance, OnClickAD, OnClickOfferwall, OnClickProbability, OnClickPopupStore)

 private:
  StoreMenuCode current_select_code_{};
  TYPE mType_ = TYPE::None;
  DateTime lastTime_;  // of the last update

  void SetItems(const Menu&);
  void OnMenuItems(const Action&) { RefreshStoreMenuItems(); }
  void Draw(const Ref<Label>&, int32_t value, int32_t maxValue) const;
  void RefreshRemainingTime();
  void Tell(Params::Clicked Params::*);
};
