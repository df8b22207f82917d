/*
 * A WebSocket client on Boost.Beast, plain or over TLS, that moves forward only when its owner
 * calls it. Each call of State, Send, Receive or Close polls the io_context, which runs whatever
 * handlers are ready. These form a chain: resolve, Reach, the TLS handshake if needed, then Greet,
 * after which Read keeps filling in_ and Write empties out_. An error in the chain sets the state
 * to Closed, which the owner finds by asking.
 */
#include "battle/net/web_socket.h"

#include <openssl/ssl.h>

#include <boost/asio.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast.hpp>
#include <boost/beast/ssl.hpp>

#include "foundation/log.h"

namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
using tcp = asio::ip::tcp;
using Error = boost::system::error_code;
using Plain = beast::websocket::stream<beast::tcp_stream>;
using Secure = beast::websocket::stream<beast::ssl_stream<beast::tcp_stream>>;

struct Address {
  bool isSecure = false;
  std::string host, port, target;
};

// For "host:8080?a=1" the port is 8080 and the target "/?a=1", as a request target must begin with
// a slash. Without a port, the scheme decides between 443 and 80.
Address AddressOf(const std::string& url) {
  Address address;
  auto scheme = url.find("://");
  auto from = scheme == url.npos ? 0 : scheme + 3;
  address.isSecure = url.starts_with("https:") || url.starts_with("wss:");
  auto path = std::min(url.find_first_of("/?", from), url.size());
  auto host = url.substr(from, path - from);
  auto colon = host.rfind(':');
  address.host = host.substr(0, colon);
  address.port = colon == host.npos ? (address.isSecure ? "443" : "80") : host.substr(colon + 1);
  address.target = url.substr(path);
  if (!address.target.starts_with('/')) address.target = "/" + address.target;
  return address;
}

template <class Stream>
class Line final : public WebSocket {
 public:
  // The layers are what the stream needs besides the context: the TLS settings for Secure, nothing
  // for Plain.
  template <class... Layers>
  explicit Line(Address address, Layers&... layers)
      : address_(std::move(address)), resolver_(context_), stream_(context_, layers...) {
    resolver_.async_resolve(address_.host, address_.port, [this](Error error, tcp::resolver::results_type found) {
      if (Goes(error)) Reach(found);
    });
  }
  ~Line() override { context_.stop(); }

  STATE State() override {
    Work();
    return state_;
  }
  // A text given before the line is open stays in out_ until Greet calls Write.
  void Send(std::string text) override {
    out_.push_back(std::move(text));
    Write();
    Work();
  }
  std::optional<std::string> Receive() override {
    Work();
    if (in_.empty()) return std::nullopt;
    auto text = std::move(in_.front());
    in_.pop_front();
    return text;
  }
  void Close() override {
    isLeaving_ = true;
    Write();
    Work();
  }

 private:
  const Address address_;
  // Declared before the resolver and the stream, which are built on it and must be destroyed
  // first.
  asio::io_context context_;
  tcp::resolver resolver_;
  Stream stream_;
  beast::flat_buffer buffer_;
  std::deque<std::string> in_, out_;
  STATE state_ = STATE::Opening;
  // Beast allows one write at a time. Once closing has begun, isWriting_ stays true, so Write does
  // nothing more.
  bool isWriting_ = false, isLeaving_ = false;

  void Work() {
    context_.restart();  // it stops whenever it has nothing to do
    context_.poll();
  }
  bool Goes(Error error) {  // false: the line has ended
    if (error) state_ = STATE::Closed;
    return !error;
  }
  void Reach(const tcp::resolver::results_type& found) {
    beast::get_lowest_layer(stream_).async_connect(found, [this](Error error, const tcp::endpoint&) {
      if (!Goes(error)) return;
      // With an error to fill, a failure here doesn't throw, and the line goes on without the
      // option.
      beast::get_lowest_layer(stream_).socket().set_option(tcp::no_delay(true), error);
      if constexpr (std::same_as<Stream, Secure>) {
        auto& secure = stream_.next_layer();
        // Both the name sent to the server and the check of its certificate against the host must
        // be set before the handshake starts.
        SSL_set_tlsext_host_name(secure.native_handle(), address_.host.c_str());
        secure.set_verify_callback(asio::ssl::host_name_verification(address_.host));
        secure.async_handshake(asio::ssl::stream_base::client, [this](Error failed) {
          if (Goes(failed)) Greet();
        });
      } else {
        Greet();
      }
    });
  }
  void Greet() {
    stream_.async_handshake(address_.host + ":" + address_.port, address_.target, [this](Error error) {
      if (!Goes(error)) return;
      state_ = STATE::Open;
      stream_.text(true);
      Read();
      // Sends what was queued during the opening, or closes if Close was called meanwhile.
      Write();
    });
  }
  void Read() {
    stream_.async_read(buffer_, [this](Error error, size_t) {
      if (!Goes(error)) return;
      in_.push_back(beast::buffers_to_string(buffer_.data()));
      buffer_.clear();
      // The next read starts after the text is copied and the buffer cleared, so two texts don't
      // run together.
      Read();
    });
  }
  void Write() {
    if (state_ != STATE::Open || isWriting_) return;
    if (out_.empty()) {
      if (!isLeaving_) return;
      isWriting_ = true;  // nothing comes after it
      stream_.async_close(beast::websocket::close_code::normal, [this](Error) { state_ = STATE::Closed; });
      return;
    }
    isWriting_ = true;
    // The buffer merely points at the text, so it stays in out_ until the handler pops it. Adding
    // to the back of a deque doesn't move it.
    stream_.async_write(asio::buffer(out_.front()), [this](Error error, size_t) {
      isWriting_ = false;
      if (!Goes(error)) return;
      out_.pop_front();
      Write();
    });
  }
};

// Made at the first secure line and shared by the later ones. Servers must show a certificate that
// the system's authorities vouch for.
asio::ssl::context& Certificates() {
  static asio::ssl::context context = [] {
    asio::ssl::context made(asio::ssl::context::tls_client);
    made.set_default_verify_paths();
    made.set_verify_mode(asio::ssl::verify_peer);
    return made;
  }();
  return context;
}

}  // namespace

// Returns while the line is still Opening; a server that can't be reached shows later as Closed.
std::unique_ptr<WebSocket> WebSocket::Connect(const std::string& url) {
  auto address = AddressOf(url);
  if (address.isSecure) return std::make_unique<Line<Secure>>(address, Certificates());
  return std::make_unique<Line<Plain>>(address);
}
