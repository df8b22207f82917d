#pragma once
#include <fstream>

#include "content/pending.h"
#include "data/contents.h"
#include "data/records/all.h"
#include "net/client.h"
#include "server/standin.h"

// The tables of the demo content, open without a download as long as this lives. Each has rows of its own, so that a
// test may change them.
struct DemoTables {
  static std::filesystem::path folder() { return Paths::build() / "demo"; }

  explicit DemoTables(standin::Server& server) {
    static const auto texts = [] {
      std::ifstream file(folder() / "world.json");
      if (!file) throw std::runtime_error("there is no demo content: run build/demogen");
      auto world = Json::parse(std::string(std::istreambuf_iterator(file), {}));
      std::vector<std::pair<const RecordTable*, std::string>> all;
      for (auto& table : RecordTables()) all.emplace_back(&table, world[table.name].text());
      return all;
    }();
    for (auto& [table, text] : texts) table->Open(table->Read(text));
    OpenAssetContents();
    server.run(
        [](auto& world) { Client::setAssetVersion(int32_t(standin::numberOf(world.content.assetList()["version"]))); });
  }
  DemoTables(const DemoTables&) = delete;
  ~DemoTables() {
    AssetControl::ClearDownloadPaths();  // what they need lies in the home of this test
    CloseAssetContents();
    CloseAssetStorages();
  }
};
