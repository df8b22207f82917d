#pragma once
#include "engine/std.h"
#include "net/enums.h"

namespace standin {

struct HttpRequest;

constexpr const char* pagesAddress = "https://pages.test/";  // what the addresses of web pages begin with: /pages/ here

Language languageOf(const HttpRequest&);  // that its browser asks for: Korean, else English

// The web page at "/pages/notice" and the others. `key`: for the links by which a page speaks to the game.
std::optional<std::string> webPage(std::string_view path, Language, const std::string& key);

}  // namespace standin
