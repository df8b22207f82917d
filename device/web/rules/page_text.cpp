#include "device/web/rules/page_text.h"

#include "foundation/string.h"
#include "foundation/uri.h"

namespace {

std::string Lower(std::string_view text) {
  std::string lower(text);
  for (char& c : lower) c = char(std::tolower(static_cast<unsigned char>(c)));
  return lower;
}

struct Entity {
  std::string_view name, text;
};
constexpr Entity entities[] = {
    {"amp",    "&" },
    {"lt",     "<" },
    {"gt",     ">" },
    {"quot",   "\""},
    {"nbsp",   " " },
    {"copy",   "©" },
    {"hellip", "…" },
};

std::string Decoded(std::string_view text) {
  std::string out;
  for (size_t i = 0; i < text.size(); ++i) {
    size_t end = text[i] == '&' ? text.find(';', i) : text.npos;
    if (end == text.npos || end - i > 9) {
      out += text[i];
      continue;
    }
    auto name = text.substr(i + 1, end - i - 1);
    if (auto known = std::ranges::find(entities, name, &Entity::name); known != std::end(entities)) {
      out += known->text;
    } else if (auto code = name.starts_with('#') ? StringExtension::TryParse<uint32_t>(name.substr(1)) : std::nullopt) {
      char32_t character = *code < 0x110000 ? char32_t(*code) : U'\uFFFD';
      std::u16string units;
      if (character > 0xFFFF) {
        units += char16_t(0xD800 + ((character - 0x10000) >> 10));
        units += char16_t(0xDC00 + ((character - 0x10000) & 0x3FF));
      } else {
        units += char16_t(character);
      }
      out += ToUtf8(units);
    } else {
      out += text[i];
      continue;
    }
    i = end;
  }
  return out;
}

std::string OneSpaced(std::string_view text) {
  std::string out;
  for (char c : text) {
    bool isSpace = std::isspace(static_cast<unsigned char>(c));
    if (!isSpace) out += c;
    if (isSpace && !out.empty() && out.back() != ' ') out += ' ';
  }
  while (out.ends_with(' ')) out.pop_back();
  return out;
}

std::string Attribute(std::string_view tag, std::string_view name) {
  auto lower = Lower(tag);
  size_t at = lower.find(fmt::format(" {}=", name));
  if (at == lower.npos) return "";
  auto rest = tag.substr(at + name.size() + 2);
  char quote = rest.starts_with('"') || rest.starts_with('\'') ? rest[0] : ' ';
  if (quote != ' ') rest.remove_prefix(1);
  return Decoded(rest.substr(0, rest.find(quote)));
}

class Reader {
 public:
  PageText Read(std::string_view html) {
    while (!html.empty()) {
      size_t tag = std::min(html.find('<'), html.size());
      text_ += html.substr(0, tag);
      html.remove_prefix(tag);
      if (html.empty()) break;
      bool isComment = html.starts_with("<!--");
      size_t end = isComment ? html.find("-->") : html.find('>');
      if (end == html.npos) break;  // cut off: what stands before it counts
      if (!isComment)
        html = Skipped(Take(html.substr(1, end - 1)), html.substr(end + 1));
      else
        html.remove_prefix(end + 3);
    }
    EndBlock();
    return std::move(page_);
  }

 private:
  PageText page_;
  std::string text_, link_;
  bool isHeading_ = false;

  void EndBlock() {
    auto text = OneSpaced(Decoded(std::exchange(text_, "")));
    if (!text.empty()) page_.blocks.push_back({text, link_, isHeading_});
  }

  // The name of the tag.
  std::string Take(std::string_view tag) {
    auto name = Lower(tag.substr(0, tag.find_first_of(" \t\r\n/", 1)));
    static const std::set<std::string, std::less<>> inlined{"b", "i", "u", "em", "strong", "span", "font", "small"};
    if (inlined.contains(name.starts_with('/') ? name.substr(1) : name)) return name;
    if (name == "/title") {
      page_.title = OneSpaced(Decoded(std::exchange(text_, "")));
      return name;
    }
    EndBlock();
    if (name == "a") link_ = Attribute(tag, "href");
    if (name == "/a") link_.clear();
    if (name.size() == 2 && name[0] == 'h' && std::isdigit(name[1])) isHeading_ = true;
    if (name.size() == 3 && name.starts_with("/h") && std::isdigit(name[2])) isHeading_ = false;
    return name;
  }

  // Nobody reads scripts and styles.
  static std::string_view Skipped(const std::string& tag, std::string_view rest) {
    if (tag != "script" && tag != "style") return rest;
    size_t end = Lower(rest).find("</" + tag);
    return end == std::string::npos ? std::string_view() : rest.substr(end);
  }
};

}  // namespace

PageText ReadPage(std::string_view html) { return Reader().Read(html); }

std::string ResolveLink(std::string_view base, std::string_view link) {
  if (link.find(':') < link.find_first_of("/?#")) return std::string(link);  // has a scheme
  size_t host = base.find("://");
  size_t path = host == base.npos ? base.npos : std::min(base.find_first_of("/?#", host + 3), base.size());
  if (path == base.npos) return std::string(link);
  if (link.starts_with("//")) return fmt::format("{}{}", base.substr(0, host + 1), link);
  if (link.starts_with('/')) return fmt::format("{}{}", base.substr(0, path), link);
  auto page = base.substr(0, std::min(base.find_first_of("?#"), base.size()));
  if (link.starts_with('?') || link.empty()) return fmt::format("{}{}", page, link);
  size_t folder = page.rfind('/');
  return folder < path ? fmt::format("{}/{}", page, link) : fmt::format("{}{}", page.substr(0, folder + 1), link);
}

std::string WithoutLogin(std::string_view url) {
  auto head = UriQuery::ExtractHeadText(url);
  auto query = UriQuery::ExtractQueryText(url).value_or("");
  std::string kept;
  for (auto piece : StringExtension::Split(query, "&"))
    if (!piece.empty() && !piece.starts_with("req=")) kept += fmt::format("{}{}", kept.empty() ? '?' : '&', piece);
  return head + kept;
}
