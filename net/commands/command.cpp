#include "net/commands/command.h"

#include "net/ports.h"
#include "net/pushes.h"

Json ICommand::accessToken() { return Client::accessToken.empty() ? Json() : Json(Client::accessToken); }

int16_t ICommand::noticeVersion() { return int16_t(NetPorts::ServerNoticeVersion()); }

Handle ICommand::request(std::string clazz, std::string method, Json::Array paramz, std::function<void(Handle)> handler,
                         CommandOptions options) {
  ListenToPushes();
  NetworkHandler::Request request{.callback = std::move(handler),
                                  .ignoreAsset = options.ignoreAsset,
                                  .clazz = std::move(clazz),
                                  .method = std::move(method),
                                  .paramz = std::move(paramz)};
  return options.front ? Client::requestFront(std::move(request)) : Client::request(std::move(request));
}
