#include "settings/screens/help_view.h"

COMPONENT(HelpItemView)
COMPONENT(HelpPages)
COMPONENT(HelpView)

void HelpItemView::SetItem(Shared<Texture> texture, const std::string& buttonText, std::function<void()> callback) {
  rawImage->texture = std::move(texture);
  buttonBase->setActive(!buttonText.empty());
  textButton->text = buttonText;
  callbackButton_ = std::move(callback);
}

Ref<ListCell> HelpPages::GetCellView(RecyclingList& list, int dataIndex, int) {
  auto cell = list.TakeCell(cellViewPrefab);
  cell->SetItem(textures[size_t(dataIndex)], buttonText, callbackButton);
  return cell;
}

void HelpView::whenCreated() {
  Super::whenCreated();
  tabButtons->Chosen = [this](int32_t tab) { DoEvent(EVENT::Select, tab); };
  pages->tellsEveryTurn = true;
  pages->PageJumpComplete = [this](int page) {
    if (PageJumpComplete) PageJumpComplete(page);
  };
}

void HelpView::ShowTab(TabButtonTypes tab, bool isShown) {
  tabButtons->toggles[size_t(tab)]->object()->setActive(isShown);
}

void HelpView::SetData(std::vector<Shared<Texture>> textures, const std::string& buttonText,
                       std::function<void()> callbackButton, int32_t page) {
  if (textures.empty()) return;
  arrow->setActive(textures.size() > 1);
  pages->textures = std::move(textures);
  pages->buttonText = buttonText;
  pages->callbackButton = std::move(callbackButton);
  pages->SetPages(pages->textures.size(), 0);
  if (page != 1) pages->JumpToDataIndex(page, false);  // callers count from 0 or from 1: both mean the first
}
