/*
 * Asks the login queue for a ticket and keeps the answer for the title. SequentialLogin sends the
 * request, stores the answer in `place` and its id in the preferences, and only then calls back.
 * SequentialLoginCancel takes the id from the preferences, so it needs no answer from this run.
 */
#include "login/title/login_queue.h"

#include <charconv>

#include "app/ports/login.h"
#include "app/startup.h"
#include "data/ports.h"
#include "engine/store.h"
#include "foundation/format.h"
#include "foundation/task_manager.h"
#include "net/key_vault.h"
#include "net/version.h"
#include "ui/json_request.h"

using namespace LoginControl;

namespace {

constexpr auto ticketKey = "aaxqka86jppzq672l";
constexpr int timeOut = 7;  // seconds

// Without a value no answer has been taken yet; an id of 0 means that one was, and there is no
// queue.
std::optional<QueuePlace> place;

// Who starts the game anew queues anew.
class LoginQueuePart : public Component {
 public:
  void whenDestroyed() override {
    place.reset();
    Super::whenDestroyed();
  }
  FIELDS(LoginQueuePart, Component)
};
COMPONENT(LoginQueuePart)
const GamePart<LoginQueuePart> part;

struct Ticket {
  uint64_t id;
  static const JsonFields& Fields() {
    static const JsonFields list = jsonFields<Ticket>({
        {"id", &Ticket::id}
    });
    return list;
  }
};

void Send(const std::string& address, std::string body,
          std::function<void(const EngineExtension::ResponseData&)> answer) {
  // The address holds {0} for the server's name in capitals: "test" goes in as "TEST". The cast to
  // uint8_t is needed because toupper is undefined for negative chars.
  auto server = KeyVault::ServerSettingInfo().GetName(VersionControl::ServerType());
  std::ranges::transform(server, server.begin(), [](char c) { return char(std::toupper(uint8_t(c))); });
  CoroutineTaskManager::AddTask(
      EngineExtension::WebRequestFromJson({Text::Format(address, server), std::move(body), std::move(answer), timeOut},
                                          EngineExtension::HeaderType::SequentialLogin));
}

// A time-out, another code than 200 or unreadable JSON all give an empty place, which lets the
// player in without a ticket.
QueuePlace Read(const EngineExtension::ResponseData& reply) try {
  bool isAnswered = reply.responseCode == 200 && reply.isSuccess && !reply.isTimeOut;
  return isAnswered ? fromText<QueuePlace>(reply.response_byte) : QueuePlace();
} catch (const JsonError& error) {
  DebugX::LogWarning("The login queue's answer is unreadable: {0}", error);
  return {};
}

const ConfiguredSetting settings[] = {
    {"LoginControl.sequentialLoginPopupSkipTime", &sequentialLoginPopupSkipTime},
    {"LoginControl.sequentialLoginMaxWaitTime",   &sequentialLoginMaxWaitTime  },
};

// The constant exists only so that the ports are filled during static initialization.
const bool isFilled = [] {
  Ports::LoginControl_SequentialLoginID = [] { return int64_t(SequentialLoginID()); };
  Ports::LoginControl_SequentialLoginCancel = &SequentialLoginCancel;
  return true;
}();

}  // namespace

// The product is rounded to float before it widens: 3000 ms give about 3.0000002 and so still
// reach a limit of 3.
double QueuePlace::WaitSeconds() const { return float(wait_milliseconds) * 0.001f; }

const JsonFields& QueuePlace::Fields() {
  static const JsonFields list = jsonFields<QueuePlace>({
      {"id",                &QueuePlace::id               },
      {"wait_milliseconds", &QueuePlace::wait_milliseconds},
      {"count",             &QueuePlace::count            }
  });
  return list;
}

const std::optional<QueuePlace>& LoginControl::SequentialLoginData() { return place; }

uint64_t LoginControl::SequentialLoginID() {
  auto text = preferences().getText(ticketKey, "0");
  uint64_t id = 0;
  // Text that isn't a number, or is too large for one, leaves the id at 0.
  std::from_chars(text.data(), text.data() + text.size(), id);
  return id;
}

void LoginControl::SequentialLogin(std::function<void(bool)> callback) {
  Send(KeyVault::LoginControlInfo().sequentialLoginEnter, "{}", [callback = std::move(callback)](auto& reply) {
    // The queue's refusal: `place` and the stored ticket stay as they were.
    if (reply.responseCode >= 500 && reply.responseCode <= 510) return callback(false);
    // A second answer while `place` is set isn't read; it becomes an empty place, and "0" replaces
    // the stored ticket.
    place = place ? QueuePlace() : Read(reply);
    preferences().setText(ticketKey, std::to_string(place->id));
    callback(true);
  });
}

void LoginControl::SequentialLoginCancel() {
  Send(KeyVault::LoginControlInfo().sequentialLoginLeave, toText(Ticket{SequentialLoginID()}), [](auto&) {});
}
