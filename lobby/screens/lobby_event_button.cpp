#include "lobby/screens/lobby_event_button.h"

#include "content/managed.h"
#include "net/time_control.h"

COMPONENT(LobbyEventButton)

void LobbyEventButton::Refresh(STATE state, const std::string& text, DateTime endTime) {
  State = state;
  endTime_ = endTime;
  lastTime_ = TimeControl::CurrentTime();
  button->setInteractable(state != STATE::Closed);
  mark->setActive(state == STATE::New);
  icon->setActive(state != STATE::Closed);
  closed->text = text;
  closed->object()->parent()->setActive(state == STATE::Closed);
  emblemImage->object()->setActive(false);
}

void LobbyEventButton::eachFrame() {
  if (State == STATE::Closed) return;
  auto now = TimeControl::CurrentTime();
  if (now > endTime_)
    DoEvent(EVENT::Refresh);
  else if (now.Day() != lastTime_.Day())
    DoEvent(EVENT::Reset);
}

void LobbyEventButton::CreateEmblemItem(size_t index, const Shared<DownloadPath>& path) {
  auto emblem = emblemImage->object()->clone(emblemImage->object()->parent());
  emblem->setActive(true);
  if (emblemList_.size() <= index) emblemList_.resize(index + 1);
  emblemList_[index] = emblem->get<RawImage>();
  WWWManaged::SetCdnTexture(emblemList_[index], path);
}

void LobbyEventButton::RemoveEmblemItem() {
  for (auto& emblem : emblemList_) EngineExtension::Destroy(emblem);
  emblemList_.clear();
}
