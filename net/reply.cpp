/*
 * Turns the body of a finished transfer into a response and a status on the handle, then delivers
 * it. ReadReply has to run before Dispatch, which works from what the handle holds.
 */
#include "net/reply.h"

#include "foundation/log.h"
#include "net/cipher.h"
#include "net/client.h"
#include "net/commands/account.h"
#include "net/guarded.h"
#include "net/response_code.h"

namespace {

std::optional<std::string> TextOf(std::string_view iv, const std::string& body) {
  if (!Client::isDecrypted) return body;
  try {
    return Cipher::decrypt(iv, body);
  } catch (const std::exception& error) {
    DebugX::LogWarning("CLIENT:{0}", error);
    return std::nullopt;
  }
}

}  // namespace

void ReadReply(NetworkHandler& handler, std::string_view iv, const std::string& body) {
  auto text = TextOf(iv, body);
  // An empty text counts as a failed decryption, so later code sees an ordinary failure with code
  // -2003.
  if (!text || text->empty()) {
    DebugX::LogWarning("CLIENT:DECRIPT_ERROR:MISSMATCH_KEY.(FORCE 2003)");
    handler.response = protocol::Response{ResponseCode::CLIENT_UPDATED, {}, {}};
    handler.status = NetworkHandler::FailedAPI;
    return;
  }
  try {
    handler.response = fromText<std::optional<protocol::Response>>(*text);
    if (!handler.response) throw JsonError("null");
    // The sign decides: 1000 succeeds, -5000 fails, and 0 would succeed.
    handler.status = handler.response->code < 0 ? NetworkHandler::FailedAPI : NetworkHandler::Succeed;
  } catch (const JsonError& error) {
    handler.response.reset();
    handler.status = NetworkHandler::None;
    DebugX::LogError("{0}.{1}: {2} is unreadable", handler.request.clazz, handler.request.method,
                     PlaceOf("reply", error));
  }
}

void Dispatch(const Handle& handle) {
  // Pushes go out even when the request failed, as long as a response was read.
  if (handle->response)
    for (auto& push : handle->response->invoke) Client::invokeListener.notify(push.method, push.paramz, push.method);

  // The handle is captured by value, so the lambda doesn't depend on Dispatch's reference
  // parameter if it runs later.
  Account::ApplyAccessToken([handle](const Handle&) {
    if (handle->isSucceed()) {
      if (handle->request.callback) Guarded(handle->ToString(), [&] { handle->request.callback(handle); });
    } else {
      NetworkHandler::lastErrorCode = handle->code();
      Client::exceptionHandler.notifyAll(handle);
    }
  });
}
