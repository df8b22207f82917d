#include "app/scenes/main_view.h"

#include "widgets/ui_panel.h"

COMPONENT(MainView)

void MainView::ShowPanels() {
  for (auto& panel : object()->allInChildren<UIPanel>()) panel->setEnabled(true);
}
void MainView::HidePanels() {
  for (auto& panel : object()->allInChildren<UIPanel>()) panel->setEnabled(false);
}
