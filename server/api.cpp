#include "server/api.h"

#include "engine/app.h"
#include "server/manifest.h"

namespace standin {

namespace {

constexpr std::string_view apiVersion = "8";
constexpr size_t keptReplies = 64;  // of each player

enum Refusal {
  Maintenance = -1008,
  OldClient = -2003,
  OldAssets = -2002,
  BadToken = -3000,
  OtherDevice = -3009,
  Unknown = -1,
};

const std::string& header(const HttpRequest& request, const std::string& name) {
  static const std::string none;
  auto value = request.header("x-vimbrel-" + name);
  return value ? *value : none;
}

bool hasGoodHeaders(const HttpRequest& request) {
  auto consistsOf = [](const std::string& text, char first, char last) {
    return std::all_of(text.begin(), text.end(), [=](char c) { return c >= first && c <= last; });
  };
  auto isNumber = [&](const std::string& text) {
    return !text.empty() && text.size() < 10 && consistsOf(text, '0', '9');
  };
  auto &vector = header(request, "aes-iv"), &ignores = header(request, "asset-ignore");
  return vector.size() == 16 && consistsOf(vector, 'A', 'Z') && isNumber(header(request, "api-version")) &&
         isNumber(header(request, "asset-version")) && (ignores == "true" || ignores == "false") &&
         !request.header("x-vimbrel-class-version");
}

bool ignoresAsset(const HttpRequest& request) { return header(request, "asset-ignore") == "true"; }

std::string keyOf(const HttpRequest& request) { return header(request, "aes-iv") + request.body; }

bool isTester(const World& world, const std::string& peer) {
  auto testers = manifest(world.settings)["TesterIp"];
  auto list = testers.as<Json::Array>();
  return list && std::find(list->begin(), list->end(), Json(peer)) != list->end();
}

bool hasOldAssets(World& world, const HttpRequest& request) {
  auto newest = world.content.assetList()["version"].as<int64_t>();
  return newest && !ignoresAsset(request) && std::stol(header(request, "asset-version")) < *newest;
}

Json neutralResult(std::string_view shape, World& world) {
  if (shape == "object") return Json::Object{};
  if (shape == "array") return Json::Array{};
  if (shape == "integer") return world.players.nextNumber();
  if (shape == "text") return "";
  return nullptr;
}

// The token names the player. The change to a new one is told with either, and at the first sign-in before the client
// knows its number.
int refusalOfToken(std::string_view command, const Json::Array& params, const Player* asks) {  // 0: none
  if (!asks) return BadToken;
  if (command == "Account.applyAccessToken") return 0;
  auto token = std::ranges::find(asks->tokens, params[1], [](auto& each) { return Json(each.text); });
  if (token == asks->tokens.end() || params[0] != Json(asks->objectID)) return BadToken;
  if (token->isReplaced) return OtherDevice;
  return token->ended ? BadToken : 0;
}

Answer wantedAnswer(const Fault& fault) {
  Answer answer{.code = int(fault.number)};
  if (fault.detail.empty()) return answer;
  const auto more = Json::parse(fault.detail);
  answer.result = more["result"];
  if (auto pushes = more["invoke"].as<Json::Array>())
    for (auto& push : *pushes) answer.push(*push["method"].as<std::string>(), *push["params"].as<Json::Array>());
  return answer;
}

}  // namespace

HttpReply Api::answer(const HttpRequest& request) {
  auto call = read(request);
  if (!call) return {.status = 400};
  log_.push_back({call->command, running_.use_count() > 1, replies_.contains(keyOf(request))});

  auto fault = faults_.next(request.path, call->command);
  HttpReply reply;
  if (!fault || fault->isCarriedOut()) reply.body = encrypted(*call, replyTo(*call, fault), fault);
  if (fault) fault->spoil(reply);
  reply.running = running_;
  return reply;
}

// Empty when no client would send it.
std::optional<Api::Call> Api::read(const HttpRequest& request) const try {
  if (!hasGoodHeaders(request)) return {};
  auto text = cipher_.decrypt(header(request, "aes-iv"), request.body);
  if (!text) return {};
  const auto envelope = Json::parse(*text);
  auto group = envelope["class"].as<std::string>(), method = envelope["method"].as<std::string>();
  auto params = envelope["params"].as<Json::Array>();
  if (!group || !method || !params) return {};
  static const std::vector<Form> none;
  auto command = *group + "." + *method;
  auto known = catalogue_.find(command);
  return Call{command, *params, request, known == catalogue_.end() ? none : known->second};
} catch (const JsonError&) {
  return {};
}

std::string Api::replyTo(const Call& call, const std::optional<Fault>& fault) {
  // A resent request isn't looked at again: its token may have ended meanwhile, and then it would be bought twice.
  auto key = keyOf(call.request);
  if (auto kept = replies_.find(key); kept != replies_.end()) return kept->second;

  auto asks = whoAsks(call);
  auto id = asks ? asks->objectID : 0;  // the command may remove the player
  if (fault && fault->kind == "expire")
    if (auto ends = fault->number ? world_.players.find(fault->number) : asks) ends->endTokens();
  auto pushes = asks ? std::exchange(asks->pushes, {}) : Pushes();
  auto answer = fault && fault->kind == "code" ? wantedAnswer(*fault) : carryOut(call, asks);
  std::move(pushes.begin(), pushes.end(), std::back_inserter(answer.pushes));
  world_.players.save();

  auto& keys = kept_[id];
  if (keys.size() == keptReplies) {
    replies_.erase(keys.front());
    keys.pop_front();
  }
  keys.push_back(key);
  return replies_[key] = answer.text();
}

Player* Api::whoAsks(const Call& call) {
  auto token = call.needsToken() ? call.params[1].as<std::string>() : nullptr;
  return token ? world_.players.holderOf(*token) : nullptr;
}

// 0: none.
int Api::refusal(const Call& call, const Player* asks) {
  bool isForTesters = world_.settings.maintenance && call.command != "Platform.getClientIP";
  if (isForTesters && !isTester(world_, call.request.peer)) return Maintenance;
  if (header(call.request, "api-version") != apiVersion) return OldClient;
  if (hasOldAssets(world_, call.request)) return OldAssets;
  return call.needsToken() ? refusalOfToken(call.command, call.params, asks) : 0;
}

Answer Api::carryOut(const Call& call, Player* asks) {
  if (int code = refusal(call, asks)) return {.code = code};

  std::string trouble = call.forms.empty() ? "no such command" : "";
  for (auto& form : call.forms) {
    if (auto misfit = form.misfit(call.params, ignoresAsset(call.request)); !misfit.empty()) {
      trouble += (trouble.empty() ? "" : ", or ") + misfit;
      continue;
    }
    Answer answer{.result = neutralResult(form.result, world_)};
    Player nobody;
    Arguments given(std::span(call.params).subspan(call.needsToken() ? 2 : 0), call.request.peer);
    if (auto handler = world_.handler(call.command)) (*handler)(asks ? *asks : nobody, given, answer);
    return answer;
  }
  engine::Log::write(engine::LogLevel::Warning, fmt::format("stand-in server: {}: {}", call.command, trouble));
  return {.code = Unknown};
}

std::string Api::encrypted(const Call& call, std::string text, const std::optional<Fault>& fault) const {
  auto spoilt = fault && fault->kind == "garble" ? fault->detail : "";
  if (spoilt == "json") text = "no JSON";
  if (spoilt == "null") text = "null";
  if (spoilt == "empty") text = "";
  if (spoilt == "base64") return "*" + text;
  if (world_.settings.plainReplies) return text;
  auto& vector = header(call.request, "aes-iv");
  if (spoilt != "key") return cipher_.encrypt(vector, text);
  // One wrong key in 256 gives something that looks whole.
  for (Cipher other = cipher_;; ++other.key[0])
    if (auto body = other.encrypt(vector, text); !cipher_.decrypt(vector, body)) return body;
}

}  // namespace standin
