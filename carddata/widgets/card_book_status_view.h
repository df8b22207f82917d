#pragma once
#include "ui/sprites.h"
#include "ui/view.h"
#include "ui/widgets/number_box.h"

// The grade that a group has reached in a player's card book, within a ring that fills towards the next one. The layout
// is the fragment "card/book_grade".
class CardBookStatusView : public View {
 public:
  struct Param {
    int32_t grade = 0;  // a CardGrade
    bool isRGrade = false, isMaxLevel = false;
    int32_t level = 0;  // of grade R
    bool useEffect = false;
    float gauge = 0;  // 0 to 1
  };
  using View::Refresh;
  void Refresh(const Param&);
  void SetGauge(float);

  Ref<SpritesComponent> gaugeSprites, gradeSprites;  // by CardGrade
  Ref<Image> gauge, grade;
  Ref<Object> tailStart, tailEnd;       // round ends of the gauge, drawn at its beginning
  std::vector<Ref<Object>> effectList;  // of grade R
  Ref<Object> maxLevel;
  Ref<NumberBox> level;
  Vec2 unitsPlacePosition{37, 18};  // of a level with one digit
  FIELDS(CardBookStatusView, View, gaugeSprites, gradeSprites, gauge, grade, tailStart, tailEnd, effectList, maxLevel,
         level, unitsPlacePosition)
};
