#pragma once
#include "engine/engine.h"

// Plain requests to services outside the game's server. The answer is handed over as it came.
//
//   CoroutineTaskManager::AddTask(EngineExtension::WebRequestFromJson({url, body, done, 10}, HeaderType::Normal));
namespace EngineExtension {

enum class HeaderType : int32_t { Normal = 0, SequentialLogin = 1, PushMessage = 2, QuarvAccount = 3 };

struct ResponseData {
  std::string url;
  int64_t responseCode = 0;  // the HTTP status
  bool isSuccess = false;    // neither of the failures below, nor an HTTP error; that one has a body, too
  bool isTimeOut = false;
  bool isNetworkError = false;  // no HTTP answer at all
  std::string response_byte;
};

struct RequestData {
  std::string url;
  std::string jsonToBytes;
  std::function<void(const ResponseData&)> callBack;  // once, when the request has ended
  int timeOut = -1;                                   // seconds for the whole request; below 1: 10

  RequestData(std::string url, std::string jsonToBytes, std::function<void(const ResponseData&)> callBack,
              int timeOut = -1);
};

// POST with the bytes as its body, or GET without one. A task that is stopped before its end calls nobody.
Task WebRequestFromJson(RequestData, HeaderType, bool isGet = false);
void SetRequestHeader(WebRequest::Ask&, HeaderType);

}  // namespace EngineExtension
