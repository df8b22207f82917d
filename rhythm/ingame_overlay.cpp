/*
 * Holds an overlay back until the play is loaded, then moves it under the play's UI root and calls
 * Begin once, with Update following in that same frame and in each later one.
 */
#include "rhythm/ingame_overlay.h"

#include "app/overlays/fade.h"
#include "widgets/ui_root.h"

COMPONENT(IngameOverlay)

void IngameOverlay::whenCreated() {
  Super::whenCreated();
  for (auto* texts : {&Texts, &TextsKr})
    for (auto& text : *texts) text->setActive(false);
}

void IngameOverlay::SetLanguage(bool isKorean) {
  for (auto& text : Texts) text->setActive(!isKorean);
  for (auto& text : TextsKr) text->setActive(isKorean);
}

void IngameOverlay::eachFrame() {
  Super::eachFrame();
  auto view = IngameView::Instance;
  if (!view || !view->IsLoaded) return;
  if (!std::exchange(hasBegun_, true)) {
    if (auto root = view->object()->getInParents<UIRoot>()) object()->setParent(root->object());
    object()->setLocalScale({1, 1, 1});
    Panel->ResetRoot();
    Begin(*view);
  }
  Update(*view);
}

void IngameOverlay::Leave(IngameView::EVENT event) {
  // This runs after the fade, so it looks the view up afresh instead of keeping one that may be
  // gone by then.
  auto tell = [event] {
    if (auto view = IngameView::Instance) view->DoEvent(event, view->object());
  };
  Fade::Out(Color(0, 0, 0), 0.6, tell, Fade::OverPopups);
}
