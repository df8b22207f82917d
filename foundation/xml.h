#pragma once
#include <pugixml.hpp>

#include "engine/std.h"

// Looks up XML nodes and attributes by local name: the name without its namespace prefix, letter case included.
//   XmlUtils::GetNode(document.children(), "feed")
namespace XmlUtils {

using NodeList = pugi::xml_object_range<pugi::xml_node_iterator>;
using AttributeList = pugi::xml_object_range<pugi::xml_attribute_iterator>;

// The first one of that name; an empty node or attribute when there is none.
pugi::xml_node GetNode(const NodeList&, std::string_view localName);
pugi::xml_attribute GetAttribute(const AttributeList&, std::string_view localName);

// All of that name. Nothing, never an empty list, when there is none.
std::optional<std::vector<pugi::xml_node>> GetNodes(const NodeList&, std::string_view localName);

}  // namespace XmlUtils
