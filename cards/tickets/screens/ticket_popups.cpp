#include "cards/tickets/screens/ticket_popups.h"

#include "app/texts/locale.h"
#include "foundation/format.h"

COMPONENT(SelectCardDetailPopup)
COMPONENT(SpecialCardTicketPopup)

static const Layouts::For<SelectCardDetailPopup> detail{"Prefabs/Popup/Custom/Popup_SelectCard_Detail"};
static const Layouts::For<SpecialCardTicketPopup> ticket{"Prefabs/Popup/Custom/Popup_Ticket"};

void SelectCardDetailPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  auto shown = contentsBase->find("Contents");
  if (params && params->createItemCallback && shown) params->createItemCallback(this, shown);
}

void SpecialCardTicketPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  ticketCount->text = Text::Format(LocaleControl::GetString(21704019), params->ticketCount);
  groupProfile->UpdateFace(params->emblemImagePath, false);
  groupProfile->UpdateProfileName(params->groupName);
}
