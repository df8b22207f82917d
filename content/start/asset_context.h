#pragma once
#include "foundation/record.h"

// The server's list of assets: where each master table lies, and in which version.
struct AssetContext {
  static constexpr std::string_view CdnAddress = "CdnAddress", AssetPackData = "AssetPackData";
  static constexpr std::string_view NoTables[] = {AssetPackData, "URLs"};  // further entries

  struct Context {
    std::string file;  // an address
    int32_t version = 0;
    static const JsonFields& Fields() {
      static const JsonFields list = jsonFields<Context>({
          {"file",    &Context::file   },
          {"version", &Context::version},
      });
      return list;
    }
  };

  int32_t version = 0;
  std::vector<std::pair<std::string, Context>> context;
  static const JsonFields& Fields() {
    static const JsonFields list = jsonFields<AssetContext>({
        {"version", &AssetContext::version},
        {"context", &AssetContext::context},
    });
    return list;
  }

  const Context* Find(std::string_view name) const {  // null when it isn't listed
    auto found = std::ranges::find(context, name, [](auto& entry) -> std::string_view { return entry.first; });
    return found == context.end() ? nullptr : &found->second;
  }
};
