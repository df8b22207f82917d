#pragma once
#include "engine/fields.h"

// The files that people write, layouts, clips and lists: lines of words. Double quotes keep blanks in a word together.
namespace engine::written {

void eachLine(std::string_view text, const std::function<void(int number, std::string_view line)>&);
std::string at(std::string_view file, int line, std::string_view message);  // "layouts/A.layout:3: ..."

// The words of every line that is neither empty nor a comment (#). What `visit` throws then names the file and the
// line.
void eachRow(std::string_view file, std::string_view text,
             const std::function<void(const std::vector<std::string_view>& words)>& visit);

// As it stands in the file, with its quotes.
std::vector<std::string_view> words(std::string_view line);  // throws std::invalid_argument for an open quote
size_t find(std::string_view word, char sign);               // outside of quotes; npos when absent
std::string plain(std::string_view word);                    // without quotes; \n, \" and \\ are signs
Value constant(std::string_view word);                       // 3, 2.5 and true; the rest is a text

}  // namespace engine::written
