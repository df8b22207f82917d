#pragma once
#include "engine/web.h"
#include "foundation/record.h"

class NetworkHandler;
using Handle = std::shared_ptr<NetworkHandler>;

namespace protocol {

struct Invoke {  // a push that travels with a reply
  std::string method;
  Json::Array paramz;
  static const JsonFields& Fields();
};
struct Response {
  int32_t code = 0;  // 1000, and whatever else isn't negative: done
  Json result;
  std::vector<Invoke> invoke;
  static const JsonFields& Fields();
};

}  // namespace protocol

// One request to the game server and, in the end, its outcome. Every command returns one, and its callback gets one:
//   Store::buyCardPack(OnBought, code)->setTimer(60, -1);
//   void OnBought(Handle reply, std::vector<RecentProvide> cards) { if (reply->isSucceed()) ... }
class NetworkHandler : public std::enable_shared_from_this<NetworkHandler> {
 public:
  enum STATUS : int {
    None,  // queued or in flight; or the reply was no JSON object
    Succeed,
    FailedAPI,  // the server said no
    FailedHttp,
    FailedTimeout,
    FailedTimeoutAndDispose,  // ... and it was older than its dispose time
    HttpDataError,
    Canceled
  };
  static constexpr double timeoutDefaultSec = 20, disposeDefaultSec = 120;

  struct Request {
    std::function<void(Handle)> callback{};
    std::optional<std::string> clazzVersion{};
    bool ignoreAsset = false;
    std::string clazz{}, method{};
    Json::Array paramz{};
    std::string accessToken{};  // the one that stands in `paramz`; the client notes it
    bool isRenewed = false;     // sent again after a sign-in of its own
  };
  explicit NetworkHandler(Request);
  ~NetworkHandler();

  // For the caller, in the same breath as the call. Negative: the default; the dispose time is never below the wait.
  Handle setTimer(double waitSec, double disposeSec);
  Handle setExternalOption(int32_t externalOptionFlag);  // ApiExceptControl::FLAG_IGNORE: failures come back to you
  void cancel();                                         // its callback is never called

  // The outcome.
  STATUS status = None;
  bool isDone() const { return status != None; }
  bool isSucceed() const { return status == Succeed; }
  bool isFailed() const { return status >= FailedAPI; }
  bool isCanceled() const { return status == Canceled; }
  int32_t code() const;          // the server's, or ResponseCode's for what happened on the way; 0 without an outcome
  const Json& result() const;    // of the reply; null without one
  std::string httpErrorStatus;   // "503"
  std::string httpError;         // the transfer's words
  std::string ToString() const;  // for logs: group, method, status and code, never values

  // For the client and the error router.
  Request request;
  std::optional<protocol::Response> response;
  int32_t externalOptionFlag = 0;
  double waitTimeSec = timeoutDefaultSec, disposeTimeSec = disposeDefaultSec, latencyTimeSec = 0;
  double requestStartTimeSec = 0, waitStartTimeSec = 0;  // in Time::real
  double getRequestRealDeltaTimeSec() const;
  double getWaitDeltaTimeSec() const;
  bool isRetry() const;  // a retry sends the same bytes again
  void dispose();        // lets the transfer go
  Handle replacedBy;     // the new request that went out in place of this one

  static inline int32_t lastErrorCode = 0;  // of the last failure

  // Transfers that nobody took back are released here, once a frame, but not during a play.
  static void updateDispose();
  static inline bool updateDisposeEnabled = true;

 private:
  friend class Client;
  std::shared_ptr<WebRequest> www_;
  WebRequest::Ask ask_;  // what was sent, for a retry
  std::string keepV_;    // the vector that it was sent with, and its reply is read with
};
