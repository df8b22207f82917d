#pragma once
#include "engine/std.h"

namespace standin {

constexpr const char* pagesAddress = "https://pages.test/";  // what the addresses of web pages begin with: /pages/ here

// The web page at "/pages/notice", in Korean or English. `key`: for the links by which a page speaks to the game.
std::optional<std::string> webPage(std::string_view path, bool isKorean, const std::string& key);

}  // namespace standin
