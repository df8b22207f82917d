#include "server/http.h"

// The library knows its coroutines to work with this compiler only when told.
#define BOOST_ASIO_HAS_CO_AWAIT 1
#define BOOST_ASIO_HAS_STD_COROUTINE 1
#include <boost/asio.hpp>
#include <boost/beast.hpp>
#include <fstream>
#include <future>

#include "engine/app.h"
#include "engine/web.h"

namespace standin {

namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
using asio::use_awaitable;
using asio::ip::tcp;
using namespace std::chrono_literals;

constexpr size_t largestRequest = 64 << 20, pieceSize = 64 << 10;

HttpRequest received(beast::http::request<beast::http::string_body> message, const tcp::socket& socket) {
  HttpRequest request;
  request.method = std::string(message.method_string());
  std::string target(message.target());
  auto mark = target.find('?');
  request.path = engine::decodeUrl(target.substr(0, mark));
  if (mark != target.npos) request.query = target.substr(mark + 1);
  for (auto& field : message) {
    std::string name(field.name_string());
    std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::tolower(c); });
    request.headers[name] = std::string(field.value());
  }
  request.body = std::move(message.body());
  request.peer = socket.remote_endpoint().address().to_string();
  return request;
}

std::string headOf(const HttpReply& reply, int64_t size) {
  auto head = fmt::format("HTTP/1.1 {} {}\r\nContent-Length: {}\r\n", reply.status,
                          std::string(beast::http::obsolete_reason(beast::http::status(reply.status))), size);
  for (auto& [name, value] : reply.headers) head += name + ": " + value + "\r\n";
  return head + "\r\n";
}

asio::awaitable<void> pause(std::chrono::steady_clock::duration time) {
  asio::steady_timer timer(co_await asio::this_coro::executor, time);
  co_await timer.async_wait(use_awaitable);
}

// False when the client hangs up before that moment, which comes by the engine's clock: it may stand still or leap.
asio::awaitable<bool> keep(tcp::socket& socket, HttpReply& reply) {
  auto untilUs = *reply.keptUntil;
  auto until = untilUs == forEver ? "" : fmt::format("Until: {}\r\n", untilUs);
  auto promise = fmt::format("HTTP/1.1 102 Processing\r\n{}\r\n", until);
  co_await asio::async_write(socket, asio::buffer(promise), use_awaitable);

  struct Watch {
    asio::steady_timer timer;
    std::shared_ptr<void> running;
    bool isGone = false;
  };
  auto watch = std::make_shared<Watch>(asio::steady_timer(socket.get_executor()), std::move(reply.running));
  socket.async_wait(tcp::socket::wait_read, [watch](boost::system::error_code) {
    watch->running = nullptr;  // at once: the client's next request must not seem to overlap this one
    watch->isGone = true;
    watch->timer.cancel();
  });
  while (!watch->isGone && engine::Time::microseconds() < untilUs) {
    boost::system::error_code cancelled;
    watch->timer.expires_after(1ms);
    co_await watch->timer.async_wait(asio::redirect_error(use_awaitable, cancelled));
  }
  if (watch->isGone) co_return false;
  reply.running = watch->running;
  socket.cancel();  // the watch
  co_return true;
}

// False when the client got less than it was promised.
asio::awaitable<bool> sendBody(tcp::socket& socket, const HttpReply& reply, int64_t size) {
  std::ifstream file;
  if (reply.file) {
    file.open(reply.file->path, std::ios::binary);
    file.seekg(reply.file->first);
  }
  int64_t least = 1, atOnce = pieceSize;
  if (reply.bytesPerSecond > 0) atOnce = std::clamp(reply.bytesPerSecond / 20, least, atOnce);
  for (int64_t sent = 0; sent < size;) {
    auto piece = reply.file ? std::string(size_t(std::min(atOnce, size - sent)), 0)
                            : reply.body.substr(size_t(sent), size_t(atOnce));
    if (reply.file && !file.read(piece.data(), std::streamsize(piece.size())))
      co_return false;  // it has become shorter
    if (reply.wrong)
      for (size_t i = 0; i < piece.size(); ++i)
        if ((sent + int64_t(i)) % 1000 == 0) piece[i] = char(~piece[i]);
    if (reply.cutAfter) piece.resize(size_t(std::min(int64_t(piece.size()), *reply.cutAfter - sent)));
    co_await asio::async_write(socket, asio::buffer(piece), use_awaitable);
    sent += int64_t(piece.size());
    if (sent == reply.cutAfter) co_return false;
    if (reply.bytesPerSecond > 0) co_await pause(1'000'000us * piece.size() / reply.bytesPerSecond);
  }
  co_return !reply.cutAfter;
}

// Whether the connection goes on.
asio::awaitable<bool> send(tcp::socket& socket, HttpReply& reply) {
  if (reply.keptUntil && !co_await keep(socket, reply)) co_return false;
  if (reply.lost) co_return false;
  auto size = reply.file ? reply.file->size : int64_t(reply.body.size());
  auto head = headOf(reply, size);
  co_await asio::async_write(socket, asio::buffer(head), use_awaitable);
  co_return reply.headOnly || co_await sendBody(socket, reply, size);
}

