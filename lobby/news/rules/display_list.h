#pragma once
#include "lobby/news/news_control.h"

// The news for a player with that language, in the operators' order.
NewsControl::List NewsFor(const NewsControl::List&, Language);
