/*
 * Adds a description and a button for choosing later to the group popup that it builds on.
 */
#include "cards/screens/change_event_select_group_popup.h"

#include "app/texts/locale.h"

COMPONENT(ChangeEventSelectGroupPopup)

static const Layouts::For<ChangeEventSelectGroupPopup> popup{"Prefabs/Popup/Custom/Popup_Event_SelectGroup"};

void ChangeEventSelectGroupPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  bool isDescribed = !params->eventSelectDesc.empty();
  eventSelectDescText->object()->setActive(isDescribed);
  eventSelectDescText->text = params->eventSelectDesc;
  // The button is only switched on here, not off: without a description it stays as it was.
  if (isDescribed) laterbuttonobj->object()->setActive(true);
  selectLaterText->text = LocaleControl::GetString(181471004);
}
