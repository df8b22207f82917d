#include "app/popups/popup.h"

// Long texts for developers: begins at their top.
class DebugPopup : public Popup {
 public:
  Task ResizeBackground() override {
    co_await endOfFrame();
    if (scroller) scroller->setNormalized({scroller->normalized().x, 1});
  }
  FIELDS(DebugPopup, Popup)
};
COMPONENT(DebugPopup)
