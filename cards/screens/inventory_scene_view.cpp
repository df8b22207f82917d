/*
 * Shows one set of parts for each layout of the screen: every Show method names its parts, and
 * Arrange switches those on, the others off, and derives the buttons from the same set.
 */
#include "cards/screens/inventory_scene_view.h"

#include "app/scenes/scene.h"

COMPONENT(InventoryView)

void InventoryView::ShowDefaultLayout() { Arrange({groupView, cardView}); }
void InventoryView::ShowMainLayout(bool isSelectedItem) {
  Arrange({selectView, cardView, isSelectedItem ? Element(mainView) : Element(noneView)});
}
void InventoryView::ShowEquipLayout() { Arrange({selectView, equipView}); }
void InventoryView::ShowIntensifyLayout() { Arrange({selectView, intensifyView, cardView}); }

void InventoryView::Arrange(std::initializer_list<Element> parts) {
  auto isThere = [parts](Ref<Object> part) {
    return std::ranges::any_of(parts, [&](auto& each) { return Ref<Object>(each) == part; });
  };
  // All seven parts are walked, so what the last layout showed is hidden again. A new part must be
  // added here too, or Arrange never switches it.
  for (Element part :
       std::initializer_list<Element>{groupView, cardView, selectView, mainView, noneView, equipView, intensifyView})
    part->setActive(isThere(part));
  bool isDecks = isThere(groupView->object());
  sideButtons->setActive(isDecks);
  btnInvenHelp->setActive(IsEnableHelp);
  cardView->SetGroupBtnArea(isDecks);
  btnBack->setActive(!isThere(equipView->object()));  // its Cancel leads back
}

void InventoryView::OnBack() { DoEvent(SYSTEM_EVENT::Back, object()); }
