#pragma once
#include "engine/std.h"

// Files that a crash must not leave half written.
namespace SafeFile {

void Write(const std::string& path, const std::string& text);  // replaces the file in one step; throws
void Flush(const std::string& folder);  // what was written to that disk so far is safe when it returns; throws

// For paths from outside, of packs and lists: whether what is named relative to a folder lies in it. A warning names
// those that don't.
bool IsInside(const std::string& relativePath);

}  // namespace SafeFile

// Small text files. Both throw.
namespace FileControl {

void WriteAllText(const std::string& path, const std::string& text);  // with the mark of UTF-8 before it
std::string ReadAllText(const std::string& path);

}  // namespace FileControl
