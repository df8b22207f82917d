#pragma once
#include "app/players/emblem.h"
#include "app/popups/popup.h"
#include "ui/sprites.h"

// "Custom/Popup_CardBook_GradeUp": the groups whose grade in the card book rose, side by side.
// ViewControl::OpenCardBookGradeupPopup opens it.
class GradeUpPopup : public Popup {
 public:
  void OnBuild() override;
  void OnClose() override;
  void Show() override { ShowPopupBase(); }
  void Hide() override { HidePopupBase(); }

  Ref<Object> itemBase, itemType;  // the items, and the one that they are copies of
  int itemRowCount = 0;            // items in a row; 0: all in one
  Vec2 itemInterval;
  float scrollWidth = 0;  // that can be seen at once
  float defaultContentsWidth = 0, defaultItemBasePosX = 0;
  FIELDS(GradeUpPopup, Popup, itemBase, itemType, itemRowCount, itemInterval, scrollWidth, defaultContentsWidth,
         defaultItemBasePosX)

 private:
  std::vector<Ref<Object>> items_;
};

class GradeUpView : public View {
 public:
  void Set(const Shared<DownloadPath>& emblemPath, int32_t newGrade);

  Ref<Animation> animation;
  Ref<Emblem> emblem;
  Ref<SpritesComponent> gradeSprites;  // by CardGrade
  Ref<Image> grade;
  FIELDS(GradeUpView, View, animation, emblem, gradeSprites, grade)
};
