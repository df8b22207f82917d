#include "engine/transfers.h"

#include <curl/curl.h>
#include <strings.h>

#include <charconv>
#include <fstream>

#include "engine/app.h"

namespace engine {

namespace fs = std::filesystem;

const std::string* findHeader(const Headers& headers, std::string_view name) {
  for (auto& [key, value] : headers)
    if (key.size() == name.size() && ::strncasecmp(key.data(), name.data(), name.size()) == 0) return &value;
  return nullptr;
}

namespace {

struct Closer {
  void operator()(CURL* handle) const { curl_easy_cleanup(handle); }
  void operator()(curl_slist* list) const { curl_slist_free_all(list); }
};

bool isFile(const WebRequest::Ask& ask) { return ask.url.starts_with("file:"); }

int64_t numberIn(std::string_view text, int64_t otherwise) {
  std::from_chars(text.data(), text.data() + text.size(), otherwise);
  return otherwise;
}

}  // namespace

// A transfer in libcurl's hands.
class Carrier {
 public:
  Carrier(Network&, std::shared_ptr<Transfer>);
  CURL* handle() const { return handle_.get(); }
  const Transfer& transfer() const { return *transfer_; }
  void end(CURLcode);

 private:
  void setMethod();
  void setHeaders();
  size_t giveBody(std::span<char> room);
  size_t takeHead(std::string_view line);
  size_t takeBody(std::string_view bytes);
  bool openFile();
  void checkFile();
  template <class Change>
  void sign(Change);  // changes what the main thread sees

  template <class Value>
  void set(CURLoption option, Value value) {
    curl_easy_setopt(handle(), option, value);
  }
  static Carrier& self(void* p) { return *static_cast<Carrier*>(p); }

  Network& network_;
  const std::shared_ptr<Transfer> transfer_;
  const WebRequest::Ask& ask_ = transfer_->ask;
  std::unique_ptr<curl_slist, Closer> headers_;
  std::array<char, CURL_ERROR_SIZE> message_{};
  size_t given_ = 0;  // bytes of the request's body
  long status_ = 0;   // of the head that is being read
  std::ofstream file_;
  std::unique_ptr<CURL, Closer> handle_{curl_easy_init()};  // goes before what it points to
};

Carrier::Carrier(Network& network, std::shared_ptr<Transfer> transfer)
    : network_(network), transfer_(std::move(transfer)) {
  set(CURLOPT_URL, ask_.url.c_str());
  set(CURLOPT_PROTOCOLS_STR, isFile(ask_) ? "file" : "http,https");
  set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
  if (ask_.url.starts_with("http://127.0.0.1")) set(CURLOPT_PROXY, "");  // no proxy reaches this machine's own server
  set(CURLOPT_HTTP_VERSION, long(CURL_HTTP_VERSION_1_1));  // with a newer one the library repeats more by itself
  set(CURLOPT_CONNECTTIMEOUT, long(std::numeric_limits<int>::max() / 1000));  // time-outs count the engine's clock
  set(CURLOPT_QUICK_EXIT, 1L);  // stopping doesn't wait until the server's name is found
  set(CURLOPT_NOSIGNAL, 1L);
  set(CURLOPT_ERRORBUFFER, message_.data());
  setMethod();
  setHeaders();

  auto connected = [](void* p, char*, char*, int, int) -> int {
    self(p).sign([](auto& life) { life.connected = true; });
    return CURL_PREREQFUNC_OK;
  };
  auto head = [](char* line, size_t, size_t size, void* p) { return self(p).takeHead({line, size}); };
  auto body = [](char* bytes, size_t, size_t size, void* p) { return self(p).takeBody({bytes, size}); };
  set(CURLOPT_PREREQDATA, this);
  set(CURLOPT_PREREQFUNCTION, +connected);
  set(CURLOPT_HEADERDATA, this);
  set(CURLOPT_HEADERFUNCTION, +head);
  set(CURLOPT_WRITEDATA, this);
  set(CURLOPT_WRITEFUNCTION, +body);
}

void Carrier::setMethod() {
  if (ask_.method == "GET" || ask_.method == "HEAD") {
    set(CURLOPT_NOBODY, long(ask_.method == "HEAD"));
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 10L);
    return;
  }
  set(CURLOPT_POST, 1L);
  set(CURLOPT_CUSTOMREQUEST, ask_.method.c_str());
  set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(ask_.body.size()));
  auto give = [](char* to, size_t, size_t room, void* p) { return self(p).giveBody({to, room}); };
  set(CURLOPT_READDATA, this);
  set(CURLOPT_READFUNCTION, +give);
  // When a kept connection closes without an answer, the library sends the request again by itself, and a purchase is
  // made twice. It can't when the body doesn't go back to its beginning; and one without a body gets a new connection.
  auto goBack = [](void*, curl_off_t, int) -> int { return CURL_SEEKFUNC_FAIL; };
  set(CURLOPT_SEEKFUNCTION, +goBack);
  set(CURLOPT_FRESH_CONNECT, long(ask_.body.empty()));
}

