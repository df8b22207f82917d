#include "server/standin.h"

#include "engine/resources.h"
#include "server/battle/battle.h"
#include "server/pages.h"

namespace standin {

namespace {

std::string cipherKey() {
  auto keys = engine::Resources::text("Data/keys.json");
  // Thrown while the constructor sets up api_, so without the file no server comes up.
  if (!keys) throw std::runtime_error("Data/keys.json is missing");
  auto all = Json::parse(*keys);
  auto* key = all["keylib.key"].as<std::string>();
  return key ? *key : "";
}

HttpReply page(std::string type, std::string body) {
  return {.headers = {{"Content-Type", std::move(type)}}, .body = std::move(body)};
}

}  // namespace

Server::Server(const Options& options)
    : world_(options.content, options.players),
      api_(world_, faults_, log_, cipherKey()),
      http_(options.port, [this](const HttpRequest& request) { return answer(request); }) {
  // The address needs the port, which is known only once http_ exists.
  http_.run([this] {
    world_.address = address();
    addFirstAccounts(world_);
  });
}

std::string Server::address() const { return fmt::format("http://127.0.0.1:{}", http_.port()); }

void Server::fault(const std::string& match, std::string_view kind, int times) {
  http_.run([&] { faults_.add(match, kind, times); });
}

void Server::mend() {
  http_.run([&] { faults_.clear(); });
}

void Server::on(const std::string& group, const std::string& method, World::Handler handler) {
  http_.run([&] { world_.on(group, method, std::move(handler)); });
}

std::vector<Seen> Server::log() {
  std::vector<Seen> copy;
  http_.run([&] { copy = log_; });
  return copy;
}

void Server::run(const std::function<void(World&)>& act) {
  http_.run([&] { act(world_); });
}

std::string Server::mailedCode() {
  std::string code;
  http_.run([&] { code = quarvService_.mails().empty() ? "" : quarvService_.mails().front().code; });
  return code;
}

HttpReply Server::answer(const HttpRequest& request) {
  // Commands, control and battle requests leave before the log and the faults below; api_ was
  // given both to use itself.
  if (request.path == "/api" && request.method == "POST") return api_.answer(request);
  if (request.path.starts_with("/control/")) return control(request);
  if (auto reply = world_.battle->answer(request)) return *reply;

  log_.push_back({request.path});
  auto fault = faults_.next(request.path);
  // The tokens end before the request is served, so this very request already meets them as
  // expired.
  if (fault && fault->kind == "expire") quarvService_.endTokens(world_, request);
  HttpReply reply;
  // A refused request never reaches file, so it changes nothing there; "norange" is served, but
  // without ranges.
  if (!fault || fault->kind != "refused") reply = file(request, !fault || fault->kind != "norange");
  if (fault) fault->spoil(reply);
  reply.headOnly = request.method == "HEAD";
  return reply;
}

HttpReply Server::file(const HttpRequest& request, bool takesRanges) {
  std::string_view path = request.path;
  if (path.starts_with("/cloud-messaging/") && request.method == "POST") {
    world_.pushServer.push_back(fmt::format("{} {}", path, request.body));
    return {};
  }
  if (path == "/add" && request.method == "POST") {
    world_.statistics.push_back(request.body);
    return {};
  }
  if (path.starts_with("/queue/")) return loginQueue_.answer(request, world_.settings.queueAhead);
  if (path.starts_with("/account")) return quarvService_.answer(world_, request);
  // The order matters: the routes above take other methods too, while all below only read.
  if (request.method != "GET" && request.method != "HEAD") return {.status = 405};
  if (path == "/mail") return page("text/html; charset=utf-8", quarvService_.mailPage(languageOf(request)));
  // "/content/a/b.png" is looked up as "a/b.png", but "/ranking/x" as "ranking/x", with its
  // folder.
  if (path.starts_with("/content/")) return world_.content.serve(path.substr(9), request, takesRanges);
  if (path.starts_with("/ranking/")) return world_.content.serve(path.substr(1), request, takesRanges);
  if (auto text = webPage(path, languageOf(request), cipherKey())) return page("text/html; charset=utf-8", *text);
  if (isManifestPath(path)) return page("text/plain; charset=utf-8", manifestText(world_.settings));
  return {.status = 404};
}

}  // namespace standin
