#include "lobby/screens/lobby_view.h"

#include "app/overlays/wait.h"
#include "app/ports/lobby.h"
#include "app/scenes/scene_control.h"
#include "content/managed.h"
#include "lobby/screens/menu_clip.h"
#include "stage/tutorial_control.h"
#include "wallet/user_control.h"

COMPONENT(LobbyView)

namespace {

const bool isFilled = [] {
  Ports::LobbyView_SetMenuButton = [](bool isShown) {
    auto scene = SceneControl::SceneInstance();
    if (auto view = scene ? scene->SceneViewComponent.as<LobbyView>() : nullptr) view->SetMenuButton(isShown);
  };
  return true;
}();

// Nothing can be touched while it plays.
void PlayLocked(const Ref<Animation>& opening) {
  EngineExtension::ForcePlay(opening, true);
  auto wait = std::make_shared<Wait::Handle>();
  constexpr double atMost = 999;
  *wait = Wait::ActiveWithProgress(atMost, true, [opening, wait](auto&) {
    if (!opening || !opening->isPlaying()) Wait::Stop(std::exchange(*wait, nullptr));
  });
}

}  // namespace

// --- In sight and out of it

void LobbyView::Hide() {
  EngineExtension::HideTransform(openAnim);
  newsView->Hide();
  memberView->Hide();
  SetPartsActive(false);
}

void LobbyView::Show() {
  if (TutorialControl::IsCompleted()) PlayLocked(openAnim);
  EngineExtension::ShowTransform(openAnim);
  newsView->Show();
  memberView->Show();
  SetPartsActive(true);
}

void LobbyView::SetPartsActive(bool isActive) {
  for (auto& part : {blank, btnReady.gameObject, sideButtons}) part->setActive(isActive);
}

// --- The menus at the sides

void LobbyView::Slide(const SideMenu& menu, bool isOpen) {
  menu.arrowOn->setActive(!isOpen);
  menu.arrowOff->setActive(isOpen);
  isOpen ? MenuClip::Close(menu.slide) : MenuClip::Open(menu.slide);
}
void LobbyView::OnLeftMenu(bool isOpen) { Slide(leftMenus, isOpen); }
void LobbyView::OnRightMenu(bool isOpen) { Slide(rightMenus, isOpen); }

void LobbyView::Place(const SideMenu& menu, bool isOpen) {  // the layout shows it open; the clip begins closed
  menu.arrowOn->setActive(isOpen);
  menu.arrowOff->setActive(!isOpen);
  if (!isOpen) EngineExtension::ForceStop(menu.slide, true);
}
void LobbyView::InitMenus(bool isLeftOpen, bool isRightOpen) {
  Place(leftMenus, isLeftOpen);
  Place(rightMenus, isRightOpen);
}

// --- The ready button

void LobbyView::SetReadyBtn(const Shared<ArtistPackDataControl::Data>& pack) {
  auto show = [self = Ref(this)](bool isAutograph) {
    self->readyAutograph->object()->setActive(isAutograph);
    self->readyText->object()->setActive(!isAutograph);
  };
  show(false);
  bool isInUse = pack && pack->SignatureUse() && pack->purchased && pack->Code() == UserControl::ArtistPackCode();
  autograph_ = isInUse ? pack->ArtistSignaturePathList.front() : nullptr;
  if (!autograph_) return;
  readyAutograph->object()->setActive(true);
  WWWManaged::SetCdnTexture(readyAutograph, autograph_, nullptr,
                            [show, self = Ref(this), wanted = autograph_](bool isSucceed, const Shared<Texture>&) {
                              if (self->autograph_ == wanted) show(isSucceed);
                            });
}
