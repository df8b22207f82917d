#include "device/kits/link_kit.h"

#include "device/kits/stand_ins.h"

namespace {

Event<const std::string&> received;

void Tell() {
  if (auto link = StandIns::Value("link"); link != "none") received(link);
}
const Delegate<void(std::string_view)> changed = [](std::string_view name) {
  if (name == "link") Tell();
};

}  // namespace

void LinkKit::Listen(Received listener) {
  StandIns::Changed.remove(changed);
  StandIns::Changed.add(changed);
  received.add(std::move(listener));
  App::runOnMain(Tell);
}

void LinkKit::StopListening(const Received& listener) { received.remove(listener); }
