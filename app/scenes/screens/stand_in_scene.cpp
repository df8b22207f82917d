/*
 * Builds a plain screen for the scene that is open: its name, a button for each scene, and buttons
 * that try the overlays. OnOpen clears what the scene before left up, picks the music and makes
 * the view under the first canvas; without a canvas there is no view. OnUpdate matters mostly to
 * the entry: once the network is done, it starts two downloads under one signal and polls them,
 * and the next button shows while both report that they are done. OnClose cancels that signal.
 */
#include "app/scenes/screens/stand_in_scene.h"

#include "app/background/background_image.h"
#include "app/background/video_control.h"
#include "app/overlays/fade.h"
#include "app/overlays/loading_indicator.h"
#include "app/overlays/toast.h"
#include "app/overlays/wait.h"
#include "app/popups/popup.h"
#include "app/ports/device.h"
#include "app/scenes/scene_control.h"
#include "app/scenes/scene_view.h"
#include "app/system_control.h"
#include "app/top_bar/top_view_control.h"
#include "content/local_paths.h"
#include "content/start/asset_control.h"
#include "foundation/event_bus.h"
#include "foundation/signal.h"
#include "net/network_control.h"
#include "ui/ports.h"

namespace {

std::vector<SCENE_TYPE> AllScenes() {
  std::vector<SCENE_TYPE> all;
  // From 1, which leaves out None. CardDetail is the bound, so a scene added behind it in the enum
  // would be missed here.
  for (int32_t i = 1; i <= int32_t(SCENE_TYPE::CardDetail); ++i)
    if (SCENE_TYPE(i) != SCENE_TYPE::Help) all.push_back(SCENE_TYPE(i));
  return all;
}

void PlayMusicOf(SCENE_TYPE type) {
  using enum SCENE_TYPE;
  switch (type) {
    case Title:
    case Lobby:
    case CardBook:
      return Ports::BgmPlayer_PlaySingle(AssetControl::BGM_MAIN);
    case Inventory:
    case CardDetail:
      return Ports::BgmPlayer_PlaySingle(AssetControl::BGM_INVENTORY);
    case Result:
    case SCENE_TYPE::MusicBattleResult:
      return Ports::BgmPlayer_PlaySingle(AssetControl::BGM_RESULT);
    case LiveThemeBook:
      return Ports::BgmPlayer_PlaySingle(AssetControl::BGM_LIVETHEME);
    default:
      // Scenes that aren't listed above, such as Ingame or SelectMusic, silence what played
      // before.
      return Ports::BgmPlayer_StopAll();
  }
}

}  // namespace

class StandInView : public View {
 public:
  Ref<Label> title, network;
  Ref<Object> scenes, next;  // `scenes` holds one button, which is copied

  void ShowScene(SCENE_TYPE type, SCENE_TYPE previous) {
    title->text = fmt::format("{}, from {}", ToString(type), ToString(previous));
    // Fetched before the loop adds its copies as further children. It is their pattern, and goes
    // once they are made.
    auto button = scenes->children().front();
    for (auto other : AllScenes()) {
      auto copy = button->clone(scenes);
      // OnScene finds the type again by this name, so it must stay exactly what ToString gives.
      copy->name = ToString(other);
      copy->getInChildren<Label>()->text = copy->name;
      copy->get<Button>()->setInteractable(other != type);
    }
    button->destroy();
    // After the loop, so that the copies get the sound as well as the buttons of the layout.
    for (auto each : object()->allInChildren<Button>(true))
      each->click.add([] { UIPorts::PlaySound(AssetControl::SOUND_SELECT); });
  }
  void OnScene(Ref<Object> button) {
    for (auto type : AllScenes())
      if (ToString(type) == button->name) SceneControl::SceneInstance()->SetStateOpenScene(type);
  }
  void OnFade() {
    // The way back in starts from the callback of the way out, so the two can't run against each
    // other.
    Fade::Out({0, 0, 0}, 0.5, [] { Fade::In({0, 0, 0}, 0.5); });
  }
  void OnLoading() {
    LoadingIndicator::Active();
    Wait::Active(2, false, &LoadingIndicator::Complete);
  }
  void OnWait() {
    Wait::Active(2, true, [] { Toast::Active("Two seconds have passed."); });
  }
  void OnToast() { Toast::Active("A short text that goes by itself."); }
  void OnPopup() {
    auto params = std::make_shared<Popup::Params>();
    params->title = "Notice";
    params->message = "Is it closed with OK?";
    params->btnOkText = "OK";
    params->btnCancelText = "Cancel";
    if (auto popup = Popup::Load("System/Popup_Notice_2Btn"))
      popup->Open(params, [](auto, auto& result) { Toast::Active(result.isOk ? "With OK." : "Without OK."); });
  }
  void OnNext() { SceneControl::SceneInstance()->SetStateOpenScene(SCENE_TYPE::Title); }
  void OnReset() { SystemControl::Reset(); }

  FIELDS(StandInView, View, title, network, scenes, next, OnScene, OnFade, OnLoading, OnWait, OnToast, OnPopup, OnReset,
         OnNext)
};
COMPONENT(StandInView)

void StandInScene::OnOpen() {
  LoadingIndicator::Complete();  // the title leaves it up until the next screen is ready
  Fade::Close();
  PlayMusicOf(SceneControl::SceneId());
  // view_ stays null then, which OnUpdate checks before it touches the network label.
  if (!SceneViewComponent || !SceneViewComponent->FirstCanvas()) return;
  view_ = Layouts::make("app/stand_in_scene", SceneViewComponent->FirstCanvas()->object())->get<StandInView>();
  view_->ShowScene(SceneControl::SceneId(), SceneControl::PrevSceneId());
  // OnUpdate shows it again, and does so in the entry alone. In other scenes it stays hidden.
  view_->next->setActive(false);
  // As the title does once all texts are there.
  if (SceneControl::SceneId() == SCENE_TYPE::Title)
    BroadcastTunnel<std::string, NoArgs>::Notify(EventKeys::TopViewText);
}

void StandInScene::OnUpdate() {
  // The lobby has no news here for which the top bar would have to wait.
  if (auto bar = TopViewControl::Instance(); bar && SceneControl::SceneId() == SCENE_TYPE::Lobby)
    bar->TouchLockEnable(false);
  if (!view_ || SceneControl::SceneId() != SCENE_TYPE::Entry) return;
  view_->network->text = std::string(NetworkControl::NameOf(NetworkControl::State()));
  if (!NetworkControl::IsDone()) return;  // the server's manifest names picture and film
  // The signal is also the mark that the downloads were asked for: without this check each frame
  // would start them anew.
  if (!signal_) {
    signal_ = std::make_shared<CancellableSignal>();
    BackgroundImage::Instance()->SetBackgroundImage(signal_);
    VideoControl::Instance()->SetTitleVideoFromManifest(signal_);
  }
  view_->next->setActive(BackgroundImage::Instance()->IsSetDone() && VideoControl::Instance()->IsSetDone());
}

// signal_ is set only in an entry that got as far as its downloads.
void StandInScene::OnClose() { CancellableSignal::Cancel(signal_); }
void StandInScene::OnBack() { SetStateOpenScene(SceneControl::PrevSceneId()); }
