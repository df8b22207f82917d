#pragma once
#include "engine/std.h"

// What pages and the game tell each other: lists of texts, encrypted under the key of a channel. Pages name channels as
// keys of a link's query.
class WebviewProtocol {
 public:
  using Key = std::function<std::string()>;  // asked at each use
  static constexpr std::string_view defaultChannel = "zv_protocol_unity";

  // Without an action it knows the default channel, whose key the device's library holds.
  static Shared<WebviewProtocol> Create(const std::function<void(WebviewProtocol&)>& setAction = {});

  // Channels without a key speak in the clear.
  void Add(const std::string& name);
  void AddReq(const std::string& name, Key);  // of what pages are told
  void AddRes(const std::string& name, Key);  // of what they say
  void AddReqRes(const std::string& name, const Key& req, const Key& res);
  const std::vector<std::string>& Names() const { return names_; }

  std::string StringArrayToThat(const std::vector<std::string>&, const std::string& name) const;
  // Nothing, with a warning, when it can't be read.
  std::optional<std::vector<std::string>> ThatToStringArray(const std::string& that, const std::string& name) const;

 private:
  using Keys = std::map<std::string, Key, std::less<>>;
  std::vector<std::string> names_;
  Keys req_, res_;
};
