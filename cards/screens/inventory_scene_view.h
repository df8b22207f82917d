#pragma once
#include "app/scenes/scene_view.h"
#include "cards/screens/inventory_card_views.h"
#include "cards/screens/inventory_group_views.h"
#include "cards/screens/sort_view.h"

// The screen of the player's cards. Its parts come and go with what the player does; their own events reach the scene
// directly.
class InventoryView : public SceneView {
 public:
  enum class EVENT : int32_t { Store, SellBundle, MyCollection, SelectGroup, InventoryHelp };

  Ref<InvenGroupView> groupView;
  Ref<InvenCardView> cardView;  // holds sortView
  Ref<InvenSortView> sortView;
  Ref<InvenCardSelectView> selectView;
  Ref<InvenCardMainView> mainView;
  Ref<InvenCardNoneView> noneView;
  Ref<InvenCardEquipView> equipView;
  Ref<InvenCardIntensifyView> intensifyView;
  Ref<SpritesComponent> btnBoxSprites;  // to enhance a card during an event: a usual one, an R card

  // --- What is there. Sale, store, groups and collection only beside the decks.
  void ShowDefaultLayout();                  // the decks
  void ShowMainLayout(bool isSelectedItem);  // a card, or the free place of an artist
  void ShowEquipLayout();                    // two cards side by side
  void ShowIntensifyLayout();                // a card and its materials
  bool IsEnableHelp = true;                  // there is a guide

  void OnStore() { DoEvent(EVENT::Store); }
  void OnSellBundle() { DoEvent(EVENT::SellBundle); }
  void OnSelectGroup() { DoEvent(EVENT::SelectGroup); }
  void OnMyCollection() { DoEvent(EVENT::MyCollection); }
  void OnInventoryHelp() { DoEvent(EVENT::InventoryHelp); }
  void OnBack();

  Ref<Object> btnBack, sideButtons, btnInvenHelp;
  ButtonCache btnStore, btnSellBundle, btnSelectGroup, btnMyCollection;
  FIELDS(InventoryView, SceneView, groupView, cardView, sortView, selectView, mainView, noneView, equipView,
         intensifyView, btnBoxSprites, btnBack, sideButtons, btnInvenHelp, btnStore, btnSellBundle, btnSelectGroup,
         btnMyCollection, OnStore, OnSellBundle, OnSelectGroup, OnMyCollection, OnInventoryHelp, OnBack)

 private:
  void Arrange(std::initializer_list<Element> parts);
};
