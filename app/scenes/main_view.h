#pragma once
#include "app/scenes/nview.h"

// Root of a scene that is drawn with the widgets of the play screen.
class MainView : public NView {
 public:
  void ShowPanels();
  void HidePanels();
  FIELDS(MainView, NView, ShowPanels, HidePanels)
};
