#include "ui/json_request.h"

#include "foundation/log.h"
#include "ui/ports.h"

namespace EngineExtension {

RequestData::RequestData(std::string url, std::string jsonToBytes, std::function<void(const ResponseData&)> callBack,
                         int timeOut)
    : url(std::move(url)), jsonToBytes(std::move(jsonToBytes)), callBack(std::move(callBack)), timeOut(timeOut) {
  if (!this->callBack || this->url.empty()) DebugX::LogError("RequestData data is null");
}

void SetRequestHeader(WebRequest::Ask& ask, HeaderType headerType) {
  auto add = [&](std::string name, std::string value) { ask.headers.emplace_back(std::move(name), std::move(value)); };
  if (headerType < HeaderType::Normal || headerType > HeaderType::QuarvAccount) return;
  add("Content-Type", "application/json");
  if (headerType == HeaderType::SequentialLogin) add("Accept", UIPorts::sequentialRequestHeader);
  if (headerType == HeaderType::PushMessage) add("Accept", "application/cloudmessaging.v1");
  if (headerType == HeaderType::QuarvAccount) add("Authorization", UIPorts::apiHeader);
}

namespace {

// The transfer library words its own time-outs in other ways; a server's or proxy's text is known by the word alone.
bool IsTimeOut(const WebRequest& request) {
  constexpr std::string_view word = "timeout";
  auto same = [](char a, char b) { return std::tolower(uint8_t(a)) == b; };
  return request.failure() == WebRequest::TimedOut || !std::ranges::search(request.error(), word, same).empty();
}

}  // namespace

Task WebRequestFromJson(RequestData data, HeaderType headerType, bool isGet) {
  WebRequest::Ask ask{.method = isGet ? "GET" : "POST", .url = data.url};
  ask.timeout = data.timeOut < 1 ? 10 : data.timeOut;
  if (!isGet) ask.body = std::move(data.jsonToBytes);
  SetRequestHeader(ask, headerType);
  auto request = WebRequest::send(std::move(ask));
  co_await finished(request);
  if (!data.callBack) co_return;

  auto failure = request->failure();
  data.callBack({.url = data.url,
                 .responseCode = request->status(),
                 .isSuccess = failure == WebRequest::None,
                 .isTimeOut = IsTimeOut(*request),
                 .isNetworkError = failure != WebRequest::None && failure != WebRequest::Http,
                 .response_byte = request->body()});
}

}  // namespace EngineExtension
