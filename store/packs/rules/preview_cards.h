#pragma once
#include "carddata/master/card_control.h"
#include "store/products/card_pack_year_control.h"

// What a card pack may bring, in the order in which its preview shows it: by group, theme and artist. `kind`: a pack of
// some themes only; null: all themes.
CardControl::DataList PreviewCards(const OrderedMap<int32_t, Shared<CardControl::Data>>& all,
                                   const CardPackYearControl::Data* kind);

enum class CardBegins : int32_t { Nothing, Group, Theme };
CardBegins WhatBegins(const CardControl::DataList&, size_t card);  // with that card
