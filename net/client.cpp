/*
 * Sends requests to the game server one after the other. Asking for something queues a handle and
 * starts the polling task unless it runs already; the task takes the front handle, has Send build
 * and pass on the request, waits for the outcome in Transact and hands it to Dispatch. Queue,
 * flight and pause live in one shared state. stopAll raises the generation, by which a task that
 * is still waiting learns that it has been replaced.
 */
#include "net/client.h"

#include <list>

#include "foundation/log.h"
#include "foundation/string.h"
#include "foundation/system.h"
#include "foundation/task_manager.h"
#include "net/cipher.h"
#include "net/reply.h"

namespace {

struct State {
  std::list<Handle> handlerQueue;
  // No longer in the queue while it is here, so isIdle has to look at both.
  Handle inFlight;
  bool isPaused = false;
  TaskHandle transactionPoll;
  int generation = 0;       // of that task: one that was stopped while it waited ends when it wakes up
  bool hasToldKey = false;  // that it is missing: said once
} state;

// The envelope, its vector and the headers. They stay as they are when the request is sent again.
WebRequest::Ask AskFor(const NetworkHandler::Request& request, const std::string& iv) {
  Json envelope;
  envelope["class"] = request.clazz;
  envelope["method"] = request.method;
  envelope["params"] = request.paramz;
  WebRequest::Ask ask{.method = "POST", .url = Client::endpoint};
  // The vector goes into the headers even when the body is plain.
  ask.body = Client::isEncrypted ? Cipher::encrypt(iv, envelope.text()) : envelope.text();
  ask.headers = {
      {"X-Vimbrel-AES-IV",      iv                                },
      {"X-Vimbrel-API-Version", std::to_string(Client::apiVersion)}
  };
  if (request.clazzVersion) ask.headers.emplace_back("X-Vimbrel-Class-Version", *request.clazzVersion);
  ask.headers.emplace_back("X-Vimbrel-Asset-Version", std::to_string(Client::assetVersion()));
  ask.headers.emplace_back("X-Vimbrel-Asset-Ignore", request.ignoreAsset ? "true" : "false");
  return ask;
}

}  // namespace

// False when it can't be encrypted. Again, for a retry, it sends the same bytes under the same vector.
bool Client::Send(NetworkHandler& handler) {
  handler.dispose();
  handler.requestStartTimeSec = handler.waitStartTimeSec = Time::real();
  // A filled vector marks a request that has been built. It is stored only after AskFor succeeded,
  // so a failed encryption is built anew at the next attempt.
  if (handler.keepV_.empty()) {
    // Letters are one byte each, so 16 of them make the 16 bytes that CBC wants.
    std::string iv = randomString(16);
    try {
      handler.ask_ = AskFor(handler.request, iv);
    } catch (const std::exception& error) {
      if (!std::exchange(state.hasToldKey, true)) DebugX::LogError("CLIENT: nothing can be sent: {0}", error);
      return false;
    }
    handler.keepV_ = iv;
  }
  // Address and timeout are set at each sending, as they may have changed since the body was
  // built.
  handler.ask_.url = endpoint;
  // Whole seconds: 7.9 becomes 7, and 0.4 becomes 1.
  handler.ask_.timeout = std::max(1.0, std::floor(handler.waitTimeSec));  // 0 would wait for ever
  handler.www_ = transfer(handler.ask_);
  return true;
}

// Sends one request and waits for its outcome.
Task Client::Transact(Handle handle) {
  double latency = 0, waited = 0;  // when the transfer was last seen running
  if (!Send(*handle)) {
    handle->status = NetworkHandler::HttpDataError;
    co_return;
  }
  while (!handle->www_->done()) {
    // Taken before the wait, so the time the loop sleeps past the end of the transfer isn't
    // counted.
    latency = handle->getRequestRealDeltaTimeSec();
    waited = handle->getWaitDeltaTimeSec();
    // Looks every frame during the first second and once a second after that, so a slow reply can
    // be noticed up to a second late.
    co_await (waited > 1 ? realSeconds(1) : nextFrame());
    if (handle->isCanceled()) co_return;
  }

  const WebRequest& transfer = *handle->www_;
  // Only notes the error; the status is chosen below. An HTTP failure with a body is treated like
  // a timeout, one without a body becomes HttpDataError.
  if (transfer.failure() == WebRequest::Http) {
    handle->httpError = transfer.error();
    handle->httpErrorStatus = std::to_string(transfer.status());
    DebugX::LogWarning("CLIENT:HTTP_EXCEPT:{0}, STATUS:{1}", handle->httpError, handle->httpErrorStatus);
  }
  bool hasBody = !transfer.body().empty();
  if (hasBody && transfer.failure() == WebRequest::None) {
    handle->latencyTimeSec = latency;
    ReadReply(*handle, handle->keepV_, transfer.body());
    // The variable transfer refers to the handle's own request, so nothing may read it after this.
    handle->dispose();
  } else if (hasBody || transfer.failure() == WebRequest::TimedOut) {
    handle->latencyTimeSec = waited;
    DebugX::LogWarning("CLIENT:TIMEOUT:{0}, LATENCY:{1}", float(handle->waitTimeSec), float(waited));
    bool isOld = handle->getRequestRealDeltaTimeSec() > handle->disposeTimeSec;
    handle->status = isOld ? NetworkHandler::FailedTimeoutAndDispose : NetworkHandler::FailedTimeout;
  } else {
    handle->status = NetworkHandler::HttpDataError;
  }
}

