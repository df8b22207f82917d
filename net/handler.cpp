#include "net/handler.h"

#include "foundation/format.h"
#include "net/response_code.h"

namespace {

std::mutex disposeLock;
std::vector<std::shared_ptr<WebRequest>> disposeList;
std::atomic<bool> isDisposed = false;  // the list has entries

}  // namespace

const JsonFields& protocol::Invoke::Fields() {
  static const JsonFields list = jsonFields<Invoke>({
      {"method", &Invoke::method},
      {"params", &Invoke::paramz}
  });
  return list;
}

const JsonFields& protocol::Response::Fields() {
  static const JsonFields list = jsonFields<Response>({
      {"code",   &Response::code  },
      {"result", &Response::result},
      {"invoke", &Response::invoke}
  });
  return list;
}

NetworkHandler::NetworkHandler(Request request) : request(std::move(request)) {}

NetworkHandler::~NetworkHandler() {
  if (!www_) return;
  std::lock_guard lock(disposeLock);
  disposeList.push_back(std::move(www_));
  isDisposed = true;
}

void NetworkHandler::updateDispose() {
  if (!updateDisposeEnabled || !isDisposed) return;
  decltype(disposeList) released;
  std::lock_guard lock(disposeLock);
  released.swap(disposeList);
  isDisposed = false;
}

Handle NetworkHandler::setTimer(double waitSec, double disposeSec) {
  waitTimeSec = waitSec < 0 ? timeoutDefaultSec : waitSec;
  disposeTimeSec = std::max(waitTimeSec, disposeSec);
  return shared_from_this();
}

Handle NetworkHandler::setExternalOption(int32_t flag) {
  externalOptionFlag = flag;
  return shared_from_this();
}

void NetworkHandler::cancel() {
  status = Canceled;
  dispose();
}

void NetworkHandler::dispose() { www_ = nullptr; }

int32_t NetworkHandler::code() const {
  switch (status) {
    case Succeed:
    case FailedAPI:
      return response->code;
    case FailedHttp:
      return ResponseCode::HTTP_FAIL;
    case FailedTimeout:
      return ResponseCode::TIMEOUT;
    case FailedTimeoutAndDispose:
      return ResponseCode::TIMEOUT_DISPOSE;
    case HttpDataError:
      return ResponseCode::BAD_DATA;
    case None:
    case Canceled:
      break;
  }
  return 0;
}

const Json& NetworkHandler::result() const {
  static const Json nothing;
  return response ? response->result : nothing;
}

std::string NetworkHandler::ToString() const {
  return Text::Format("{0}.{1}, STATUS:{2}, CODE:{3}", request.clazz, request.method, int(status), code());
}

double NetworkHandler::getRequestRealDeltaTimeSec() const { return Time::real() - requestStartTimeSec; }
double NetworkHandler::getWaitDeltaTimeSec() const { return Time::real() - waitStartTimeSec; }

bool NetworkHandler::isRetry() const { return www_ && (www_->done() || getRequestRealDeltaTimeSec() < disposeTimeSec); }
