#include "carddata/screens/grade_up_popup.h"

#include "app/ports/carddata.h"
#include "app/records/reward.h"

COMPONENT(GradeUpPopup)
COMPONENT(GradeUpView)
static Layouts::For<GradeUpPopup> popup{"Prefabs/Popup/Custom/Popup_CardBook_GradeUp"};

static const bool isFilled = [] {
  Ports::GradeUpView_Set = [](const Ref<Object>& item, const Shared<DownloadPath>& emblem, int32_t grade) {
    if (auto view = item ? item->get<GradeUpView>() : nullptr) view->Set(emblem, grade);
  };
  return true;
}();

void GradeUpPopup::OnBuild() {
  Popup::OnBuild();
  OnClose();  // what an earlier build made
  auto params = GetParam<GradeUpPopupParams>();
  if (!params) return;

  if (itemType) {
    itemType->setActive(false);
    int column = 0, row = 0;
    for (int32_t i = 0; i < params->itemCount; ++i) {
      auto item = itemType->clone(itemBase);
      item->name = std::to_string(i);
      item->setLocalScale({1, 1, 1});
      item->setLocalPosition({itemInterval.x * float(column), -itemInterval.y * float(row), 0});
      item->setActive(true);
      items_.push_back(item);
      if (params->createItemCallback) params->createItemCallback(this, i, item);
      if (++column == itemRowCount) column = 0, ++row;
    }
  }

  float width = defaultContentsWidth + itemInterval.x * float(params->itemCount - 1);
  SetContentsWidth(width);
  bool fits = width <= scrollWidth;
  if (scroller) scroller->horizontal = !fits;
  if (!itemBase) return;
  auto position = itemBase->localPosition();
  position.x = defaultItemBasePosX + (fits ? (scrollWidth - width) / 2 : 0);
  itemBase->setLocalPosition(position);
}

void GradeUpPopup::OnClose() {
  for (auto& item : items_)
    if (item) item->destroy();
  items_.clear();
}

void GradeUpView::Set(const Shared<DownloadPath>& emblemPath, int32_t newGrade) {
  if (emblem) emblem->UpdateEmblem(emblemPath, Emblem::DIRECTION::Center);
  if (grade) grade->sprite = gradeSprites ? gradeSprites->GetSprite(newGrade) : nullptr;
  if (animation) animation->play();
}
