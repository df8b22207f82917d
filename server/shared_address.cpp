#include "server/shared_address.h"

#include <fcntl.h>
#include <sys/file.h>

#include <boost/asio.hpp>
#include <thread>

namespace standin {

namespace {

using namespace std::chrono_literals;

int portOf(const std::string& address) {
  auto colon = address.rfind(':');
  return colon == address.npos ? 0 : std::atoi(address.c_str() + colon + 1);
}

bool answers(const std::string& address) {
  boost::asio::ip::tcp::iostream server;
  server.expires_after(1s);
  server.connect("127.0.0.1", std::to_string(portOf(address)));
  server << "GET /mail HTTP/1.0\r\n\r\n" << std::flush;
  std::string status;
  return std::getline(server, status) && status.find(" 200 ") != status.npos;
}

}  // namespace

SharedAddress::SharedAddress(const std::filesystem::path& file)
    : file_(::open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644)) {}

SharedAddress::~SharedAddress() {
  if (file_ >= 0) ::close(file_);
}

// The system gives the lock back however its holder ends. Where files can't be locked, nobody is waited for.
bool SharedAddress::take(int how) {
  isOurs_ = ::flock(file_, LOCK_EX | how) == 0;
  return isOurs_ || errno != EWOULDBLOCK;
}

std::string SharedAddress::kept() const {
  std::array<char, 64> text{};
  auto size = ::pread(file_, text.data(), text.size(), 0);
  return {text.data(), size_t(std::max<ssize_t>(size, 0))};
}

int SharedAddress::await(const std::function<void(const std::string&)>& tell, double patience) {
  auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(patience);
  while (!take(LOCK_NB)) {
    if (auto address = kept(); !address.empty() && answers(address)) {
      tell(address);
      take(0);
      break;
    }
    if (std::chrono::steady_clock::now() > end) return 0;  // it hangs
    std::this_thread::sleep_for(50ms);                     // it only begins
  }
  return portOf(kept());  // also when nobody serves: another one may wait, whose game knows this port
}

void SharedAddress::keep(const std::string& address) {
  if (!isOurs_ || address == kept()) return;
  if (::ftruncate(file_, 0) != 0 || ::pwrite(file_, address.data(), address.size(), 0) < 0)
    fmt::print(stderr, "standin: a second game won't find this server\n");
}

}  // namespace standin
