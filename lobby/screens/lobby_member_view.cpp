#include "lobby/screens/lobby_member_view.h"

#include "lobby/screens/menu_clip.h"

COMPONENT(LobbyMemberView)

void LobbyMemberView::Refresh() {
  memberImage->object()->setActive(false);
  voiceBubbleAnim->object()->setActive(false);
  voiceText->object()->setActive(false);
}

void LobbyMemberView::OnMemberTouch(const std::string& text) {
  voiceBubbleAnim->object()->setActive(true);
  voiceText->object()->setActive(true);
  voiceText->text = text;
  MenuClip::Open(voiceBubbleAnim);
  voiceBubbleTouchArea->setInteractable(false);
}

void LobbyMemberView::OnMemberEnd() {
  MenuClip::Close(voiceBubbleAnim);
  voiceBubbleTouchArea->setInteractable(true);
}
