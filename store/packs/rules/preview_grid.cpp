/*
 * Lays out the preview in one pass over the cards. Each group or theme begins a section on a fresh
 * row, and a piece's depth comes from the rows above it and the groups and themes counted so far,
 * so the order of counting and adding matters.
 */
#include "store/packs/rules/preview_grid.h"

PreviewGrid::PreviewGrid(std::span<const CardBegins> cards, const Measures& m) {
  int32_t rows = 0, rowsBefore = 0, column = 0;  // complete rows of this section, all of those before it, the next card
  int32_t groups = 0, themes = 0;
  auto depthOf = [&](int32_t row) {
    // The first group and theme add no gap. With the default gaps, a second group with the third
    // theme lies 20 + 2 * 60 = 140 lower than its rows alone would put it.
    return m.itemInterval.y * row + m.groupIntervalY * std::max(groups - 1, 0) +
           m.themeIntervalY * std::max(themes - 1, 0);
  };
  auto beginSection = [&] {
    rowsBefore += rows + (column > 0 ? 1 : 0);
    rows = column = 0;
  };
  auto add = [&](Kind kind, int32_t card, int32_t number, double x, double y) -> Piece& {
    return pieces.emplace_back(Piece{kind, card, number, Vec2(x, y)});
  };
  for (int32_t card = 0; card < int32_t(cards.size()); card++) {
    if (cards[size_t(card)] == CardBegins::Group) {
      if (groups > 0) {
        beginSection();
        // Added before groups++, so it hangs below the last row of the group before, without the
        // new gap.
        add(Line, card, groups, 0, m.defaultLinePosY - depthOf(rowsBefore - 1));
      }
      groups++;
      themes++;
      double y = m.defaultGroupPosY - depthOf(rowsBefore);
      add(Theme, card, themes, 0, y + m.defaultThemePosY);
      add(Group, card, groups, 0, y);
    } else if (cards[size_t(card)] == CardBegins::Theme) {
      beginSection();
      themes++;
      add(Theme, card, themes, 0, m.defaultThemePosY - depthOf(rowsBefore)).hasLine = true;
    }
    add(Card, card, card, m.itemInterval.x * column, 0 - depthOf(rowsBefore + rows));
    if (++column == m.itemColumnCount) {
      rows++;
      column = 0;
    }
  }
  height = m.defaultContentsHeight + depthOf(rowsBefore + rows);
}
