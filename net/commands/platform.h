#pragma once
#include "net/commands/command.h"
#include "net/records_fwd.h"

// What the server tells to everybody: no identifier, no token.
class Platform : public ICommand {
 public:
  static Handle getTimestamp(Reply<int64_t> callback, bool isIgnoreAsset);  // its clock, in milliseconds
  static Handle getClientIP(Reply<std::string> callback);                   // this device's address, as it sees it
  static Handle getRegion(Reply<std::string, bool> callback);  // "KR"; are songs fetched anew before each play?

  // Offers the content that belongs to that version (-1: the one that the device has). When the callback takes it, its
  // version becomes the device's.
  template <class Info>
  using OnInstallAsset = Delegate<bool(Handle, std::optional<Info>)>;
  template <class Info = AssetContext>
  static Handle checkAssetBundle(std::type_identity_t<OnInstallAsset<Info>> callback,
                                 int32_t clientAssetBundleVersion) {
    if (clientAssetBundleVersion == -1) clientAssetBundleVersion = Client::assetVersion();
    auto onReply = [callback](const Handle& reply) {
      auto offered = read<std::optional<Info>>(reply);
      if (callback(reply, offered) && offered) Client::setAssetVersion(offered->version);
    };
    return request("Platform", "checkAssetBundle", params(clientAssetBundleVersion), onReply, {.ignoreAsset = true});
  }
};
