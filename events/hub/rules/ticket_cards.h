#pragma once
#include "carddata/master/card_control.h"

// Which cards a ticket allows. It names groups, and in them cards, themes and artists.

enum class ColumnType : int32_t {  // what of that it names. A card has to be in all of them
  Default,
  Group,
  Card,
  Theme,
  Artist,
  CardTheme,
  CardArtist,
  ThemeArtist,
  CardThemeArtist,
  Max
};

struct GroupViewCode {  // what it names of one group
  std::vector<int32_t> ArtistCode, ThemeCode, CardCode;
};

// None: it names nothing at all.
std::optional<ColumnType> ColumnsOf(bool hasGroups, bool hasCards, bool hasThemes, bool hasArtists);

bool IsOffered(ColumnType, const GroupViewCode&);  // the group has something of each
bool IsAllowed(ColumnType, const GroupViewCode&, const CardControl::Data&);

// By theme, in the order in which they come first. Those with a prism are the last of their theme.
std::vector<CardControl::DataList> ByTheme(const CardControl::DataList&);
