#pragma once
#include "engine/std.h"

// One WebSocket line as a client has it. It works only while somebody asks it something, so all happens on the asker's
// thread, between two frames.
class WebSocket {
 public:
  enum class STATE { Opening, Open, Closed };

  static std::unique_ptr<WebSocket> Connect(const std::string& url);  // ws, wss, http or https
  virtual ~WebSocket() = default;

  virtual STATE State() = 0;
  virtual void Send(std::string text) = 0;
  virtual std::optional<std::string> Receive() = 0;  // the next text; nothing: none has come
  virtual void Close() = 0;                          // once all is sent
};
