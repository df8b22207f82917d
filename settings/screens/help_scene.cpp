#include "settings/screens/help_scene.h"

#include "app/overlays/fade.h"
#include "app/overlays/loading_indicator.h"
#include "app/scenes/scene_control.h"
#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "device/audio/bgm_player.h"
#include "device/audio/sound_fx.h"
#include "net/network_control.h"
#include "settings/help_control.h"
#include "settings/server_notice_control.h"
#include "settings/step_aside.h"
#include "stage/game_control.h"
#include "themes/live_theme_control.h"

namespace {

struct Place {
  int32_t tab = 0, page = 0;
} openPlace;

void ShowChances(const Ref<HelpView>& view) {
  auto address = NetworkControl::ProbabilityUrl();
  if (!address.empty()) UriExecuteControl::OpenUri(address, false, {}, StepAside(view));
}

}  // namespace

void HelpScene::ResetOpenPage(int32_t tab, int32_t page) { openPlace = {tab, page}; }

void HelpScene::OnOpen() {
  BgmPlayer::PlaySingle(AssetControl::BGM_MAIN);
  sceneView_ = SceneViewComponent.as<HelpView>();
  sceneView_->SetButtonState(openPlace.tab);
  sceneView_->BindEvent(HelpView::EVENT::Select,
                        [this](int32_t, const Value& tab) { OnSelect(convert<int32_t>(tab)); });
  sceneView_->PageJumpComplete = [](int32_t) { SoundFx::Play(AssetControl::SOUND_SLIDEGROUPLIST); };
  LoadingIndicator::Complete();
  Fade::Close();
  sceneView_->ShowTab(HelpView::TabButtonTypes::LiveBook, LiveThemeControl::IsLiveThemeOpen());
  GameControl::SelectedRehearsal.Set(Rehearsal::STANDARD);
  sceneView_->startTask(Enter());
}

Task HelpScene::Enter() {
  SetState(STATE::Wait);
  LoadingIndicator::Active();
  for (size_t tab = 0; tab < HelpControl::TabCount(); ++tab) {
    auto item = helpItemList_.emplace_back(std::make_shared<Item>());
    HelpControl::Load(HelpControl::FindImages(tab, LocaleControl::LanguageBuiltInType()), [item](auto textures) {
      item->textures = std::move(textures);
      item->isWait = false;
    });
  }
  co_await until([this] { return std::ranges::none_of(helpItemList_, [](auto& item) { return item->isWait; }); });
  LoadingIndicator::Complete();

  SetState(STATE::WaitDone);
  auto place = std::exchange(openPlace, {});
  ShowMenu(place.tab, place.page);
  ServerNoticeControl::StartServerNotice();
}

void HelpScene::ShowMenu(int32_t tab, int32_t page) {
  SetState(STATE::Menu);
  selectedIndex_ = tab;
  if (size_t(tab) >= helpItemList_.size()) return;
  sceneView_->SetData(
      helpItemList_[size_t(tab)]->textures, HelpControl::FindButtonText(size_t(tab)),
      [view = sceneView_] { ShowChances(view); }, page);
}

void HelpScene::OnSelect(int32_t tab) {
  if (tab == selectedIndex_) return;
  SoundFx::Play(AssetControl::SOUND_SELECT);
  ShowMenu(tab, 0);
}

void HelpScene::OnBack() {
  SoundFx::Play(AssetControl::SOUND_CLOSE);
  LoadingIndicator::Active();
  SetStateOpenScene(SceneControl::PrevSceneId());
}

void HelpScene::OnClose() {
  SceneControl::IsUpdateGC = true;
  helpItemList_.clear();
  if (sceneView_) sceneView_->RemoveEvent(HelpView::EVENT::Select);
}