Task Client::TransactionPoll(int generation) {
  co_await endOfFrame();  // whoever has just asked sets timers and options on the handle first
  while (generation == state.generation && !state.handlerQueue.empty()) {
    // Asked before a handle is taken, so a pause never holds one that is already on its way.
    if (state.isPaused) {
      co_await endOfFrame();
      continue;
    }
    Handle next = state.handlerQueue.front();
    state.handlerQueue.pop_front();
    // Cancelled while it waited: dropped without being sent or dispatched.
    if (next->isCanceled()) continue;
    state.inFlight = next;
    co_await Transact(next);
    // After stopAll a newer task may have put its own handle in flight, so this one must leave the
    // state alone.
    if (generation != state.generation) co_return;
    // Cleared before Dispatch, so a callback that asks isIdle doesn't find its own finished
    // request.
    state.inFlight = nullptr;
    if (!next->isCanceled()) Dispatch(next);
  }
}

void Client::Work() {
  // One task at a time keeps the requests in order. Each start takes a new number, which outdates
  // any earlier task that still sleeps.
  if (!running(state.transactionPoll))
    state.transactionPoll = CoroutineTaskManager::AddTask(TransactionPoll(++state.generation)).value_or(TaskHandle());
}

Handle Client::request(NetworkHandler::Request request) {
  // The token is fixed on queueing: a request that waits while the token is replaced keeps the
  // earlier one.
  request.accessToken = accessToken;
  state.handlerQueue.push_back(std::make_shared<NetworkHandler>(std::move(request)));
  Handle handle = state.handlerQueue.back();
  Work();
  return handle;
}

Handle Client::requestFront(NetworkHandler::Request request) {
  request.accessToken = accessToken;
  // Of two requests put in front, the later one goes out first.
  state.handlerQueue.push_front(std::make_shared<NetworkHandler>(std::move(request)));
  Handle handle = state.handlerQueue.front();
  Work();
  return handle;
}

Handle Client::requestRetry(const Handle& old) {
  Handle next = old;
  // A handle that isn't a retry yet is replaced by a new one for the same request, linked to the
  // old before that is cancelled. A retry is queued again itself and keeps its built bytes.
  if (!old->isRetry()) {
    next = old->replacedBy = std::make_shared<NetworkHandler>(old->request);
    old->cancel();
  }
  state.handlerQueue.push_front(next);
  Work();
  return next;
}

void Client::stopAll() {
  ++state.generation;
  // Forgetting the task lets Work start a new one at once, even while the old one still sleeps.
  state.transactionPoll = {};
  if (state.inFlight) state.inFlight->cancel();
  state.inFlight = nullptr;
  // The queue is emptied before the handles are cancelled, so whatever a cancellation sets off
  // can't change the list being walked.
  for (auto& handle : std::exchange(state.handlerQueue, {})) handle->cancel();
}

void Client::pause(bool paused) { state.isPaused = paused; }
bool Client::isPaused() { return state.isPaused; }
bool Client::isIdle() { return !state.inFlight && state.handlerQueue.empty(); }

int32_t Client::assetVersion() { return preferences().getInt("assetVersion"); }
void Client::setAssetVersion(int32_t version) { preferences().setInt("assetVersion", version); }

int64_t Client::userObjectID() {
  // A missing or unreadable entry counts as 0, so nobody.
  return StringExtension::TryParse<int64_t>(preferences().getText("fkgiruw2k3i3")).value_or(0);
}
void Client::setUserObjectID(int64_t id) { preferences().setText("fkgiruw2k3i3", std::to_string(id)); }

std::string Client::randomString(int size) {
  std::string text(size, ' ');
  // The random value has to stay below 1: 0.5 gives 'A' + 13, an 'N', but 1 would give the
  // character after 'Z'.
  for (char& letter : text) letter = char('A' + int(26 * SystemExtension::RandomValue()));
  return text;
}
