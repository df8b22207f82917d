#include "stage/screens/result_view.h"

#include "app/scenes/scene.h"
#include "app/top_bar/top_view_control.h"
#include "content/managed.h"
#include "wallet/sharing/screen_picture.h"

COMPONENT(ResultView)
COMPONENT(ResultAnimationEvent)

void ResultView::whenCreated() {
  Super::whenCreated();
  AddView("song", musicView);
}

void ResultView::Show() { ShowCanvases(); }
void ResultView::Hide() { HideCanvases(); }

void ResultView::ShowNoteCount() {
  cardScoreView->object()->setActive(false);
  noteBase->setActive(true);
  btnCard->setActive(true);
  btnNote->setActive(false);
}
void ResultView::ShowCardList() {
  cardScoreView->object()->setActive(true);
  noteBase->setActive(false);
  btnCard->setActive(false);
  btnNote->setActive(true);
}

void ResultView::ShowTouchLock() {
  touchLock->setActive(true);
  if (auto bar = TopViewControl::Instance()) bar->TouchLockEnable(true);
}
void ResultView::HideTouchLock() {
  touchLock->setActive(false);
  if (auto bar = TopViewControl::Instance()) bar->TouchLockEnable(false);
}

void ResultView::SetButtonsInteractable(bool isInteractable) {
  for (auto* button : {&btnRetry, &btnLobby, &btnSelectMusic}) button->SetInteractable(isInteractable);
  selectMusicLight->setActive(isInteractable);
}

void ResultView::SetSelectMusicBtn(const Shared<DownloadPath>& autograph) {
  auto show = [self = Ref(this)](bool isAutograph) {
    self->selectMusicAutograph->object()->setActive(isAutograph);
    self->selectMusicText->object()->setActive(!isAutograph);
  };
  show(false);
  if (!autograph) return;
  selectMusicAutograph->object()->setActive(true);
  WWWManaged::SetCdnTexture(selectMusicAutograph, autograph, nullptr,
                            [show](bool isSucceed, const Shared<Texture>&) { show(isSucceed); });
}

// --- Pictures

Rect ResultView::GetCaptureRect() const { return ScreenPicture::PixelsOf(captureArea); }
Rect ResultView::GetCaptureRectWithoutTopBottom() const { return ScreenPicture::PixelsOf(captureAreaWithoutTopBottom); }

void ResultView::whenDestroyed() {
  if (selectMusicAutograph) selectMusicAutograph->texture = nullptr;
  Super::whenDestroyed();
}

// --- Events

void ResultView::OnCard(Ref<Object> button) { DoEvent(EVENT::Card, button); }
void ResultView::OnNote(Ref<Object> button) { DoEvent(EVENT::Note, button); }
void ResultView::OnLobby(Ref<Object> button) { DoEvent(EVENT::Lobby, button); }
void ResultView::OnSelectMusic(Ref<Object> button) { DoEvent(EVENT::SelectMusic, button); }
void ResultView::OnRetry() { DoEvent(EVENT::Retry); }
void ResultView::OnSkip() { DoEvent(EVENT::Skip); }
void ResultView::OnClickBack() { DoEvent(SYSTEM_EVENT::Back); }
void ResultView::OnEventAnimation(const std::string& star) { DoEvent(EVENT::StarSound, star); }
