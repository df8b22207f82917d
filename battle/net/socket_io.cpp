/*
 * Here a socket.io connection is driven forward one step per frame. WorkAll gives every listed
 * connection its turn: Work reads finished answers and socket texts, checks the clocks, then sends
 * what waits in outbox_. What comes in passes through Take and TakeMessage, which sort it by its
 * leading digit, and reaches the owner through the handlers in events_. What goes out is queued by
 * Put until the state allows sending. The state runs from Greeting, perhaps through Probing, to
 * Polling or Socket, and ends in Leaving or Ended.
 */
#include "battle/net/socket_io.h"

#include "foundation/log.h"

namespace {

constexpr int64_t second = 1'000'000;
constexpr int64_t longestOpening = 20 * second, longestProbe = 5 * second, longestGoodbye = 5 * second;
constexpr char between = '\x1e';  // the packets of one body

// All that are open work before each frame. A play runs meanwhile, so nothing is allocated for that.
struct {
  std::vector<Shared<SocketIo>> lines;
  // True while a WorkAll is queued, so that a second Open doesn't queue another.
  bool isWorking = false;
} open;
const Action forget = [] { open = {}; };

int64_t MillisecondsOf(const Json& json, int64_t otherwise) {
  auto* number = json.as<int64_t>();
  return number ? *number : otherwise;
}

}  // namespace

// heardAt_ can copy openedAt_ because the header declares openedAt_ first. Until the handshake
// brings its own intervals, a silence of 20 seconds is borne.
SocketIo::SocketIo(std::string endpoint, Events events, Shared<SocketTransport> transport)
    : endpoint_(std::move(endpoint)),
      events_(std::move(events)),
      transport_(transport ? std::move(transport) : std::make_shared<SocketTransport>()),
      openedAt_(Time::microseconds()),
      heardAt_(openedAt_),
      silence_(longestOpening) {}

// The list holds a share of its own, so the connection goes on working even if the caller drops
// his.
Shared<SocketIo> SocketIo::Open(std::string endpoint, Events events, Shared<SocketTransport> transport) {
  auto made = std::make_shared<SocketIo>(std::move(endpoint), std::move(events), std::move(transport));
  open.lines.push_back(made);
  if (std::exchange(open.isWorking, true)) return made;
  App::quitting.add(forget);
  App::runOnMain(&WorkAll);
  return made;
}

// The next turn is queued before any handler runs. If the list is empty by now, the chain ends,
// and the next Open starts it again.
void SocketIo::WorkAll() {
  open.isWorking = !open.lines.empty();
  if (open.isWorking)
    App::runOnMain(&WorkAll);
  else
    App::quitting.remove(forget);
  // Counted by index, since a handler may call Open and make the vector grow. After an erase the
  // next line has moved to i, so i stays.
  for (size_t i = 0; i < open.lines.size();) {
    auto line = open.lines[i];  // what it hears may open another one
    if (line->Work())
      ++i;
    else
      open.lines.erase(open.lines.begin() + ptrdiff_t(i));
  }
}

// Emit("move", "7") queues 42["move","7"]: 4 for a message, 2 for an event.
void SocketIo::Emit(std::string_view name, std::string_view argument) {
  Put("42" + Json(Json::Array{name, argument}).text());
}

void SocketIo::Close() {
  if (IsOver()) return;
  bool isGreeted = !sid_.empty();
  // This must come before state_ changes, because Put drops packets once IsOver. Without a sid_
  // the server hasn't greeted yet, so there is nobody to say goodbye to.
  if (isGreeted) Put("41");
  // A socket still being probed doesn't carry messages yet, so the goodbye goes out by POST, from
  // Leave.
  if (state_ == State::Probing) socket_ = nullptr;
  state_ = isGreeted ? State::Leaving : State::Ended;
  leftAt_ = Time::microseconds();
  get_ = nullptr;
  if (socket_) {
    if (!outbox_.empty()) Send();
    socket_->Close();
  }
  auto disconnected = std::exchange(events_, {}).disconnected;
  if (disconnected) disconnected();
}

// The state and the handlers are put away before a handler is called, so one that calls Close or
// Emit changes nothing and no second report can follow.
void SocketIo::End(const std::string& why) {
  if (IsOver()) return;
  state_ = State::Ended;
  get_ = post_ = nullptr;
  socket_ = nullptr;
  auto events = std::exchange(events_, {});
  if (isJoined_) {
    if (events.disconnected) events.disconnected();
  } else if (events.failed) {
    events.failed(why);
  }
}

