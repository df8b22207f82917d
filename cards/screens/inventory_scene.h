#pragma once
#include "app/scenes/scene.h"
#include "cards/intensify_assist.h"
#include "cards/inventory_control.h"
#include "cards/rules/card_list.h"
#include "cards/screens/inventory_scene_view.h"

// The player's cards: the decks page by page, and all cards in a strip below them. A touch on a place in a deck, or on
// a card, leads to what can be done with it.
//   inventory_scene.cpp            opening, the states, the way back, and what the scene hears
//   inventory_scene_list.cpp       the strip of cards, its order and its filters
//   inventory_scene_decks.cpp      the decks, and the buttons beside them
//   inventory_scene_card.cpp       one card, or two that are compared
//   inventory_scene_intensify.cpp  enhancing a card
//   inventory_scene_sale.cpp       selling one card, or many
class InventoryScene : public Scene {
 public:
  enum class STATE : int32_t {
    PopupStore,  // nobody enters it
    Help,
    LoadingData,
    Wait,
    WaitDone,
    Default,    // the decks
    Main,       // a card, or an artist's free place
    Equip,      // the card in a place, and another one that may take it
    Intensify,  // a card is enhanced
  };

  void OnOpen() override;
  void OnClose() override;
  void OnBack() override;
  void Refresh() override;

 private:
  using Cards = InventoryControl::CardItems;

  Ref<InventoryView> sceneView;
  std::weak_ptr<Scene> alive_;  // this scene: what may answer later than it lives looks at it first

  Shared<ArtistControl::Data> selectedArtistData;  // null while the decks are shown
  Shared<CardItem> selectedCardItem;               // null: the artist's place is free
  Shared<CardItem> equippedCardItem;               // the one that may take its place
  Shared<CardItem> preSelectedCardItem;            // what was selected before the latter was enhanced,
  bool isChangeSelectedCardItem = false;           // where the way back leads then

  EXTRACT_TYPE extractType{};
  Cards displayCardList;

  Cards materialCardItemList;                 // each is marked as long as it stands here
  double probabilityRate = 1, priceRate = 1;  // of the event; 1: there is none
  int32_t intensifyPrice = 0;

  void Run(Task task) { sceneView->startTask(std::move(task)); }  // ends with the scene

  // --- Opening.
  void Prepare();
  void BindEvents(bool isBinding);
  void Listen(bool isListening);
  Task Enter();
  std::vector<Shared<DownloadPath>> FirstPictures() const;
  void ReturnToCard(const InventoryControl::Visit&);

  // --- States. `isReload`: the strip begins anew; else it stays where it is.
  void SetStateDefault(bool isReload);
  void SetStateMain(bool isReload);
  void SetStateEquip();
  bool ReturnToPair();
  void SetStateIntensify(bool isReload, bool isUpdate);  // isUpdate: the strip may hold other cards than before
  void SetState();                                       // shows the present one anew
  using Scene::SetState;
  bool IsIn(STATE state) const { return State() == int32_t(state); }

  // --- What it hears.
  void OnUpdateCardGet();
  void OnUpdateCardSell();
  void OnUpdateCardCount();
  void OnUpdateCardEquip();
  void OnUpdateCardUnequip();
  void OnUpdateCardLock();
  void OnUpdateThemeExchange();

  // --- The strip.
  void UpdateDisplayCardList(EXTRACT_TYPE, bool isReload);
  static CardSmallViewParams GetCardViewData(const Shared<CardItem>&);
  void OnCardItem(Ref<Object> cell);
  void OnSortOpen();
  void OnSortClose();
  void OnSortSelect(SORT_TYPE);
  void OnSortSwitch(InvenSortView::SWITCH_INDEX);

  // --- The decks.
  static Shared<GroupItem> DeckOfPage(int32_t page);
  static void GetGroupViewData(InvenGroupItemView::Params&, const GroupItem&);
  void ShowPages();
  void ShowCurrentPage();
  void SetGroupViewCount();
  void MovePage(bool isLeft);
  void TurnTo(const Ref<Object>& clicked);  // the page on which it lies
  void OnUpdateGroupCount(int32_t page);
  void OnGroupCard(Ref<Object> place);
  void OnAutoEquip(Ref<Object> clicked);
  void OnAllUnequip(Ref<Object> clicked);
  void OnSelectTheme(Ref<Object> clicked);
  void OpenSelectTheme();
  void OnSelectMusic(Ref<Object> clicked);
  void OnSelectSubGroup(Ref<Object> clicked);
  Task SelectSubGroup(Shared<GroupItem> family);
  void OnHelp();
  void OnStore();
  void OnSelectGroup();
  void OnMyCollection();
  void OnInventoryHelp();

  // --- A card.
  void Select(const Shared<CardItem>&);  // with its artist and group
  void ShowSelected();
  void ShowCandidate();
  void ShowPanels();  // both, as the state has them
  void RefuseCard();
  void OnChange();
  Task Unequip();
  void OnEquip();
  Task Equip();
  void OnLeaderCard(bool isLeader);
  void OnEquipLeaderCard(bool isLeader);
  Task Lead(Shared<CardItem>, bool isLeader);
  void OnLock(Ref<Object> toggle);
  void OnEquipCardLock(Ref<Object> toggle);
  void ChangeLock(const Shared<CardItem>&, const Ref<Object>& toggle);
  Task Lock(Shared<CardItem>, bool isLock);
  void OnInfo();
  void OpenInfo();
  void OnSelectCardPortraitView();
  void OnEquipCardPortraitView();
  void LookAt(const Shared<CardItem>&);
  void OnExchangeTheme();

  // --- Enhancing.
  void OnIntensify();
  void OnEquipCardIntensify();
  void BeginIntensify();
  InvenCardIntensifyView::Params GetIntensifyViewData(double chances) const;
  void RegistMaterialCardItem(const Shared<CardItem>&);
  void UnregistMaterialCardItem(const Shared<CardItem>&);
  void ClearMaterialCardItem();
  void ChooseMaterial(const Shared<CardItem>&);
  void OnMaterial(Ref<Object> place);
  void OnRecommend();
  void OnIntensifyTry();
  void OnIntensified(IntensifyAssist::RESULT, bool wasMaxLevel);

  // --- Selling.
  void OnSellCard();
  Task SellCard(Shared<CardItem>);
  void OnSellCardBundle();
  Task SellCardBundle();
};
