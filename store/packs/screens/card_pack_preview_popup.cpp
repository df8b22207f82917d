/*
 * Shows a long grid of cards through few objects. RefreshItem lays out the pieces but makes none;
 * eachFrame asks NearView which lie near the view, puts away those that left and makes a few that
 * came. pieces_ and shown_ run side by side, and objects move between shown_ and the spare_ list
 * of their kind. A menu entry carries its index as its name, from which OnValueChanged tells the
 * params' callback what was chosen.
 */
#include "store/packs/screens/card_pack_preview_popup.h"

#include "foundation/string.h"
#include "ui/ports.h"

COMPONENT(CardPackPreviewPopup)
static Layouts::For<CardPackPreviewPopup> popup{"Prefabs/Popup/Custom/Popup_CardPack_Preview"};

void CardPackPreviewPopup::OnBuild() {
  Popup::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  BuildMenu(*params);
  RefreshItem(params->cards);
}

void CardPackPreviewPopup::OnClose() {
  Popup::OnClose();
  // Comes first, so that the pieces on show land in spare_ and are destroyed with the rest. It
  // reads their kinds from pieces_, which is therefore cleared last.
  PutAway(0, shown_.size());
  for (auto& entry : std::exchange(menu_, {})) entry->destroy();
  for (auto& kind : spare_)
    for (auto& piece : std::exchange(kind, {})) piece->destroy();
  pieces_.clear();
}

// --- The menu

void CardPackPreviewPopup::BuildMenu(const Params& params) {
  for (auto& entry : std::exchange(menu_, {})) entry->destroy();
  menuType->setActive(false);
  for (int32_t i = 0; i <= params.groupSize; i++) {
    auto entry = menuType->clone(menuBase);
    entry->name = std::to_string(i);
    entry->setAnchoredPosition({menuIntervalX * (i + 0.5), 0});
    entry->find("BoxOn")->setActive(i == 0);
    entry->get<Toggle>()->set(i == 0, false);
    entry->get<Toggle>()->setGroup(menuGroup);
    params.createMenuCallback(i, entry);
    entry->setActive(true);
    menu_.push_back(entry);
  }
  double width = std::max(menuIntervalX * float(params.groupSize + 1), defaultMenuWidth);
  menuScroll->content->setSizeDelta({width, menuScroll->content->sizeDelta().y});
  menuScroll->setNormalized({0, 0});
}

void CardPackPreviewPopup::OnValueChanged(Ref<Object> entry) {
  bool isOn = entry->get<Toggle>()->isOn();
  entry->find("BoxOn")->setActive(isOn);
  auto params = GetParam<Params>();
  // An entry that goes off loses its box above, but only one that goes on counts as a choice.
  if (!isOn || !params) return;
  UIPorts::PlaySound(UIPorts::selectSound);
  params->clickedMenuCallback(*this, StringExtension::TryParse<int32_t>(entry->name).value_or(0));
}

void CardPackPreviewPopup::OnClickArrow(Ref<Object> arrow) {
  UIPorts::PlaySound(UIPorts::selectSound);
  auto inView = int32_t(std::lround(defaultMenuWidth / menuIntervalX));
  // With 5 of 8 entries in view, three are hidden and a click moves by a third. If all fit, the
  // divisor stays 1.
  double step = 1.0 / std::max(int32_t(menu_.size()) - inView, 1);
  double place = menuScroll->normalized().x + (arrow->name == "LeftButton" ? -step : step);
  menuScroll->setNormalized({std::clamp(place, 0.0, 1.0), 0});
}

// --- The cards

void CardPackPreviewPopup::RefreshItem(std::vector<CardBegins> cards) {
  // Must come before pieces_ changes, since PutAway looks up there which spare_ list a piece goes
  // to.
  PutAway(0, shown_.size());
  PreviewGrid grid(cards, {itemColumnCount, itemInterval, groupIntervalY, themeIntervalY, defaultGroupPosY,
                           defaultThemePosY, defaultLinePosY, defaultContentsHeight});
  pieces_ = std::move(grid.pieces);
  shown_.assign(pieces_.size(), nullptr);
  first_ = last_ = 0;
  itemBase->setAnchoredPosition({itemBase->anchoredPosition().x, defaultItemPosY});
  auto& content = itemScroll->content;
  content->setSizeDelta({content->sizeDelta().x, grid.height});
  content->setAnchoredPosition({content->anchoredPosition().x, 0});
  itemScroll->velocity = {};
}

std::pair<size_t, size_t> CardPackPreviewPopup::NearView() const {
  // Scrolled down by 500 with defaultItemPosY = -100, the view's top is at -400 as the pieces
  // count. The range reaches one row further both ways, and the search by halves needs pieces_
  // sorted from top to bottom.
  double top = -itemScroll->content->anchoredPosition().y - defaultItemPosY;
  double bottom = top - itemScroll->object()->rect().height;
  auto placeOf = [this](double y) {
    auto found = std::ranges::partition_point(pieces_, [y](auto& piece) { return piece.at.y > y; });
    return size_t(found - pieces_.begin());
  };
  return {placeOf(top + itemInterval.y), placeOf(bottom - itemInterval.y)};
}

void CardPackPreviewPopup::eachFrame() {
  constexpr int most = 6;  // pieces in a frame
  auto [first, last] = NearView();
  // If 10 to 30 were near and now 20 to 40 are, this puts away 10 to 19 and the next line nothing.
  // After a leap, min and max keep both calls within the old range.
  PutAway(first_, std::min(first, last_));
  PutAway(std::max(last, first_), last_);
  first_ = first, last_ = last;
  int made = 0;
  for (size_t i = first; i < last && made < most; i++) {
    if (shown_[i]) continue;
    shown_[i] = Make(pieces_[i]);
    made++;
  }
}

Ref<Object> CardPackPreviewPopup::Make(const PreviewGrid::Piece& piece) {
  auto params = GetParam<Params>();
  if (!params) return nullptr;
  struct {
    const Ref<Object>& original;
    const char* name;
    const Params::Fill* fill;
  } kinds[] = {
      {itemType,  "",      &params->createItemCallback },
      {groupType, "Group", &params->createGroupCallback},
      {themeType, "Theme", &params->createThemeCallback},
      {lineType,  "Line",  nullptr                     },
  };
  // The rows of `kinds` must stay in the order of PreviewGrid::Kind, which is the index both here
  // and in spare_.
  auto& kind = kinds[piece.kind];
  auto& spare = spare_[piece.kind];
  Ref<Object> made;
  if (spare.empty()) {
    made = kind.original->clone(itemBase);
  } else {
    made = spare.back();
    spare.pop_back();
  }
  made->name = fmt::format("{}{}", kind.name, piece.number);
  made->setAnchoredPosition({kind.original->anchoredPosition().x + piece.at.x, piece.at.y});
  made->setActive(true);
  // Set either way, as a header from spare_ may still show the line of its last use.
  if (piece.kind == PreviewGrid::Theme) made->find("Line")->setActive(piece.hasLine);
  if (kind.fill) (*kind.fill)(piece.card, made);
  return made;
}

void CardPackPreviewPopup::PutAway(size_t first, size_t last) {
  for (size_t i = first; i < last; i++) {
    auto piece = std::exchange(shown_[i], nullptr);
    if (!piece) continue;
    piece->setActive(false);
    spare_[pieces_[i].kind].push_back(piece);
  }
}
