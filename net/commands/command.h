#pragma once
#include "foundation/log.h"
#include "net/client.h"
#include "net/params.h"

template <class... V>
using Reply = Delegate<void(Handle, V...)>;  // what a caller hands over; may be empty

// The same for records that only their owner knows (records_fwd.h): the command is a template, converted where its
// caller includes the record.
template <class... V>
using LateReply = std::type_identity_t<Reply<V...>>;

struct CommandOptions {
  bool ignoreAsset = false;       // also served while the content is outdated
  bool front = false;             // ahead of all that wait
  bool readAfterFailure = false;  // "result" is read whenever present
};

// A new command also needs a line in server/catalogue.txt, a handler, and tests/net/every_command.h. Most are one line:
//   Handle Store::buyCardPack(Reply<std::vector<RecentProvide>> callback, int16_t code) {
//     return send("Store", "buyCardPack", user(code), callback, {.ignoreAsset = true});
//   }
// The arguments' types are the widths that the server expects. One that does more with its reply hands over a handler:
//   return request("Game", "stageStart", user(musicCode), [callback](Handle reply) {
//     auto start = read<std::optional<StageStartResponse>>(reply);
//     ...
//     callback(reply, ...);
//   });
// The handler runs once: on success, and on a failure that the error router leaves to the caller.
class ICommand {  // base of the command groups
 protected:
  // A list travels as its JSON text, an enumeration as its number, an empty optional as null.
  template <class... A>
  static Json::Array params(const A&... arguments) {
    return {ParamOf(arguments)...};
  }
  template <class... A>
  static Json::Array user(const A&... arguments) {  // who asks, then the arguments
    return {Client::userObjectID(), accessToken(), ParamOf(arguments)...};
  }
  static Json accessToken();       // null when there is none
  static int16_t noticeVersion();  // of the server's notices, as most commands send it

  static Handle request(std::string clazz, std::string method, Json::Array paramz, std::function<void(Handle)> handler,
                        CommandOptions = {});

  // Hands on "result" as the type that the callback takes: a record as std::optional, a list as std::vector.
  static Handle send(std::string clazz, std::string method, Json::Array paramz, const Reply<>& callback,
                     CommandOptions options = {}) {
    return request(std::move(clazz), std::move(method), std::move(paramz), callback, options);
  }
  template <class T>
  static Handle send(std::string clazz, std::string method, Json::Array paramz, const Reply<T>& callback,
                     CommandOptions options = {}) {
    return request(
        std::move(clazz), std::move(method), std::move(paramz),
        [callback, options](Handle reply) {
          callback(reply, options.readAfterFailure ? readPresent<T>(reply) : read<T>(reply));
        },
        options);
  }

  // "result", or one member of it. Empty (0, "", no record, no elements) after a failure, when absent, and when it
  // doesn't fit, which is logged.
  template <class T>
  static T read(const Handle& reply, std::string_view member = {}) {
    return reply->isSucceed() ? readPresent<T>(reply, member) : T{};
  }
  template <class T>
  static T readPresent(const Handle& reply, std::string_view member = {}) {  // after a failure, too
    const Json& json = member.empty() ? reply->result() : reply->result()[member];
    if (json.isNull()) return {};
    try {
      return fromJson<T>(json);
    } catch (const JsonError& error) {
      std::string root = member.empty() ? "result" : fmt::format("result.{}", member);
      DebugX::LogError("{0}.{1}: {2} doesn't fit", reply->request.clazz, reply->request.method, PlaceOf(root, error));
      return {};
    }
  }
};
