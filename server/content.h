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
  const Json& assetList();                        // assets.json as it is now; null while there is none
  std::string text(std::string_view path) const;  // empty when there is no such file

 private:
  std::filesystem::path find(std::string_view path) const;  // empty when absent, or outside of the folder

  const std::filesystem::path folder_;
  Json assetList_;
  std::filesystem::file_time_type assetListFrom_{};
};

}  // namespace standin
