#include "device/kits/link_kit.h"

#include "device/kits/stand_ins.h"

namespace {

Event<const std::string&> received;

void Tell() {
  auto link = StandIns::Value("link");
  if (link == "none" || received.empty()) return;
  StandIns::Set("link", "none");  // each comes once
  received(link);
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
