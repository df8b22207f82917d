#include "engine/web.h"

namespace engine {

namespace {

struct Refused final : WebRequest {  // until requests are carried
  bool done() const override { return true; }
  double progress() const override { return 1; }
  void abort() override {}
  Failure failure() const override { return Network; }
  const std::string& error() const override { return why; }
  long status() const override { return 0; }
  std::string header(std::string_view) const override { return {}; }
  const std::string& body() const override { return none; }
  int64_t received() const override { return 0; }
  std::string why = "no connection", none;
};

}  // namespace

std::shared_ptr<WebRequest> WebRequest::send(Ask) { return std::make_shared<Refused>(); }
void mapAddress(std::string, std::string) {}
std::string encodeUrl(std::string_view text) { return std::string(text); }
std::string decodeUrl(std::string_view text) { return std::string(text); }

}  // namespace engine
