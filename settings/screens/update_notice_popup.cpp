#include "settings/screens/update_notice_popup.h"

#include "content/local_paths.h"
#include "content/managed.h"
#include "ui/ports.h"

COMPONENT(UpdateNoticeCellView)
COMPONENT(UpdateNoticePages)
COMPONENT(UpdateNoticePopup)
static const Layouts::For<UpdateNoticePopup> popup{"Prefabs/Popup/Custom/Popup_Update_Notice"};

void UpdateNoticeCellView::SetItem(const Params& card) {
  WWWManaged::SetCdnTexture(image, card.imagePath, nullptr, {}, false);
  header->text = card.header;
  description->text = card.description;
}

Ref<ListCell> UpdateNoticePages::GetCellView(RecyclingList& list, int dataIndex, int) {
  auto cell = list.TakeCell(cellTemplate);
  cell->SetItem(cells[size_t(dataIndex)]);
  return cell;
}

void UpdateNoticePopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  size_t count = params->cellParams.size();
  pages->cells = params->cellParams;
  pages->tellsEveryTurn = true;
  pages->PageJumpComplete = params->pageJumpComplete;
  pages->SetPages(count, params->refreshTime);
  for (auto& arrow : arrows) arrow->setActive(count > 1);
  todayCheckBox->setActive(params->todayCheckBoxActive);
  todayCheckBoxText->text = params->todayCheckBoxLabel;
}

void UpdateNoticePopup::OnToday() {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  if (auto& close = GetParam<Params>()->closeToggle) close();
  Close();
}
