/*
 * Keeps the cards that an event offers and hands them out as themes, groups and grades. Two hooks
 * of NetPorts are pointed at this class during static initialisation, and what arrives through
 * them lands in the one shared choice until ClearInfo resets it. Apart from that, it looks up
 * table rows by code and fills the picture and text of a reward item.
 */
#include "app/texts/locale.h"
#include "content/managed.h"
#include "events/event_select_card_control.h"
#include "events/event_select_card_reward_item.h"
#include "net/commands/attendance.h"
#include "net/response_code.h"

// What others ask of this folder before it is built. What the server offers to choose from is kept,
// so that whoever asks for a choice does it at the right time.

namespace {

struct {
  NetPorts::EventCards cards;
  bool isOfMessage = false;
} choice;

// Nothing reads the value; the initialiser runs for its effect of setting the hooks.
const bool isFilled = [] {
  NetPorts::SetEventCardInfo = &EventSelectCardControl::SetEventCardInfo;
  NetPorts::SetEventCardMessage = &EventSelectCardControl::SetMessage;
  return true;
}();

}  // namespace

void EventSelectCardControl::SetEventCardInfo(NetPorts::EventCards cards) { choice.cards = std::move(cards); }
// This refers into choice, so a later SetEventCardInfo or ClearInfo changes what the caller sees.
const NetPorts::TextLists& EventSelectCardControl::CurrentTheme() { return choice.cards.themes; }
const NetPorts::TextLists& EventSelectCardControl::CurrentGroup() { return choice.cards.groups; }
const std::vector<int32_t>& EventSelectCardControl::CardGrade() { return choice.cards.grades; }
// Points to the first grade, or gives -1 when there are none.
int32_t EventSelectCardControl::RewardCurrentIndex() { return choice.cards.grades.empty() ? -1 : 0; }
void EventSelectCardControl::ClearInfo() { choice = {}; }
void EventSelectCardControl::SetMessage(bool state, int64_t, bool) { choice.isOfMessage = state; }
bool EventSelectCardControl::MessageState() { return choice.isOfMessage; }
std::string EventSelectCardControl::Data::Name() const { return LocaleControl::GetString(model->name); }
std::string EventSelectCardControl::Data::Description() const {
  return model->description ? LocaleControl::GetString(*model->description) : "";
}
Shared<EventSelectCardControl::Data> EventSelectCardControl::Find(int32_t code) {
  // Before the table is open the answer is null, just as for an unknown code, so callers can't
  // tell the two apart.
  if (!Storage<int32_t, EventSelectCardData>::IsOpened()) return nullptr;
  auto row = Storage<int32_t, EventSelectCardData>::Find(code);
  return row ? std::make_shared<Data>(Data{row}) : nullptr;
}

void EventSelectCardRewardItem::Refresh(const Shared<DownloadPath>& path, const std::string& desc) {
  WWWManaged::SetCdnTexture(image, path, nullptr, {}, false);
  // The label is optional; without it only the picture is set.
  if (text) text->text = desc;
}
COMPONENT(EventSelectCardRewardItem)
