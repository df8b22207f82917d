/*
 * Builds a grid of cells for one choice, fits the frame to them and keeps which cell is marked. It
 * knows nothing of groups itself: the callbacks in its Params fill the cells, show the mark and
 * act on a tap. A tap doesn't move the mark; that takes SetSelectedIndex, which tells the old cell
 * first and then the new one.
 */
#include "cards/change_group_popup.h"

#include "foundation/log.h"
#include "foundation/string.h"
#include "ui/ports.h"

COMPONENT(ChangeGroupPopup)

namespace {

const Layouts::For<ChangeGroupPopup> groups{"Prefabs/Popup/Custom/Popup_ChangeGroup"};
const Layouts::For<ChangeGroupPopup> subGroups{"Prefabs/Popup/Custom/Popup_SelectSubGroup"};

}  // namespace

void ChangeGroupPopup::Show() { EngineExtension::ShowTransform(popupBase); }
void ChangeGroupPopup::Hide() { EngineExtension::HideTransform(popupBase); }

void ChangeGroupPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  Clear();
  if (helpButton) helpButton->setActive(params->helpBtn);
  items_.Fill(itemBase, itemType, params->itemCount, {itemRowCount, itemInterval}, [&](int32_t i, Ref<Object> item) {
    if (params->createItemCallback) params->createItemCallback(this, i, item);
  });
  contents->setSizeDelta({contents->sizeDelta().x, defaultContentsHeight + items_.MoreHeight()});
  FitFrame();

  // The cells must exist by now, since the index is cut to their count and the callback gets the
  // cell itself.
  SetSelectedIndex(params->selectedIndex);
  if (selectedIndex_ != -1) SetBtnXVisible(true);
}

// The frame is as large as its groups need, until they scroll.
void ChangeGroupPopup::FitFrame() {
  constexpr double leastWidth = 584, beside = 72;  // of its title, and of what stands at the list's sides
  double around = ContentsSize().y - contents->parent()->rect().height;
  int32_t columns = itemRowCount > 0 ? std::min(itemRowCount, items_.Count()) : items_.Count();
  // With 3 columns, an interval of 200 and cells 180 wide, the row is 2 * 200 + 180 = 580. The
  // base goes to -290, and the frame gets 580 + 72 = 652, if its default width allows that.
  double row = (columns - 1) * itemInterval.x + itemType->sizeDelta().x;
  itemBase->setAnchoredPosition({-row / 2, itemBase->anchoredPosition().y});
  SetContentsWidth(std::clamp(row + beside, leastWidth, ContentsDefaultSize().x));
  SetContentsHeight(std::min(contents->sizeDelta().y + around, ContentsDefaultSize().y));
}

void ChangeGroupPopup::OnClose() {
  Super::OnClose();
  Clear();
}

void ChangeGroupPopup::Clear() {
  items_.Clear();
  selectedIndex_ = -1;
}

void ChangeGroupPopup::SetSelectedIndex(int32_t value) {
  auto params = GetParam<Params>();
  if (value == selectedIndex_ || !params) return;
  auto tell = [&](const Params::OnItem& callback) {
    if (callback) callback(this, selectedIndex_, items_.At(selectedIndex_));
  };
  if (selectedIndex_ != -1) tell(params->deselectItemCallback);
  // A place past the end marks the last cell; in an empty grid this gives -1. The select callback
  // runs for -1 too, so callbacks must bear having no item.
  selectedIndex_ = value < 0 ? -1 : std::min(value, items_.Count() - 1);
  tell(params->selectItemCallback);
}

void ChangeGroupPopup::OnClickItem(Ref<Object> item) {
  UIPorts::PlaySound(UIPorts::selectSound);
  auto params = GetParam<Params>();
  // The name of a cell's object is read as its place in the grid, so cells must not be renamed.
  auto index = StringExtension::TryParse<int32_t>(item->name);
  if (!index) return DebugX::LogError("\"{0}\" is no place of a group", item->name);
  if (params && params->groupClickedCallback) params->groupClickedCallback(this, *index, params->type);
}

void ChangeGroupPopup::OnClickHelp() {
  UIPorts::PlaySound(UIPorts::selectSound);
  auto params = GetParam<Params>();
  if (params && params->helpClickedCallback) params->helpClickedCallback(this);
}
