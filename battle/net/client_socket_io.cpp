/*
 * Opens one socket line, hands each received event to the handler registered under its name, and
 * tells the owner through three callbacks how the line fares. Connect stores those callbacks, and
 * the line's own handlers look them up when something happens, so a later Connect can replace
 * them. OnDisconnected clears them all before it tells the owner. The static functions give
 * refusals and failures the one JSON form in which they are passed on.
 */
#include "battle/net/client_socket_io.h"

#include "device/platform/platform.h"
#include "foundation/log.h"
#include "foundation/system.h"
#include "net/error_router.h"

void ClientSocketIO::Connect(const std::string& url, const Events& events, Callback connected, Callback disconnected,
                             OnError failed) {
  bool isUsable = socketManager_ && socketManager_->IsOpen() && NetworkStatusCheck::CheckStatus();
  // A line that is still open but has no network under it counts as unusable too: it is closed
  // here and opened anew below.
  if (socketManager_ && !isUsable) {  // nobody hears of its end
    disconnected_ = nullptr;
    socketManager_->Close();
  }
  connected_ = std::move(connected);
  disconnected_ = std::move(disconnected);
  failed_ = std::move(failed);
  // The open line keeps its URL and the event handlers it was opened with; only the three
  // callbacks are new.
  if (isUsable) {
    isActive_ = true;
    return connected_();
  }
  url_ = url;
  SocketIo::Events handlers{.connected =
                                [this] {
                                  isActive_ = true;
                                  if (connected_) connected_();
                                },
                            .disconnected = [this] { OnDisconnected(); },
                            .failed =
                                [this](const std::string& why) {
                                  DebugX::LogWarning("{0} can't be reached: {1}", name_, why);
                                  socketManager_ = nullptr;
                                  // The copy keeps the callback alive while it runs, even if the
                                  // call replaces failed_.
                                  if (auto tell = failed_) tell(why);
                                },
                            .received =
                                [events](const std::string& name, const Json& argument) {
                                  // The first entry with the name is taken; events nobody
                                  // registered for are dropped.
                                  auto handler = std::ranges::find(events, name, &Events::value_type::first);
                                  if (handler != events.end()) handler->second(argument);
                                }};
  socketManager_ = SocketIo::Open(url + "/socket.io/", std::move(handlers), Transport);
}

// The owner may drop this object as soon as it hears of the end.
void ClientSocketIO::OnDisconnected() {
  isActive_ = false;
  socketManager_ = nullptr;
  connected_ = nullptr;
  failed_ = nullptr;
  // Moved into a local, the callback survives the end of this object, and no member may be touched
  // after the call.
  if (auto tell = std::exchange(disconnected_, nullptr)) tell();
}

void ClientSocketIO::Disconnect() {
  isActive_ = false;
  // Should the end be reported during Close, OnDisconnected empties socketManager_; the copy keeps
  // the manager alive until Close returns.
  if (auto manager = socketManager_) manager->Close();
}

void ClientSocketIO::RequestText(std::string_view protocol, std::string_view json) const {
  // Without a line the text is dropped silently, so callers check IsActive first.
  if (socketManager_) socketManager_->Emit(protocol, json);
}

const Json* ClientSocketIO::ConvertResponse(const Json& argument) {
  return argument.as<Json::Object>() ? &argument : nullptr;
}
const Json* ClientSocketIO::ConvertResponseWithLog(const Json& argument, std::string& log) {
  auto* converted = ConvertResponse(argument);
  log = converted ? converted->text() : "null";
  return converted;
}

Json ClientSocketIO::CreateClientRejectData(int32_t code, std::string_view event, bool disconnect,
                                            std::string_view message) {
  return Json::Object{
      {"code",          code                                   },
      {"event",         event                                  },
      {"disconnect",    disconnect                             },
      {"message",       message                                },
      {"customMessage", ApiExceptControl::Except_SocketIO(code)}
  };
}

Json ClientSocketIO::RejectDataOf(const Json& received) {
  // What isn't an object is replaced by an empty one, so the fields below can be set in any case.
  auto reject = received.as<Json::Object>() ? received : Json(Json::Object{});
  auto* given = reject["code"].as<int64_t>();
  int32_t code = given ? int32_t(*given) : 0;
  // The whole received text goes into "message" in place of the server's own, so the log shows all
  // that was sent.
  auto text = received.text();
  reject["message"] = text;
  reject["customMessage"] = ApiExceptControl::Except_SocketIO(code);
  return reject;
}
