#include "net/commands/platform.h"

Handle Platform::getTimestamp(Reply<int64_t> callback, bool isIgnoreAsset) {
  return send("Platform", "getTimestamp", params(), callback, {.ignoreAsset = isIgnoreAsset});
}

Handle Platform::getClientIP(Reply<std::string> callback) {
  return send("Platform", "getClientIP", params(), callback, {.ignoreAsset = true});
}

Handle Platform::getRegion(Reply<std::string, bool> callback) {
  auto onReply = [callback](const Handle& reply) {
    callback(reply, reply->isSucceed() ? read<std::string>(reply, "region") : "KR", read<bool>(reply, "isStreaming"));
  };
  return request("Platform", "getRegion", params(), onReply, {.ignoreAsset = true});
}
