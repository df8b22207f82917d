#include "events/hub/screens/collect_event_popup.h"

#include "content/managed.h"
#include "foundation/format.h"
#include "net/time_control.h"

COMPONENT(CollectEventPopup)
static Layouts::For<CollectEventPopup> popup{"Prefabs/Popup/Custom/Popup_Collect_Event"};

using namespace std::chrono_literals;

void CollectEventPopup::OnBuild() {
  Super::OnBuild();
  if (GetParam<Params>()) RefreshLook();
}

void CollectEventPopup::RefreshLook() {
  auto& p = look_ = GetParam<Params>()->look();
  lastTime_ = TimeControl::CurrentTime();
  ticketText->text = p.ticketText;
  totalCount->text = Text::Format("{0:N0}", p.totalTicket);
  normalBoxText->text = p.normalText;
  premiumBoxText->text = p.premiumText;
  WWWManaged::SetCdnTexture(bgIcon, p.bgPath, nullptr, {}, false);
  WWWManaged::SetCdnTexture(ownedIcon, p.iconPath, nullptr, {}, false);
  for (auto& icon : ticketIcons) WWWManaged::SetCdnTexture(icon, p.iconPath, nullptr, {}, false);

  bool isWaiting = !p.remainedText.empty(), isDone = !p.doneText.empty(), isFree = !isWaiting && !isDone;
  remainTime->setActive(isWaiting);
  doneObject->setActive(isDone);
  doneText->text = p.doneText;
  auto show = [&](BUTTON which, bool isShown, const std::string& text, int32_t price) {
    auto& button = openButtons[size_t(which)];
    button.gameObject->setActive(isShown);
    button.SetInteractable(!isDone || which == BUTTON::General);
    button.SetText(text);
    if (price) button.SetPrice(std::to_string(price));
  };
  show(BUTTON::General, true, p.openText1, p.normalTicket);
  show(BUTTON::Free, isFree, p.openText1, 0);
  show(BUTTON::Tickets, !isFree, p.openText2, p.premiumTicket);
  show(BUTTON::Diamonds, !isFree, p.openText2, p.premiumDiamond);
  shownSecond_ = -1;
  UpdateRemainingTime(lastTime_);
}

void CollectEventPopup::eachFrame() {
  Super::eachFrame();
  auto params = GetParam<Params>();
  if (!IsOpened() || !params) return;
  auto now = TimeControl::CurrentTime();
  if (now > params->endTime) return Close();
  if (lastTime_.Day() != now.Day()) return params->onNewDay(this);
  if (!look_.remainedText.empty() && now > look_.nextTime) return RefreshLook();
  UpdateRemainingTime(now);
}

void CollectEventPopup::UpdateRemainingTime(DateTime now) {
  if (look_.remainedText.empty()) return;
  auto left = std::max<int64_t>((look_.nextTime - now) / 1s, 0);
  if (std::exchange(shownSecond_, left) == left) return;
  remainedText->text =
      Text::Format(look_.remainedText, fmt::format("{:02}:{:02}:{:02}", left / 3600 % 24, left / 60 % 60, left % 60));
}

void CollectEventPopup::OnOpen(Ref<Object> pressed) {
  for (size_t i = 0; i < openButtons.size(); i++)
    if (openButtons[i].gameObject == pressed) return GetParam<Params>()->onOpen(this, BUTTON(i));
}
void CollectEventPopup::OnInfo(int32_t box) { GetParam<Params>()->onInfo(this, box); }
