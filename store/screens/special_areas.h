/*
 * Declares three areas that fit the views of the special stores into StoreArea. SetItems fills
 * them for a menu; Refresh, where it is overridden, redraws the cells without choosing the
 * contents anew.
 */
#pragma once
#include "app/players/profile.h"
#include "specialstores/backgrounds/my_lobby_bg_store_slot_view.h"
#include "specialstores/packs/artist_pack_view.h"
#include "specialstores/shop/my_store_view.h"
#include "store/screens/store_areas.h"
#include "store/screens/store_sort_views.h"

// The areas of the special stores, around their own views.

class StoreArtistPackArea : public StoreArea {
 public:
  void SetItems(const Menu&) override;
  void Refresh() override { packs->RedrawCells(); }

  Ref<StoreSortView> top;
  // Also holds the code of the chosen group, which OnGroup reads and sets.
  Ref<ArtistPackView> packs;

  void whenCreated() override;
  FIELDS(StoreArtistPackArea, StoreArea, top, packs)

 private:
  void OnGroup();
};

// Doesn't override Refresh, so a refresh changes nothing here; SetItems has to run again.
class StoreMyStoreArea : public StoreArea {
 public:
  void SetItems(const Menu&) override;

  Ref<MyStoreView> goods;
  FIELDS(StoreMyStoreArea, StoreArea, goods)
};

class StoreBackgroundArea : public StoreArea {
 public:
  void SetItems(const Menu&) override;
  void Refresh() override;

  Ref<StoreBgStoreTopView> top;
  Ref<Profile> artistSort;  // the chosen group
  Ref<MyLobbyBgStoreSlotView> backgrounds;
  Ref<Object> empty;
  Ref<Label> emptyText;

  void whenCreated() override;
  FIELDS(StoreBackgroundArea, StoreArea, top, artistSort, backgrounds, empty, emptyText)

 private:
  // Runs after each change of sorting or group, since the list itself is prepared by StoreAssist.
  void Fill();
  void OnGroup();
};
