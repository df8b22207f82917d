#pragma once
#include "cards/book/card_book.h"
#include "cards/book/screens/card_book_view.h"
#include "cards/book/screens/card_grid.h"

// What the card book's screens show of its groups and cards. `isMe`: it is the player's own book.
CardBookStatusView::Param GradeRecord(BookGroup&, bool isMe);
CardBookGroupCellView::Param GroupRecord(BookGroup&, bool isMe);
std::optional<CardCollectionView::Params> CardRecord(const Shared<BookCard>&, bool isMe);  // none: there is no card
