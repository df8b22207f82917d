#include "server/battle/engine_io.h"

#include "engine/app.h"
#include "server/cipher.h"

namespace standin {

namespace {

constexpr int64_t pingInterval = 5000, pingTimeout = 12'000;  // milliseconds
constexpr char between = '\x1e';                              // the packets of one body

std::string valueIn(std::string_view query, std::string_view name) {
  for (size_t at = 0; at < query.size();) {
    auto end = std::min(query.find('&', at), query.size());
    auto pair = query.substr(at, end - at);
    if (pair.starts_with(name) && pair.substr(name.size()).starts_with('='))
      return std::string(pair.substr(name.size() + 1));
    at = end + 1;
  }
  return "";
}

HttpReply refused(int code, std::string_view message) {
  return {
      .status = 400, .body = Json(Json::Object{{"code", code}, {"message", message}}
           ).text()
  };
}

}  // namespace

HttpReply Lines::answer(const HttpRequest& request, int64_t now, bool offersWebSocket) {
  now_ = now;
  auto name = valueIn(request.query, "sid");
  if (valueIn(request.query, "EIO") != "4") return refused(5, "Unsupported protocol version");
  if (name.empty()) return greet(offersWebSocket);
  auto found = lines_.find(name);
  if (found == lines_.end()) return refused(1, "Session ID unknown");
  if (valueIn(request.query, "transport") == "websocket") return upgrade(name);
  if (found->second.isSilent) return {.keptUntil = forEver};

  found->second.heardAt = now;
  if (request.method == "GET") return {.body = news(found->second)};
  for (std::string_view body = request.body; !body.empty();) {
    auto end = std::min(body.find(between), body.size());
    take(name, body.substr(0, end));
    body.remove_prefix(std::min(end + 1, body.size()));
  }
  return {.body = "ok"};
}

HttpReply Lines::greet(bool offersWebSocket) {
  auto name = randomText(10);
  auto& line = lines_[name];
  line.heardAt = line.pingedAt = now_;
  Json::Array upgrades;
  if (offersWebSocket) upgrades.push_back("websocket");
  Json handshake = Json::Object{
      {"sid",          name               },
      {"upgrades",     std::move(upgrades)},
      {"pingInterval", pingInterval       },
      {"pingTimeout",  pingTimeout        },
      {"maxPayload",   1'000'000          }
  };
  return {.body = "0" + handshake.text()};
}

HttpReply Lines::upgrade(const std::string& name) {
  HttpReply reply;
  reply.upgrade = [this, name](std::shared_ptr<TextLine> socket) {
    auto found = lines_.find(name);
    if (found == lines_.end()) return socket->close();
    found->second.socket = socket;
    socket->received = [this, name](const std::string& packet) {
      if (eachMoment) eachMoment();  // it also tells the time
      auto line = lines_.find(name);
      if (line == lines_.end() || line->second.isSilent) return;
      line->second.heardAt = now_;
      take(name, packet);
    };
    socket->closed = [this, name, mine = std::weak_ptr(socket)] {
      auto line = lines_.find(name);
      if (line == lines_.end() || line->second.socket != mine.lock()) return;
      if (line->second.isUpgraded) return drop(name);
      line->second.socket = nullptr;  // the requests go on
    };
    socket->eachMoment = [this] {
      if (eachMoment) eachMoment();
    };
  };
  return reply;
}

// --- What comes in

void Lines::take(const std::string& name, std::string_view packet) {
  auto found = lines_.find(name);
  if (found == lines_.end() || packet.empty()) return;
  auto& line = found->second;
  if (packet == "2probe") {
    if (line.socket) line.socket->send("3probe");
  } else if (packet == "5") {
    line.isUpgraded = line.socket != nullptr;
    flush(line);
  } else if (packet == "1" || packet == "41") {
    drop(name);
  } else if (packet.starts_with("40")) {
    put(line, "40" + Json(Json::Object{
                              {"sid", randomText(10)}
    })
                         .text());
    if (!std::exchange(line.isJoined, true)) listener_.joined(name);
  } else if (packet.starts_with("42")) {
    takeEvent(name, packet.substr(2));
  }
}

// An event has one argument: a text that holds an object.
void Lines::takeEvent(const std::string& name, std::string_view text) try {
  auto event = Json::parse(text);
  auto* parts = event.as<Json::Array>();
  auto* kind = parts && parts->size() == 2 ? (*parts)[0].as<std::string>() : nullptr;
  auto* argument = kind ? (*parts)[1].as<std::string>() : nullptr;
  if (!argument) throw JsonError("no event with one text");
  auto data = Json::parse(*argument);
  if (!data.as<Json::Object>()) throw JsonError("the text holds no object");
  if (lines_[name].isJoined) listener_.received(name, *kind, data);
} catch (const JsonError& error) {
  engine::Log::write(engine::LogLevel::Warning, fmt::format("battle server: a bad event: {}", error.what()));
}

// --- What goes out

void Lines::put(Line& line, std::string packet) {
  line.out.push_back({now_ + line.delay, std::move(packet)});
  flush(line);
}

void Lines::flush(Line& line) {
  if (!line.isUpgraded || line.isSilent) return;
  for (; !line.out.empty() && line.out.front().due <= now_; line.out.pop_front())
    line.socket->send(std::move(line.out.front().text));
}

std::string Lines::news(Line& line) {
  std::string body;
  for (; !line.out.empty() && line.out.front().due <= now_; line.out.pop_front()) {
    if (!body.empty()) body += between;
    body += line.out.front().text;
  }
  return body.empty() ? "6" : body;
}

void Lines::emit(const std::string& name, const std::string& event, const Json& data) {
  emitText(name, "42" + Json(Json::Array{event, data}).text());
}
void Lines::emitText(const std::string& name, std::string packet) {
  auto found = lines_.find(name);
  if (found != lines_.end()) put(found->second, std::move(packet));
}

void Lines::advance(int64_t now) {
  now_ = now;
  std::vector<std::string> silent;
  for (auto& [name, line] : lines_) {
    if (now - line.heardAt > pingInterval + pingTimeout) silent.push_back(name);
    if (now - line.pingedAt >= pingInterval) {
      line.pingedAt = now;
      put(line, "2");
    }
    flush(line);
  }
  for (auto& name : silent) drop(name);
}

void Lines::drop(const std::string& name) {
  auto found = lines_.find(name);
  if (found == lines_.end()) return;
  auto line = std::move(found->second);
  lines_.erase(found);
  if (line.socket) line.socket->close();
  if (line.isJoined) listener_.gone(name);
}

// --- On demand

void Lines::cut(const std::string& name) { drop(name); }
void Lines::close(const std::string& name) {
  auto found = lines_.find(name);
  if (found == lines_.end()) return;
  emitText(name, "41");
  if (found->second.socket) drop(name);
}
void Lines::silence(const std::string& name) {
  if (lines_.contains(name)) lines_[name].isSilent = true;
}
void Lines::delay(const std::string& name, int64_t ms) {
  if (lines_.contains(name)) lines_[name].delay = ms;
}

}  // namespace standin
