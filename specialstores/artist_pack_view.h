#pragma once
#include "app/records/purchase.h"
#include "ui/view.h"

// An artist pack as the store shows it.
struct ArtistPackItemParams {
  int16_t code = 0;  // of the product
  std::string productName;
};

class ArtistPackItem : public View {
 public:
  using Params = ArtistPackItemParams;
  enum class TYPE : int32_t { StorePopup, StoreBuyPopup };  // where it stands: in the list, or in the question
  using View::Refresh;
  void Refresh(const Params&, TYPE);
  void SetDetailBtnEvent(std::function<void()> opens, std::function<void()> closed);  // the popup that tells more

  FIELDS(ArtistPackItem, View)
};

// The packs of one menu.
class ArtistPackView : public View {
 public:
  using List = std::vector<Shared<ArtistPackItemParams>>;
  void SetArtistPackStore(List);
  void Refresh() override;
  void RefreshActiveCellViews();    // the same packs, changed
  void SortHaveItem(int32_t have);  // 0: all, 1: those that the player owns, 2: the others
  int32_t selectGroupCode = -1;     // all groups

  FIELDS(ArtistPackView, View)
};
