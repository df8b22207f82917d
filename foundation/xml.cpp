/*
 * Goes through the given nodes or attributes in their order and compares names without regard to
 * the namespace prefix.
 */
#include "foundation/xml.h"

namespace {

// "media:title" matches "title", but not "media:title", as only the stored name loses its prefix.
// An empty localName is refused, or it would match nodes without a name, such as text.
bool isNamed(std::string_view name, std::string_view localName) {
  return !localName.empty() && name.substr(name.find(':') + 1) == localName;  // without a prefix, npos + 1 is 0
}

}  // namespace

pugi::xml_node XmlUtils::GetNode(const NodeList& nodes, std::string_view localName) {
  for (auto node : nodes)
    if (isNamed(node.name(), localName)) return node;
  return {};
}

pugi::xml_attribute XmlUtils::GetAttribute(const AttributeList& attributes, std::string_view localName) {
  for (auto attribute : attributes)
    if (isNamed(attribute.name(), localName)) return attribute;
  return {};
}

std::optional<std::vector<pugi::xml_node>> XmlUtils::GetNodes(const NodeList& nodes, std::string_view localName) {
  std::vector<pugi::xml_node> named;
  for (auto node : nodes)
    if (isNamed(node.name(), localName)) named.push_back(node);
  if (named.empty()) return {};
  return named;
}
