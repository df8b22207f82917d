#include "net/ports.h"

#include "foundation/task_manager.h"

static Task Load(std::string url, std::function<void(NetPorts::LoadedText)> done) {
  auto request = WebRequest::send({.url = url, .timeout = 20});
  co_await finished(request);
  done({request->failure() == WebRequest::None, request->body(), request->error()});
}

void NetPorts::LoadTextByRequest(const std::string& url, std::function<void(LoadedText)> done) {
  CoroutineTaskManager::AddTask(Load(url, std::move(done)));
}