void Carrier::setHeaders() {
  auto add = [this](const std::string& line) { headers_.reset(curl_slist_append(headers_.release(), line.c_str())); };
  for (auto& [name, value] : ask_.headers) add(value.empty() ? name + ";" : name + ": " + value);
  for (std::string own : {"Content-Type", "Expect"})  // which the library would add by itself
    if (!findHeader(ask_.headers, own)) add(own + ":");
  set(CURLOPT_HTTPHEADER, headers_.get());
}

template <class Change>
void Carrier::sign(Change change) {
  std::lock_guard lock(network_.mutex_);
  change(transfer_->life);
  network_.tell(*transfer_);
}

size_t Carrier::giveBody(std::span<char> room) {
  auto size = ask_.body.copy(room.data(), room.size(), given_);
  given_ += size;
  sign([](auto&) {});
  return size;
}

// Redirects and interim answers have a head of their own before the last one.
size_t Carrier::takeHead(std::string_view line) {
  auto size = line.size();
  while (line.ends_with('\n') || line.ends_with('\r')) line.remove_suffix(1);
  auto& headers = transfer_->headers;
  if (line.starts_with("HTTP/")) {
    headers.clear();
    transfer_->statusLine = line;
    curl_easy_getinfo(handle(), CURLINFO_RESPONSE_CODE, &status_);
    transfer_->status = status_ < 200 ? 0 : status_;
  } else if (auto colon = line.find(':'); colon != line.npos) {
    auto value = std::min(line.find_first_not_of(" \t", colon + 1), line.size());
    headers.emplace_back(line.substr(0, colon), line.substr(value));
  } else if (line.empty()) {
    constexpr auto forEver = std::numeric_limits<int64_t>::max();
    auto until = findHeader(headers, "Until");
    sign([&](auto& life) { life.keptUntil = status_ != 102 ? 0 : until ? numberIn(*until, 0) : forEver; });
  }
  return size;
}

size_t Carrier::takeBody(std::string_view bytes) {
  if (ask_.file.empty() || transfer_->status >= 400) {
    transfer_->body += bytes;
  } else {
    if (openFile()) file_.write(bytes.data(), std::streamsize(bytes.size()));
    checkFile();
    if (!transfer_->trouble.empty()) return CURL_WRITEFUNC_ERROR;
  }
  curl_off_t expected = 0;
  curl_easy_getinfo(handle(), CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &expected);
  sign([&](auto& life) {
    life.received += int64_t(bytes.size());
    life.expected = std::max<int64_t>(expected, 0);
  });
  return bytes.size();
}

// Only with the answer is it known whether it goes on where the file ends.
bool Carrier::openFile() {
  if (file_.is_open()) return true;
  bool append = ask_.append && transfer_->status == 206;
  if (append) {
    std::error_code none;
    auto there = fs::file_size(ask_.file, none);
    auto range = findHeader(transfer_->headers, "Content-Range");  // "bytes 100-199/200"
    auto begin = range && range->starts_with("bytes ") ? numberIn(range->substr(6), -1) : -1;
    if (begin != (none ? 0 : int64_t(there))) {
      transfer_->trouble = fmt::format("the answer doesn't go on where {} ends", ask_.file.string());
      return false;
    }
  }
  file_.open(ask_.file, std::ios::binary | (append ? std::ios::app : std::ios::trunc));
  return file_.is_open();
}

