#pragma once
#include "rhythm/ingame_view.h"

// What lies over a play and drives it: the calibration, or the first lesson. The play waits for it
// (IngameView::IsCustomMode).
class IngameOverlay : public NView {
 public:
  Ref<UIPanel> Panel;
  std::vector<Ref<Object>> Texts, TextsKr;  // the same texts in English and in Korean

  void SetLanguage(bool isKorean);

  void whenCreated() override;
  void eachFrame() override;
  FIELDS(IngameOverlay, NView, Panel, Texts, TextsKr)

 protected:
  virtual void Begin(IngameView&) {}     // in the first frame of a loaded play
  virtual void Update(IngameView&) {}    // from then on
  static void Leave(IngameView::EVENT);  // the screen goes dark, then the play scene is told

 private:
  bool hasBegun_ = false;
};
