#include <boost/property_tree/json_parser.hpp>

#include "engine/core.h"

namespace engine {

namespace {

using Settings = std::map<std::string, std::string, std::less<>>;
std::optional<Settings> read;  // from the file, at the first question

Settings readFile() {
  Settings settings;
  auto text = Resources::text("Data/settings.json");
  if (!text) return settings;
  std::istringstream in(*text);
  try {
    boost::property_tree::ptree tree;
    read_json(in, tree);
    for (auto& [name, value] : tree) settings[name] = value.data();
  } catch (const boost::property_tree::json_parser_error& e) {
    Log::write(LogLevel::Error, fmt::format("Data/settings.json, line {}: {}", e.line(), e.message()));
  }
  return settings;
}

At reset{At::Reset, 0, [] { read.reset(); }};

}  // namespace

std::string setting(std::string_view name, std::string_view otherwise) {
  auto& given = Core::options().settings;
  if (auto found = given.find(std::string(name)); found != given.end()) return found->second;
  if (!read) read = readFile();
  auto found = read->find(name);
  return found == read->end() ? std::string(otherwise) : found->second;
}

}  // namespace engine
