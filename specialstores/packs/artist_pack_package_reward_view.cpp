#include "specialstores/packs/artist_pack_package_reward_view.h"

COMPONENT(ArtistPackPackageRewardItem)
COMPONENT(ArtistPackPackageRewardView)

void ArtistPackPackageRewardView::SetData(bool voiceOn, bool signOn, int32_t count, GetName getName) {
  voice->setActive(voiceOn);
  sign->setActive(signOn);
  count_ = count;
  getName_ = std::move(getName);
  list->source = this;
  list->Reload();
}
Ref<ListCell> ArtistPackPackageRewardView::GetCellView(RecyclingList&, int dataIndex, int) {
  auto line = list->TakeCell(cellTemplate);
  line->packName->text = getName_(dataIndex);
  return line;
}