void Carrier::checkFile() {
  if (file_.fail() && transfer_->trouble.empty())
    transfer_->trouble = fmt::format("can't write {}: {}", ask_.file.string(), std::strerror(errno));
}

void Carrier::end(CURLcode result) {
  auto& trouble = transfer_->trouble;
  bool hasFile = !ask_.file.empty() && ask_.method != "HEAD" && transfer_->status < 300;
  if (result == CURLE_OK && hasFile) openFile();  // an empty one
  if (file_.is_open()) file_.close();             // which writes the rest
  checkFile();

  if (result == CURLE_OK && transfer_->status == 0 && !isFile(ask_)) result = CURLE_GOT_NOTHING;  // but a promise
  if (result == CURLE_SEND_FAIL_REWIND) trouble = "the server closed the connection without an answer";
  if (result != CURLE_OK && trouble.empty()) trouble = message_[0] ? message_.data() : curl_easy_strerror(result);
  sign([](auto& life) { life.ended = true; });
}

Network::Network() : handles_((curl_global_init(CURL_GLOBAL_DEFAULT), curl_multi_init())) {
  thread_ = std::thread([this] { work(); });
}

Network::~Network() {
  {
    std::lock_guard lock(mutex_);
    closing_ = true;
  }
  curl_multi_wakeup(handles_);
  thread_.join();
  curl_multi_cleanup(handles_);
  curl_global_cleanup();
}

void Network::start(std::shared_ptr<Transfer> transfer) {
  {
    std::lock_guard lock(mutex_);
    fresh_.push_back(std::move(transfer));
  }
  curl_multi_wakeup(handles_);
}

void Network::stop(Transfer& transfer) {
  {
    std::lock_guard lock(mutex_);
    transfer.life.unwanted = true;
    transfer.life.keptUntil = 0;
    tell(transfer);
  }
  curl_multi_wakeup(handles_);
}

void Network::tell(Transfer& transfer) {
  ++transfer.life.signs;
  transfer.life.lastSign = std::chrono::steady_clock::now();
  changed_.notify_all();
}

Transfer::Life Network::lifeOf(const Transfer& transfer) {
  std::lock_guard lock(mutex_);
  return transfer.life;
}

Transfer::Life Network::awaitSign(const Transfer& transfer, int64_t signs,
                                  std::chrono::steady_clock::time_point deadline) {
  std::unique_lock lock(mutex_);
  changed_.wait_until(lock, deadline, [&] { return transfer.life.signs != signs; });
  return transfer.life;
}

void Network::work() {
  std::map<CURL*, std::unique_ptr<Carrier>> carriers;
  auto end = [&](CURL* handle, CURLcode result) {
    curl_multi_remove_handle(handles_, handle);
    carriers.extract(handle).mapped()->end(result);
  };
  for (bool closing = false; !closing;) {
    std::vector<std::shared_ptr<Transfer>> fresh;
    {
      std::lock_guard lock(mutex_);
      std::swap(fresh, fresh_);
      closing = closing_;
    }
    for (auto& transfer : fresh) {
      auto carrier = std::make_unique<Carrier>(*this, std::move(transfer));
      curl_multi_add_handle(handles_, carrier->handle());
      carriers[carrier->handle()] = std::move(carrier);
    }
    std::vector<CURL*> unwanted;
    for (auto& [handle, carrier] : carriers)
      if (closing || lifeOf(carrier->transfer()).unwanted) unwanted.push_back(handle);
    for (auto handle : unwanted) end(handle, CURLE_ABORTED_BY_CALLBACK);

    int left = 0;
    curl_multi_perform(handles_, &left);
    while (auto message = curl_multi_info_read(handles_, &left)) end(message->easy_handle, message->data.result);
    if (!closing) curl_multi_poll(handles_, nullptr, 0, 60'000, nullptr);
  }
}

}  // namespace engine
