#pragma once
#include "cards/card_item.h"

// What keeps a card from being exchanged for one of its artist with another theme.
enum class ExchangeBar { None, NoChanger, NoOtherTheme, NoExchangedTheme, NoGroupMember };

// The first that holds, in this order. `all`: the cards that there are.
ExchangeBar WhyNotExchanged(const CardItem&, int32_t themeChangers,
                            const OrderedMap<int32_t, Shared<CardControl::Data>>& all);