// --- Each frame

bool SocketIo::Work() {
  if (state_ == State::Leaving) return Leave();
  ReadAnswers();
  ReadSocket();
  KeepTime();
  if (!IsOver()) Send();
  return state_ != State::Ended;
}

// Of a POST only the failure matters; news comes with the GET. Each slot is emptied before its
// answer is used, so Send can ask again in the same frame.
void SocketIo::ReadAnswers() {
  if (post_ && post_->done()) {
    auto answer = std::exchange(post_, nullptr);
    if (answer->failure() != WebRequest::None) return End(answer->error());
  }
  if (!get_ || !get_->done()) return;
  auto answer = std::exchange(get_, nullptr);
  if (answer->failure() != WebRequest::None) return End(answer->error());
  std::string_view body = answer->body();
  while (!body.empty() && !IsOver()) {
    // With packets of 3 and 5 characters, the first turn takes 3 and removes 4. The second finds
    // no separator, takes 5 and removes 5, not 6, which would pass the end.
    auto end = std::min(body.find(between), body.size());
    Take(body.substr(0, end));
    body.remove_prefix(std::min(end + 1, body.size()));
  }
}

void SocketIo::ReadSocket() {
  if (!socket_) return;
  while (auto packet = IsOver() || !socket_ ? std::nullopt : socket_->Receive()) Take(*packet);
  // Looked at after the waiting texts are taken, so the server's last words aren't lost. A socket
  // that closes during the probe merely sends us back to polling.
  if (IsOver() || !socket_ || socket_->State() != WebSocket::STATE::Closed) return;
  if (state_ == State::Probing)
    Begin(State::Polling);
  else
    End("the connection was closed");
}

void SocketIo::KeepTime() {
  if (IsOver()) return;
  auto now = Time::microseconds();
  if (!isJoined_ && now - openedAt_ > longestOpening) return End("timeout");
  // With the default intervals this is 25 + 20 = 45 seconds without a packet.
  if (now - heardAt_ > silence_) return End("the server is silent");
  if (state_ != State::Probing) return;
  if (now - probedAt_ > longestProbe) return Begin(State::Polling);
  // The probe goes past outbox_, straight to the socket and once, as soon as the socket is open.
  if (socket_->State() == WebSocket::STATE::Open && !std::exchange(isProbed_, true)) socket_->Send("2probe");
}

void SocketIo::Send() {
  if (state_ == State::Socket || (state_ == State::Leaving && socket_)) {
    for (auto& packet : outbox_) socket_->Send(std::move(packet));
    outbox_.clear();
    return;
  }
  // One GET is kept waiting at the server. The first, without a sid, fetches the handshake.
  if (!get_ && (state_ == State::Greeting || state_ == State::Polling)) get_ = transport_->Ask(Question("GET", ""));
  // Packets wait until the way of sending is settled, and for the POST before them, which keeps
  // them in order.
  if (state_ == State::Greeting || state_ == State::Probing || post_ || outbox_.empty()) return;
  std::string body;
  for (auto& packet : outbox_) {
    if (!body.empty()) body += between;
    body += packet;
  }
  outbox_.clear();
  post_ = transport_->Ask(Question("POST", std::move(body)));
}

// What was said last still goes out.
bool SocketIo::Leave() {
  bool isLate = Time::microseconds() - leftAt_ > longestGoodbye;
  if (post_ && post_->done()) post_ = nullptr;
  if (!socket_ && !post_ && !outbox_.empty()) Send();
  // With a socket, wait until it has closed; without one, until the last POST is answered, even by
  // a failure.
  bool isDone = socket_ ? socket_->State() == WebSocket::STATE::Closed : !post_;
  if (!isDone && !isLate) return true;
  state_ = State::Ended;
  post_ = nullptr;
  socket_ = nullptr;
  return false;
}

// --- Packets

