/*
 * Connects the views of the special stores to the store's window. SetItems fills an area for a
 * menu, and the sort bar at the top sends events that change the choice and fill the list again.
 * Choosing a group needs a screen of its own: the window is hidden for it and brought back when
 * the answer comes, by which time the area may be gone.
 */
#include "store/screens/special_areas.h"

#include "app/texts/locale.h"
#include "cards/change_group_assist.h"
#include "lobby/backgrounds/my_lobby_assist.h"
#include "lobby/backgrounds/my_lobby_control.h"
#include "specialstores/packs/artist_pack_assist.h"
#include "specialstores/packs/artist_store_data_control.h"
#include "specialstores/shop/my_store_assist.h"
#include "store/flows.h"
#include "store/store_assist.h"
#include "wallet/user_control.h"

COMPONENT(StoreArtistPackArea)
COMPONENT(StoreMyStoreArea)
COMPONENT(StoreBackgroundArea)

// --- Artist packs

void StoreArtistPackArea::whenCreated() {
  Super::whenCreated();
  top->SettingTopView();
  top->BindEvent(StoreSortView::EVENT::Group, [this](auto&&...) { OnGroup(); });
  top->BindEvent(StoreSortView::EVENT::Have, [this](int32_t, const Value& choice) {
    packs->SortHaveItem(ArtistPackView::SORT_EVENT(convert<int32_t>(choice)));
  });
}

void StoreArtistPackArea::SetItems(const Menu& menu) {
  packs->SetArtistPackStore(ArtistPackAssist::SetParams(
      menu->Code(), &StoreAssist::OnClickArtistPackCell,
      [](int16_t code, int32_t touched, auto done) {
        // The view reports what was touched as a plain number; the cast gives it the type that
        // StoreAssist takes.
        StoreAssist::OnClickArtistPackDetail(code, ArtistPackItem::TYPE(touched), std::move(done));
      },
      &StoreAssist::OnClickArtistPackEquip));
  packs->Refresh();
}

void StoreArtistPackArea::OnGroup() {
  // Many packs can share a group; the set keeps each once, in ascending order.
  std::set<int32_t> groups;
  for (auto& [code, offer] : ArtistStoreDataControl::Map()) groups.insert(offer->Group());
  auto window = Store();
  window->Hide();
  ChangeGroupAssist::Open(true, packs->selectGroupCode, {groups.begin(), groups.end()},
                          [self = Ref(this), window](bool isOk, int32_t code) {
                            // Comes before the checks, so that the window returns also when the
                            // choice was cancelled or the area no longer exists.
                            StoreFlows::Return(window);
                            if (!self || !isOk) return;
                            // The view keeps the chosen group, and the next time the selection
                            // opens it starts from there.
                            self->packs->selectGroupCode = code;
                            self->packs->Refresh();
                          });
}

// --- The personal store

void StoreMyStoreArea::SetItems(const Menu&) { MyStoreAssist::Open(Store(), goods); }

// --- Backgrounds

void StoreBackgroundArea::whenCreated() {
  Super::whenCreated();
  top->SettingTopView();
  top->BindEvent(StoreSortView::EVENT::Group, [this](auto&&...) { OnGroup(); });
  top->BindEvent(StoreSortView::EVENT::Have, [this](int32_t, const Value& choice) {
    // Fill is passed along instead of being called here, so that StoreAssist can run it once the
    // new setting applies.
    StoreAssist::DisplayHaveSortSetting(StoreAssist::HaveType(convert<int32_t>(choice)), [this] { Fill(); });
  });
}

void StoreBackgroundArea::SetItems(const Menu& menu) {
  StoreAssist::DisplayTapSortSetting(menu->Code(), [this] { Fill(); });
}
// Shows the list that MyLobbyAssist holds at this moment. It does no sorting itself, so the sort
// settings have to be made before it runs.
void StoreBackgroundArea::Fill() {
  constexpr int32_t nothingHere = 181413027;
  auto count = MyLobbyAssist::DisplayCount();
  empty->setActive(count < 1);
  emptyText->text = LocaleControl::GetString(nothingHere);
  backgrounds->SetSlot(
      count, [](int32_t index) { return MyLobbyAssist::StoreItemParamSetting(index, MyLobbyBgStroreItem::STORE); },
      &StoreAssist::OnClickBGStoreItem);
  // The counter of equipped backgrounds isn't part of the slots and is brought up to date here.
  Refresh();
}
// Redraws the cells that are there and the counter. It doesn't count the backgrounds again; when
// their number changes, Fill is needed.
void StoreBackgroundArea::Refresh() {
  backgrounds->RedrawCells();
  top->RefreshEquipCountText(int32_t(UserControl::MyLobbySlide().size()), MyLobbyControl::MaxEquipBGCount);
}

void StoreBackgroundArea::OnGroup() {
  auto window = Store();
  window->Hide();
  // Of the two callbacks the first just brings the window back; the second, which gets a group,
  // also fills the list again.
  StoreAssist::DisplayGroupSortSetting(
      artistSort, [window] { StoreFlows::Return(window); },
      [window, self = Ref(this)](int32_t) {
        StoreFlows::Return(window);
        if (self) self->Fill();
      });
}
