#include "net/commands/platform.h"

Handle Platform::getTimestamp(Reply<int64_t> callback, bool isIgnoreAsset) {
  return send("Platform", "getTimestamp", params(), callback, {.ignoreAsset = isIgnoreAsset});
}

Handle Platform::getClientIP(Reply<std::string> callback) {
  return send("Platform", "getClientIP", params(), callback, {.ignoreAsset = true});
}
