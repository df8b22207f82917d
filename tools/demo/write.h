#pragma once
#include "tools/demo/world.h"

// Puts a world into a folder, as the content server gives it out and the game ships it.
namespace demo {

// A master table as it is downloaded: what ParseMasterTable of data/master_table.h reads.
std::string masterTableFile(const RecordTable&, const RecordTable::Records&);

// All tables, files, world.json (the rows in clear), assets.json (what the game may download) and shipped/. Written
// over an older world, only what has changed gets a new version, and files that are there already aren't made again.
void writeWorld(const World&, const std::filesystem::path& folder);

}  // namespace demo