WebRequest::Ask SocketIo::Question(std::string method, std::string body) {
  WebRequest::Ask ask;
  // The counter makes each address differ, so no cache can answer in the server's place.
  ask.url = fmt::format("{}?EIO=4&transport=polling&t={}", endpoint_, ++asked_);
  if (!sid_.empty()) ask.url += "&sid=" + sid_;
  if (method == "POST")
    ask.headers = {
        {"Content-Type", "text/plain;charset=UTF-8"}
    };
  ask.method = std::move(method);
  ask.body = std::move(body);
  // The server may hold a GET until it has news, so the request may last as long as silence is
  // borne.
  ask.timeout = double(silence_) / second;
  return ask;
}

void SocketIo::Put(std::string packet) {
  if (!IsOver()) outbox_.push_back(std::move(packet));
}

void SocketIo::Take(std::string_view packet) {
  if (packet.empty()) return;
  heardAt_ = Time::microseconds();
  auto rest = packet.substr(1);
  switch (packet.front()) {
    case '0':
      return Greet(rest);
    case '1':
      return End("the server has closed the connection");
    case '2':
      // A ping is answered by a pong with the same content.
      return Put("3" + std::string(rest));
    case '3':
      if (state_ == State::Probing && rest == "probe") {
        // This must reach the server before any queued packet: it completes the move to the
        // socket.
        socket_->Send("5");
        Begin(State::Socket);
      }
      return;
    case '4':
      return TakeMessage(rest);
    case '6':
      return;
    default:
      DebugX::LogWarning("a packet of an unknown kind was left out: {0}", packet.substr(0, 1));
  }
}

void SocketIo::Greet(std::string_view text) try {
  auto handshake = Json::parse(text);
  auto* sid = handshake["sid"].as<std::string>();
  if (!sid || sid->empty()) return End("the server gave the connection no name");
  sid_ = engine::encodeUrl(*sid);
  silence_ =
      1000 * (MillisecondsOf(handshake["pingInterval"], 25000) + MillisecondsOf(handshake["pingTimeout"], 20000));
  auto* upgrades = handshake["upgrades"].as<Json::Array>();
  if (!upgrades || !std::ranges::count(*upgrades, Json("websocket"))) return Begin(State::Polling);
  // Nothing is joined yet: "40" waits until Begin knows which way to send it.
  state_ = State::Probing;
  probedAt_ = Time::microseconds();
  socket_ = transport_->Connect(fmt::format("{}?EIO=4&transport=websocket&sid={}", endpoint_, sid_));
} catch (const JsonError& error) {
  End(error.what());
}

void SocketIo::Begin(State state) {
  state_ = state;
  if (state == State::Polling) socket_ = nullptr;
  // The request to join goes ahead of whatever Emit has queued meanwhile.
  outbox_.insert(outbox_.begin(), "40");
}

void SocketIo::TakeMessage(std::string_view message) {
  if (message.empty()) return;
  auto rest = message.substr(1);
  switch (message.front()) {
    case '0':
      if (std::exchange(isJoined_, true)) return;
      // Called through a copy, since the handler may call Close, which empties events_.
      if (auto connected = events_.connected) connected();
      return;
    case '1':
      return End("the server has ended the connection");
    case '2':
      return TakeEvent(rest);
    case '4':
      return Refuse(rest);
    default:  // acknowledgements, which nobody asks for, and binary data
      DebugX::LogWarning("a message of kind {0} was left out", message.substr(0, 1));
  }
}

void SocketIo::Refuse(std::string_view text) try {
  if (isJoined_) return;
  auto reason = Json::parse(text);
  auto* message = reason["message"].as<std::string>();
  End(message ? *message : std::string(text));
} catch (const JsonError&) {
  End(std::string(text));
}

// Digits before the array, an acknowledgement number, are skipped: 12["a","b"] is read as
// ["a","b"]. A bad event is left out and the connection goes on.
void SocketIo::TakeEvent(std::string_view text) {
  Json event;
  try {
    while (!text.empty() && '0' <= text.front() && text.front() <= '9') text.remove_prefix(1);
    event = Json::parse(text);
  } catch (const JsonError& error) {
    return DebugX::LogWarning("an event that can't be read was left out: {0}", error);
  }
  auto* parts = event.as<Json::Array>();
  auto* name = parts && !parts->empty() ? parts->front().as<std::string>() : nullptr;
  if (!name) return DebugX::LogWarning("an event without a name was left out");
  auto received = events_.received;  // the handler may end the connection
  // Just the first argument is handed on; without one the handler gets a default Json.
  if (received) received(*name, parts->size() > 1 ? (*parts)[1] : Json());
}
