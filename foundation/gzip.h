#pragma once
#include "engine/std.h"

// Any thread.
namespace GZipCompressor {

// The text within gzip data; several members in a row are one text. Data that is cut or damaged is an error, which
// leaves `text` as it was.
void Decompress(std::string_view bytes, std::string& text);

std::string Compress(std::string_view text);  // for those who make what the game downloads

}  // namespace GZipCompressor
