#include "app/link_parts.h"

#include "foundation/string.h"

namespace {

std::string Lower(std::string_view text) {
  std::string lower(text);
  for (char& c : lower) c = char(std::tolower(static_cast<unsigned char>(c)));
  return lower;
}

}  // namespace

LinkParts LinkParts::Of(const std::string& link) {
  auto colon = link.find(':');
  if (colon == std::string::npos) return {};
  auto rest = std::string_view(link).substr(colon + 1);
  rest = rest.substr(0, rest.find('#'));
  while (rest.starts_with('/')) rest.remove_prefix(1);
  auto query = rest.find('?');
  auto host = rest.substr(0, std::min(query, rest.find('/')));
  return {Lower(link.substr(0, colon)), Lower(host),
          query == std::string::npos ? "" : StringExtension::RemoveInPlaceCharArray(rest.substr(query))};
}
