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

// Several files may stand behind one address of an image: "frame.png?v=7" leads to "frame_koKR.png?v=7" and so on.
enum class Media {
  Image,
  ImageByLanguage,  // _koKR, _enUS
  ImageBySize,      // _Large, _Small, _Collection, _Zoom
  ImageFrames,      // _0, _1, ...
  Sound,
  Video,
  Chart,
  Binary,
};

// Tables are named by text, so that records may point to each other in any order.
constexpr Mark CodeOf(std::string_view table) { return {int(Pointer::Code), table}; }
constexpr Mark CodesOf(std::string_view table) { return {int(Pointer::Codes), table}; }
constexpr Mark TextCode() { return {int(Pointer::Text), {}}; }
constexpr Mark IconCode() { return {int(Pointer::Icon), {}}; }
constexpr Mark AppUri() { return {int(Pointer::AppUri), {}}; }
constexpr Mark Url(Media media) {
  constexpr std::string_view names[] = {
      "image", "image by language", "image by size", "image frames", "sound", "video", "chart", "binary"};
  return {int(Pointer::Url), names[int(media)]};
}
