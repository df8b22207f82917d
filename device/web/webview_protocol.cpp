#include "device/web/webview_protocol.h"

#include "engine/web.h"
#include "foundation/json.h"
#include "foundation/log.h"
#include "foundation/string.h"
#include "net/aes.h"
#include "net/ports.h"

namespace {

constexpr int32_t keyNumber = 3549345, keySize = 64;  // in the device's key library

std::string Transformed(std::string bytes, const WebviewProtocol::Key& key, bool encrypts) {
  return AesTransform(AesTransform::ECB, key(), encrypts)(std::move(bytes));
}

}  // namespace

Shared<WebviewProtocol> WebviewProtocol::Create(const std::function<void(WebviewProtocol&)>& setAction) {
  auto protocol = std::make_shared<WebviewProtocol>();
  Key key = [] { return NetPorts::CopyStringManaged(keyNumber, keySize); };
  if (setAction)
    setAction(*protocol);
  else
    protocol->AddReqRes(std::string(defaultChannel), key, key);
  return protocol;
}

void WebviewProtocol::Add(const std::string& name) {
  if (std::ranges::find(names_, name) == names_.end()) names_.push_back(name);
}
void WebviewProtocol::AddReq(const std::string& name, Key key) {
  Add(name);
  req_[name] = std::move(key);
}
void WebviewProtocol::AddRes(const std::string& name, Key key) {
  Add(name);
  res_[name] = std::move(key);
}
void WebviewProtocol::AddReqRes(const std::string& name, const Key& req, const Key& res) {
  AddReq(name, req);
  AddRes(name, res);
}

std::string WebviewProtocol::StringArrayToThat(const std::vector<std::string>& texts, const std::string& name) const {
  auto json = Json(Json::Array(texts.begin(), texts.end())).text();
  auto key = req_.find(name);
  return encodeUrl(ToBase64(key == req_.end() ? json : Transformed(std::move(json), key->second, true)));
}

std::optional<std::vector<std::string>> WebviewProtocol::ThatToStringArray(const std::string& that,
                                                                           const std::string& name) const {
  try {
    auto bytes = FromBase64(decodeUrl(that));
    auto key = res_.find(name);
    if (key != res_.end()) bytes = Transformed(std::move(bytes), key->second, false);
    auto json = Json::parse(bytes);
    std::vector<std::string> texts;
    if (!json.as<Json::Array>()) throw std::invalid_argument("it is no list");
    for (auto& text : *json.as<Json::Array>()) {
      if (!text.as<std::string>()) throw std::invalid_argument("not all of it is text");
      texts.push_back(*text.as<std::string>());
    }
    return texts;
  } catch (const std::exception& e) {
    DebugX::LogWarning("CallFromJS Fail : {0}", e.what());
    return std::nullopt;
  }
}
