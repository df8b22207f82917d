#pragma once
#include "foundation/record.h"

// What the value of a record's field points to. The loader reads past these marks; the generator of the demo world
// and its check of references live by them.
enum class Pointer : int {
  None,
  Code,    // a record of the table that the mark names
  Codes,   // several: a JSON array inside a text
  Text,    // a row of the text tables
  Icon,    // a row of "ExtraResourceData"
  Url,     // a file to be downloaded
  AppUri,  // a command of the app, or a web address
};

enum class Media { Image, Sound, Video, Chart, Binary };

// Tables are named by text, so that records may point to each other in any order.
constexpr Mark CodeOf(std::string_view table) { return {int(Pointer::Code), table}; }
constexpr Mark CodesOf(std::string_view table) { return {int(Pointer::Codes), table}; }
constexpr Mark TextCode() { return {int(Pointer::Text), {}}; }
constexpr Mark IconCode() { return {int(Pointer::Icon), {}}; }
constexpr Mark AppUri() { return {int(Pointer::AppUri), {}}; }
constexpr Mark Url(Media media) {
  constexpr std::string_view names[] = {"image", "sound", "video", "chart", "binary"};
  return {int(Pointer::Url), names[int(media)]};
}
