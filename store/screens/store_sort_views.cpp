#include "store/screens/store_sort_views.h"

#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "foundation/string.h"
#include "ui/ports.h"

COMPONENT(StoreSortView)
COMPONENT(StoreBgStoreTopView)

namespace {

constexpr int32_t chooseGroup = 181413006;
constexpr std::array<int32_t, 3> choiceTexts{181413007, 181413008, 181413009};  // by StoreSortView::Have

}  // namespace

void StoreSortView::SettingTopView() {
  groupButtonText->text = LocaleControl::GetString(chooseGroup);
  for (size_t i = 0; i < sortTypeList.size(); i++)
    sortTypeList[i].normalText->text = sortTypeList[i].selectedText->text = LocaleControl::GetString(choiceTexts.at(i));
  sortButtonText->text = LocaleControl::GetString(choiceTexts[0]);
}

void StoreSortView::OnClickGroup(Ref<Object> what) {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  DoEvent(EVENT::Group, Value(what));
}

void StoreSortView::OnClickSort() {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  sortListObj->setActive(!sortListObj->activeSelf());
}

void StoreSortView::onClickSortType(Ref<Object> what) {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  auto choice = StringExtension::TryParse<int32_t>(what->name).value_or(0);
  for (size_t i = 0; i < sortTypeList.size(); i++) {
    bool isChosen = int32_t(i) == choice;
    sortTypeList[i].normalObj->setActive(!isChosen);
    sortTypeList[i].selectedObj->setActive(isChosen);
    if (isChosen) sortButtonText->text = sortTypeList[i].normalText->text;
  }
  sortListObj->setActive(false);
  DoEvent(EVENT::Have, Value(int64_t(choice)));
}

void StoreBgStoreTopView::RefreshEquipCountText(int32_t current, int32_t max) {
  equipCountText->text = fmt::format("{}/{}", current, max);
}
