#include "store/packs/rules/preview_grid.h"

PreviewGrid::PreviewGrid(std::span<const CardBegins> cards, const Measures& m) {
  int32_t rows = 0, rowsBefore = 0, column = 0;  // complete rows of this section, all of those before it, the next card
  int32_t groups = 0, themes = 0;
  auto downTo = [&](int32_t row) {
    return -(m.itemInterval.y * row + m.groupIntervalY * std::max(groups - 1, 0) +
             m.themeIntervalY * std::max(themes - 1, 0));
  };
  auto beginSection = [&] {
    rowsBefore += rows + (column > 0 ? 1 : 0);
    rows = column = 0;
  };
  for (int32_t card = 0; card < int32_t(cards.size()); card++) {
    if (cards[size_t(card)] == CardBegins::Group) {
      if (groups > 0) {
        beginSection();
        pieces.push_back({
            Line, card, groups, {0, m.defaultLinePosY + downTo(rowsBefore - 1)}
        });
      }
      groups++;
      themes++;
      double y = m.defaultGroupPosY + downTo(rowsBefore);
      pieces.push_back({
          Theme, card, themes, {0, y + m.defaultThemePosY}
      });
      pieces.push_back({
          Group, card, groups, {0, y}
      });
    } else if (cards[size_t(card)] == CardBegins::Theme) {
      beginSection();
      themes++;
      pieces.push_back({
          Theme, card, themes, {0, m.defaultThemePosY + downTo(rowsBefore)},
             true
      });
    }
    pieces.push_back({
        Card, card, card, {m.itemInterval.x * column, downTo(rowsBefore + rows)}
    });
    if (++column == m.itemColumnCount) {
      rows++;
      column = 0;
    }
  }
  height = m.defaultContentsHeight - downTo(rowsBefore + rows);
}
