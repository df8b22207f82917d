#include "settings/screens/page_popup.h"

COMPONENT(PagePopup)

void PagePopup::Show() { EngineExtension::ShowTransform(popupBase); }
void PagePopup::Hide() { EngineExtension::HideTransform(popupBase); }
