/*
 * Gives the store's window the pages of its news and carries its requests about marks, backgrounds
 * and their sorting to the controls concerned. The sorts share one state: DisplayTapSortSetting
 * remembers the chosen menu, and sorting by possession or by group applies to that menu, so the
 * choice of a menu has to come first.
 */
#include "app/players/profile.h"
#include "app/scenes/scene_control.h"
#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "device/audio/sound_fx.h"
#include "foundation/event_bus.h"
#include "lobby/backgrounds/my_lobby_assist.h"
#include "lobby/backgrounds/my_lobby_control.h"
#include "specialstores/shop/my_store_info_control.h"
#include "stage/game_control.h"
#include "store/flows.h"
#include "store/products/store_news_control.h"
#include "store/store_assist.h"

// StoreAssist: what the window asks for its pages. The cells of products are in item_params.h.

void StoreAssist::SetNewsItem(const std::function<void(std::vector<StoreNewsView::Param>)>& show) {
  std::vector<StoreNewsView::Param> pages;
  for (auto& banner : StoreNewsControl::DisplayList())
    pages.push_back({banner->ProductImagePath(), banner->LinkedStore()});
  // Without banners the list is empty, but `show` is still called with it.
  if (show) show(std::move(pages));
}

void StoreAssist::CheckNewMark(int16_t menu) {
  StoreMenuControl::CheckNewMark(menu, false);
  constexpr int16_t personalStore = 6;  // the table may have a menu of this code beside MyStore
  if (menu == personalStore) MyStoreInfoControl::IsNew = false;
}

void StoreAssist::MyLobbyDataRefresh() {
  if (GameControl::MyLobbyViewType == 1 && SceneControl::SceneId() == SCENE_TYPE::Lobby)
    BroadcastTunnel<std::string, NoArgs>::Notify(EventKeys::ShowLobby);
}

// --- Backgrounds

namespace {

using HaveSort = MyLobbyControl::HaveSortType;
using GroupSort = MyLobbyControl::GroupSortType;

int16_t BgStoreCurrentCode = -1;  // the menu that was chosen last

}  // namespace

void StoreAssist::OnClickBGStoreItem(int32_t index) {
  auto window = StoreFlows::Current();
  if (!window) return;
  SoundFx::Play(AssetControl::SOUND_SELECT);
  // The window is inactive while the details stand in its place; the callback below hands it to
  // StoreFlows::Return afterwards.
  window->Hide();
  MyLobbyAssist::OpenMyLobbyStoreDetailPopup(index, {}, window, false, [window] { StoreFlows::Return(window); });
}

void StoreAssist::DisplayTapSortSetting(int16_t menu, const Done& done) {
  BgStoreCurrentCode = menu;
  MyLobbyControl::SortSetting(menu, HaveSort::NONE, GroupSort::NONE);
  if (done) done();
}

void StoreAssist::DisplayHaveSortSetting(HaveType type, const Done& done) {
  // The order must match the values of HaveType: 0 picks ALL, 1 HAVE and 2 NOTHAVE. A further
  // value there needs an entry here, or the index runs past the end.
  constexpr HaveSort sorts[] = {HaveSort::ALL, HaveSort::HAVE, HaveSort::NOTHAVE};  // by HaveType
  MyLobbyControl::SortSetting(BgStoreCurrentCode, sorts[size_t(type)], GroupSort::NONE);
  if (done) done();
}

void StoreAssist::DisplayGroupSortSetting(Ref<Profile> chosenGroup, Done closed, std::function<void(int32_t)> chosen) {
  // Captures copies, because the choice may come after this method has returned. A code of -1
  // stands for all groups; only then is the name on the profile set here.
  MyLobbyAssist::DisplayGroupSortSetting(chosenGroup, std::move(closed), [=](int32_t code) {
    bool isAll = code == -1;
    MyLobbyControl::SortSetting(BgStoreCurrentCode, HaveSort::NONE, isAll ? GroupSort::ALL : GroupSort::GROUP);
    if (isAll) chosenGroup->UpdateProfileName(LocaleControl::GetString(40103078));
    if (chosen) chosen(code);
  });
}
