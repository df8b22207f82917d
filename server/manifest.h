#pragma once
#include "server/world.h"

// What the client reads first.
namespace standin {

constexpr const char* homeAddress = "http://127.0.0.1:8080";  // what all addresses begin with, on whatever port

Json manifest(const Settings&);
std::string manifestText(const Settings&);
bool isManifestPath(std::string_view path);  // "/m/1.0.0.txt", "/m/qa/j_1.0.0.txt", "/m/qa/manifest/1.0.0.txt"

}  // namespace standin
