#pragma once
#include "engine/std.h"

// What a page says, without its looks: paragraphs in their order, some of them links.
struct PageText {
  std::string title;
  struct Block {
    std::string text, link;  // link: empty for plain text
    bool isHeading = false;
    bool operator==(const Block&) const = default;
  };
  std::vector<Block> blocks;
};
PageText ReadPage(std::string_view html);

// The address of a link on the page at `base`.
std::string ResolveLink(std::string_view base, std::string_view link);

// The login data that the game sends to its own pages is nobody else's.
std::string WithoutLogin(std::string_view url);
