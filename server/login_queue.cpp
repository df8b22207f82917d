#include "server/login_queue.h"

#include "engine/app.h"
#include "engine/resources.h"
#include "foundation/json.h"

namespace standin {

namespace {

constexpr int64_t perSecond = 4;  // players who are let in

// What the client ships: its servers' names, and the form of the answer that it asks for.
const Json& keyVault() {
  static const auto vault = Json::parse(engine::Resources::text("Data/KeyVaultData.json").value_or("null"));
  return vault;
}

bool isServer(std::string_view name) {
  auto servers = keyVault()["serverSetting"]["serverList"].as<Json::Array>();
  return servers && std::ranges::any_of(*servers, [&](const Json& server) {
           auto known = server["name"].as<std::string>();
           return known &&
                  std::ranges::equal(*known, name, [](char a, char b) { return std::toupper(uint8_t(a)) == b; });
         });
}

HttpReply refused(int status, const HttpRequest& request, std::string_view why) {
  engine::Log::write(engine::LogLevel::Error, fmt::format("login queue: {}: {}", request.path, why));
  return {.status = status};
}

std::optional<Json> objectIn(const std::string& body) try {
  auto json = Json::parse(body);
  return json.as<Json::Object>() ? std::optional(std::move(json)) : std::nullopt;
} catch (const JsonError&) {
  return {};
}

}  // namespace

HttpReply LoginQueue::answer(const HttpRequest& request, int32_t ahead) {
  std::string_view enter = "/queue/enter/", leave = "/queue/leave/", path = request.path;
  bool enters = path.starts_with(enter);
  if (!enters && !path.starts_with(leave)) return refused(404, request, "no such address");
  if (!isServer(path.substr(enter.size()))) return refused(404, request, "no such server");
  if (request.method != "POST") return refused(405, request, "it is posted");
  auto accept = request.header("accept");
  if (!accept || Json(*accept) != keyVault()["etcData"]["sequentialRequestHeader"])
    return refused(400, request, "another form of answer is asked for");
  auto body = objectIn(request.body);
  if (!body) return refused(400, request, "the body is no JSON object");

  Json reply = Json::Object{};
  if (enters) {
    if (*body != reply) return refused(400, request, "the body isn't {}");
    tickets_.insert(++lastTicket_);
    reply["id"] = lastTicket_;
    reply["wait_milliseconds"] = ahead * int64_t(1000) / perSecond;
    reply["count"] = ahead;
  } else {
    auto ticket = (*body)["id"].as<int64_t>();
    if (!ticket) return refused(400, request, "the body names no ticket");
    if (!tickets_.erase(*ticket)) return refused(404, request, "no such ticket");
  }
  return {.headers = {{"Content-Type", "application/json"}}, .body = reply.text()};
}

}  // namespace standin
