#pragma once
#include "foundation/json.h"
#include "server/http.h"

// The files that the game downloads.
namespace standin {

class Content {
 public:
  explicit Content(std::filesystem::path folder) : folder_(std::move(folder)) {}  // may be empty: then there are none

  // The path is one below the folder. Of "a/b.png?v=7" the file "a/b.png@v=7" is meant when it exists.
  HttpReply serve(std::string_view path, const HttpRequest&, bool takesRanges = true) const;
  const Json& assetList() { return read(assetList_); }  // assets.json as it is now; null while there is none
  Json json(std::string_view path) const;               // a JSON file; null while there is none
  // Of a master table, from world.json: {"CardData": [...], ...}. Empty while there are none.
  const Json::Array& rows(std::string_view table);
  const Json& row(std::string_view table, int64_t code);  // null when absent

 private:
  std::filesystem::path find(std::string_view path) const;  // empty when absent, or outside of the folder

  struct JsonFile {
    std::string name;
    Json content{};
    std::filesystem::file_time_type written{};
    std::vector<Json> former{};  // whoever reads its rows just now keeps them
  };
  const Json& read(JsonFile&) const;  // again when it has changed

  const std::filesystem::path folder_;
  JsonFile assetList_{"assets.json"}, world_{"world.json"};
  struct Index {  // of one table, until the file changes
    std::filesystem::file_time_type written;
    std::unordered_map<int64_t, const Json*> rows;
  };
  std::map<std::string, Index, std::less<>> indexes_;
};

}  // namespace standin