// --- WebSockets

class SocketLine final : public TextLine, public std::enable_shared_from_this<SocketLine> {
 public:
  explicit SocketLine(tcp::socket socket) : stream(std::move(socket)) {}

  void send(std::string text) override {
    out_.push_back(std::move(text));
    write();
  }
  void close() override {
    isLeaving_ = true;
    write();
  }
  beast::websocket::stream<tcp::socket> stream;
  bool isOpen = true;

 private:
  std::deque<std::string> out_;
  bool isWriting_ = false, isLeaving_ = false;

  void write() {
    if (isWriting_ || !isOpen) return;
    auto self = shared_from_this();
    if (out_.empty() && isLeaving_) {
      isWriting_ = true;  // nothing comes after it
      stream.async_close(beast::websocket::close_code::normal, [self](boost::system::error_code) {});
    } else if (!out_.empty()) {
      isWriting_ = true;
      stream.async_write(asio::buffer(out_.front()), [self](boost::system::error_code error, size_t) {
        self->isWriting_ = false;
        self->out_.pop_front();
        if (!error) self->write();
      });
    }
  }
};

asio::awaitable<void> tellMoments(std::shared_ptr<SocketLine> line) {
  while (line->isOpen) {
    if (line->eachMoment) line->eachMoment();
    co_await pause(50ms);
  }
}

asio::awaitable<void> talk(std::shared_ptr<SocketLine> line, beast::http::request<beast::http::string_body> request,
                           HttpReply reply) {
  co_await line->stream.async_accept(request, use_awaitable);
  line->stream.text(true);
  reply.upgrade(line);
  asio::co_spawn(line->stream.get_executor(), tellMoments(line), asio::detached);
  beast::flat_buffer buffer;
  for (boost::system::error_code error;;) {
    co_await line->stream.async_read(buffer, asio::redirect_error(use_awaitable, error));
    if (error) break;
    if (line->received) line->received(beast::buffers_to_string(buffer.data()));
    buffer.clear();
  }
  line->isOpen = false;
  if (line->closed) line->closed();
}

asio::awaitable<void> serve(tcp::socket socket, const Http::Answer& answer) {
  socket.set_option(tcp::no_delay(true));
  beast::flat_buffer buffer;
  for (bool goesOn = true; goesOn;) {
    beast::http::request_parser<beast::http::string_body> parser;
    parser.body_limit(largestRequest);
    co_await beast::http::async_read(socket, buffer, parser, use_awaitable);
    goesOn = parser.get().keep_alive();
    HttpReply reply;
    auto request = parser.release();
    bool wantsSocket = beast::websocket::is_upgrade(request);
    try {
      reply = answer(received(request, socket));
    } catch (const std::exception& e) {
      engine::Log::write(engine::LogLevel::Error, fmt::format("stand-in server: {}", e.what()));
      reply.status = 500;
    }
    if (wantsSocket && reply.upgrade)
      co_return co_await talk(std::make_shared<SocketLine>(std::move(socket)), std::move(request), std::move(reply));
    if (!co_await send(socket, reply)) goesOn = false;
  }
}

asio::awaitable<void> accept(tcp::acceptor& listener, const Http::Answer& answer) {
  for (;;) {
    boost::system::error_code error;
    auto socket = co_await listener.async_accept(asio::redirect_error(use_awaitable, error));
    if (error) {  // no more files, perhaps
      co_await pause(10ms);
      continue;
    }
    // What a connection throws is its end: the client has hung up, or sent no HTTP.
    asio::co_spawn(listener.get_executor(), serve(std::move(socket), answer), asio::detached);
  }
}

}  // namespace

struct Http::Loop {
  Loop(int port, Answer a) : answer(std::move(a)), listener(context) {
    tcp::endpoint here(asio::ip::address_v4::loopback(), uint16_t(port));
    listener.open(here.protocol());
    listener.set_option(tcp::acceptor::reuse_address(true));
    listener.bind(here);
    listener.listen();
    asio::co_spawn(context, accept(listener, answer), asio::detached);
    thread = std::thread([this] { context.run(); });
  }
  ~Loop() {
    context.stop();
    thread.join();
  }

  const Answer answer;
  asio::io_context context;
  tcp::acceptor listener;
  std::thread thread;
};

const std::string* HttpRequest::header(const std::string& name) const {
  auto found = headers.find(name);
  return found == headers.end() ? nullptr : &found->second;
}

Http::Http(int port, Answer answer) : loop_(std::make_unique<Loop>(port, std::move(answer))) {}
Http::~Http() = default;

int Http::port() const { return loop_->listener.local_endpoint().port(); }

void Http::run(const std::function<void()>& act) {
  std::packaged_task<void()> task(act);
  asio::dispatch(loop_->context, [&task] { task(); });
  task.get_future().get();
}

}  // namespace standin
