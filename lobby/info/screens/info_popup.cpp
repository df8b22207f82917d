#include "lobby/info/screens/info_popup.h"

#include "app/ports/settings.h"
#include "cards/inventory_control.h"

COMPONENT(InfoPopup)
static const Layouts::For<InfoPopup> popup{"Prefabs/Popup/Custom/Popup_Info"};

void InfoPopup::Show() { EngineExtension::ShowTransform(popupBase); }
void InfoPopup::Hide() { EngineExtension::HideTransform(popupBase); }

void InfoPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  btnSearch.SetText(params->searchText);
  btnShare.SetText(params->shareText);
  if (infoTipText) infoTipText->text = params->infoTipText;
  if (toggleDebug) toggleDebug->setActive(false);
  if (btnHelp) btnHelp->setActive(Ports::HelpControl_IsEnableHelp());
  auto bind = [this](View& card, auto event, const std::function<void(Ref<InfoPopup>)>& react) {
    card.RemoveEvent(event);
    if (react) card.BindEvent(event, [this, react](int32_t, const Value&) { react(this); });
  };
  bind(*infoBasic, InfoBasicView::EVENT::Edit, params->onEventBasicEdit);
  bind(*infoStatistics, InfoStatisticsView::EVENT::CardBook, params->onEventStatCardbook);
  InventoryControl::OpenGroup();
}

void InfoPopup::OnRefresh() {
  Super::OnRefresh();
  RefreshEdit();
  if (auto params = GetParam<Params>()) infoStatistics->Refresh(params->getInfoStatisticsParams(infoStatistics));
}

void InfoPopup::RefreshEdit() {
  if (auto params = GetParam<Params>()) infoBasic->Refresh(params->getInfoBasicParams(infoBasic));
}

void InfoPopup::OnClose() {
  Super::OnClose();
  infoBasic->RemoveEvent(InfoBasicView::EVENT::Edit);
  infoStatistics->RemoveEvent(InfoStatisticsView::EVENT::CardBook);
}
