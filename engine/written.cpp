#include "engine/written.h"

#include <charconv>

namespace engine::written {

namespace {

// Walks over a text and tells of each sign whether it stands in quotes. The quotes themselves count as inside.
template <class F>
bool walk(std::string_view text, F&& visit) {  // false: a quote stays open
  bool quoted = false;
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '"') {
      quoted = !quoted;
      if (!visit(i, true)) return true;
    } else {
      if (!visit(i, quoted)) return true;
      if (quoted && text[i] == '\\') ++i;
    }
  }
  return !quoted;
}

template <class T>
std::optional<T> number(std::string_view word) {
  T value{};
  auto end = word.data() + word.size();
  auto read = std::from_chars(word.data(), end, value);
  return read.ec == std::errc() && read.ptr == end ? std::optional(value) : std::nullopt;
}

}  // namespace

void eachLine(std::string_view text, const std::function<void(int number, std::string_view line)>& visit) {
  for (int number = 1; !text.empty(); ++number) {
    auto line = text.substr(0, text.find('\n'));
    text.remove_prefix(std::min(text.size(), line.size() + 1));
    if (line.ends_with('\r')) line.remove_suffix(1);
    visit(number, line);
  }
}

std::string at(std::string_view file, int line, std::string_view message) {
  return fmt::format("{}:{}: {}", file, line, message);
}

std::vector<std::string_view> words(std::string_view line) {
  std::vector<std::string_view> found;
  size_t start = line.npos;
  bool closed = walk(line, [&](size_t i, bool quoted) {
    bool blank = !quoted && (line[i] == ' ' || line[i] == '\t');
    if (!blank && start == line.npos) start = i;
    if (blank && start != line.npos) {
      found.push_back(line.substr(start, i - start));
      start = line.npos;
    }
    return true;
  });
  if (!closed) throw std::invalid_argument("a quote stays open");
  if (start != line.npos) found.push_back(line.substr(start));
  return found;
}

void eachRow(std::string_view file, std::string_view text,
             const std::function<void(const std::vector<std::string_view>&)>& visit) {
  eachLine(text, [&](int number, std::string_view line) {
    try {
      auto found = words(line);
      if (!found.empty() && !found[0].starts_with('#')) visit(found);
    } catch (const std::exception& e) {
      throw std::runtime_error(at(file, number, e.what()));
    }
  });
}

size_t find(std::string_view word, char sign) {
  size_t place = word.npos;
  walk(word, [&](size_t i, bool quoted) {
    if (!quoted && word[i] == sign) place = i;
    return place == word.npos;
  });
  return place;
}

std::string plain(std::string_view word) {
  std::string text;
  bool quoted = false;
  for (size_t i = 0; i < word.size(); ++i) {
    if (word[i] == '"')
      quoted = !quoted;
    else if (quoted && word[i] == '\\' && i + 1 < word.size())
      text += word[++i] == 'n' ? '\n' : word[i];
    else
      text += word[i];
  }
  return text;
}

Value constant(std::string_view word) {
  if (word == "true" || word == "false") return word == "true";
  if (auto whole = number<int64_t>(word)) return *whole;
  if (auto real = number<double>(word)) return *real;
  return plain(word);
}

}  // namespace engine::written
