#pragma once
#include "foundation/json.h"

// What catalogue.txt says of the commands.
namespace standin {

struct Form {
  std::vector<std::string> parameters;  // "id", "token", "i16", "i32?", "list<i64>"
  std::optional<bool> ignoresAsset;     // empty: either
  std::string result;                   // "object", "array", "integer", "text", "none"

  bool namesPlayer() const;
  std::string misfit(const Json::Array& given, bool ignoresAsset) const;  // what doesn't fit, without its value
};

using Catalogue = std::map<std::string, std::vector<Form>>;  // by "Store.buyCardPack"
Catalogue readCatalogue();

}  // namespace standin
