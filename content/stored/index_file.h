#pragma once
#include "foundation/json.h"

// Encrypted lists on the device: one JSON object in a file.
namespace IndexFile {

Json::Object FromText(const std::string& encrypted);  // throws when it is no such list

// Nothing when the file is missing, empty or unreadable; the last is logged.
std::optional<Json::Object> Read(const std::string& path);

// Afterwards there is the new file, or after a crash or an error the old one. Throws.
void Write(const std::string& path, const Json::Object&);

}  // namespace IndexFile
