/*
 * Runs the opening scene from the logos to the title. EntryView plays the logos frame by frame and
 * reports the end of each; EntryScene goes through Ready, Play, Wait and Complete, with a task in
 * each of the first three that looks whether the next may begin. The end of the first logo starts
 * the loading of the title's picture and film, and Wait holds the scene until these and the
 * network are done.
 */
#include "app/background/background_image.h"
#include "app/background/video_control.h"
#include "app/overlays/emblem_info.h"
#include "app/popups/notices/network.h"
#include "app/scenes/scene_control.h"
#include "app/scenes/scene_view.h"
#include "device/ads/ad_control.h"
#include "device/platform/sleep_timeout.h"
#include "foundation/signal.h"
#include "net/network_control.h"
#include "net/server_set.h"
#include "net/version.h"
#include "ui/ui_cache.h"

// The two logos, one after the other.
class EntryView : public View {
 public:
  enum class EVENT : int32_t { DoneQuarv, DonePartner };
  Ref<Image> background;
  UICache quarv, partner;  // of the maker, and of the partner

  bool Play() const { return IsShown(quarv) || IsShown(partner); }
  // Only the first logo is started here; eachFrame starts the second when the first is over.
  void SetPlay(bool plays) {
    partner.AnimationPlayAndShow(false, true);
    quarv.AnimationPlayAndShow(plays, true);
  }

  void whenCreated() override {
    Super::whenCreated();
    SetPlay(false);
  }
  void eachFrame() override {
    Super::eachFrame();
    // Both logos change over within one call, so Play() doesn't turn false between them and end
    // the scene's Play state early.
    if (IsShown(quarv)) {
      if (!IsOver(quarv)) return;
      DoEvent(EVENT::DoneQuarv);
      quarv.AnimationPlayAndShow(false, true);
      partner.AnimationPlayAndShow(true, true);
    } else if (IsShown(partner) && IsOver(partner)) {
      DoEvent(EVENT::DonePartner);
      partner.AnimationPlayAndShow(false, true);
    }
  }
  FIELDS(EntryView, View, background, quarv, partner)

 private:
  static bool IsShown(const UICache& logo) { return logo && logo.gameObject->activeSelf(); }
  // A logo without an animation counts as over at once, so it can't hold up the scene.
  static bool IsOver(const UICache& logo) { return !logo.animation || !logo.animation->isPlaying(); }
};
COMPONENT(EntryView)

namespace {

// The first scene: while the logos play, the server is asked for its state, and then the title's picture and film come.
class EntryScene : public Scene {
 public:
  enum class STATE : int32_t { None, Ready, Play, Wait, Complete };

  void OnOpen() override {
    SleepTimeoutWrapper::SetNeverSleep();
    SceneControl::IsEnableBackButton = false;
    sceneView_ = Layouts::make("title/entry", SceneViewComponent->FirstCanvas()->object())->get<EntryView>();
    // Bound before the first state starts, so that the end of the logo can't be missed; nothing
    // else calls PrepareTitle.
    sceneView_->BindEvent(EntryView::EVENT::DoneQuarv, [this](auto&&...) { PrepareTitle(); });
    SetStateReady();
  }
  void OnClose() override {
    CancellableSignal::Cancel(signal_);
    sceneView_ = nullptr;
    SceneControl::IsUpdateGC = true;
  }

 private:
  static constexpr double readyWaitDelay = 0.3, timeOutDelay = 7;
  Ref<EntryView> sceneView_;
  double readyStart_ = 0, timeOutStart_ = 0;
  bool isTold_ = false;  // why the game can't go on
  Shared<CancellableSignal> signal_;

  void PrepareTitle() {
    // One signal goes to all three loads, so that OnClose can cancel them together.
    signal_ = std::make_shared<CancellableSignal>();
    EmblemInfo::BuildEmblemsRuntime(signal_);
    if (auto picture = BackgroundImage::Instance()) picture->SetBackgroundImage(signal_);
    if (auto film = VideoControl::Instance()) film->SetTitleVideoFromManifest(signal_);
  }

  void SetStateReady() {
    SetState(STATE::Ready);
    readyStart_ = Time::now();
    AddStateTask([this] {
      // Where the server can be chosen, -1 means that none is yet, and Ready lasts until then. The
      // 0.3 seconds run from the start of Ready: a choice made after 2 seconds adds no further
      // delay.
      bool hasServer = !VersionControl::IsSelectableServer() || ServerSetManager::serverValue() != -1;
      if (hasServer && Time::now() - readyStart_ >= readyWaitDelay) SetStatePlay();
    });
  }

  void SetStatePlay() {
    SetState(STATE::Play);
    timeOutStart_ = Time::now();
    // Has to come before the task: with both logos still hidden, Play() would be false and Wait
    // would follow at once.
    sceneView_->SetPlay(true);
    AddStateTask([this] {
      // The time-out ends the state but not the logos. The view goes on by itself, so a first logo
      // longer than 7 seconds still reports its end and starts the loading during Wait.
      if (Time::now() - timeOutStart_ >= timeOutDelay || !sceneView_->Play()) SetStateWait();
    });
  }

  void SetStateWait() {
    SetState(STATE::Wait);
    if (sceneView_->background) sceneView_->background->setEnabled(false);
    AddStateTask([this] {
      // A notice is opened once. Later rounds skip this test and go on only when the network, the
      // picture and the film are all done.
      if (!isTold_ && TellWhyNot()) return;
      if (NetworkControl::IsDone() && BackgroundImage::Instance()->IsSetDone() && VideoControl::Instance()->IsSetDone())
        SetStateComplete();
    });
  }

  // Both may be known before the maintenance was looked for, and count only after that.
  bool TellWhyNot() {
    if (!NetworkControl::IsMaintenanceChecked()) return false;
    if (NetworkControl::State() == NetworkControl::MaintenanceWebview)
      NetworkControl::OpenMaintenanceNoticeURL();
    else if (NetworkControl::State() == NetworkControl::NeedsAppUpdate)
      ViewControl::OpenClientUpdatedPopup();
    else
      return false;
    // Assigns and returns true, which also ends the current round of the Wait task.
    return isTold_ = true;
  }

  void SetStateComplete() {
    SetState(STATE::Complete);
    // The answer may come after this scene is gone, so the callback holds the generation and not
    // `this`. If 3 was captured and the game now counts 4, the answer belongs to the earlier run
    // and must not open the title in the new one.
    NetworkControl::GetRegionInfo([generation = SceneControl::Generation()] {
      if (generation != SceneControl::Generation()) return;  // the game has started all over meanwhile
      SceneControl::SceneInstance()->SetStateOpenScene(SCENE_TYPE::Title);
      ADControl::InitOfferwallByRegion();
    });
  }
};

const SceneControl::Factory<EntryScene> scene{SCENE_TYPE::Entry};

}  // namespace
