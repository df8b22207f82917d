#include "foundation/task_manager.h"
#include "lobby/backgrounds/my_lobby_control.h"
#include "lobby/screens/my_lobby_view.h"

// The player's backgrounds, each of which stands for a while until the next one slides over it.

void LobbyMyLobbyView::ShowBackgrounds() {
  auto& pictures = MyLobbyControl::MyEquipBGList();
  myBG->setActive(!pictures.empty());
  if (pictures.empty()) return;
  myNoBg->setActive(false);
  CoroutineTaskManager::RemoveTask(std::exchange(myBgSlideTask_, {}));
  if (pictures.size() > 1) {
    myBgSlideTask_ = CoroutineTaskManager::AddTask(PlayLobbyBGSlideTask());
    return;
  }
  myBgImage->texture = pictures.front();
  myBgSlider->object()->setActive(false);
}

// The list is filled anew while this runs, when the player has chosen others in the store. Once it is too short this
// ends; the view is refreshed when the store closes.
Task LobbyMyLobbyView::PlayLobbyBGSlideTask() {
  auto& pictures = MyLobbyControl::MyEquipBGList();
  myBgImage->texture = pictures.front();
  myBgSlider->object()->setActive(false);
  for (size_t index = 0;;) {
    co_await seconds(MyLobbyControl::SlideAppearTime);
    size_t next = index + 1 < pictures.size() ? index + 1 : 0;
    if (pictures.size() < 2 || index >= pictures.size()) co_return;
    myBgSlide1->texture = pictures[index];
    myBgSlide2->texture = pictures[next];
    myBgSlider->object()->setActive(true);
    EngineExtension::ForcePlay(myBgSlider, true);
    co_await until([slider = myBgSlider] { return !slider->isPlaying(); });
    myBgImage->texture = myBgSlide2->texture;
    myBgSlider->object()->setActive(false);
    index = next;
  }
}
