/*
 * Shows the full-screen pictures for a part of the game and remembers in the preferences that they
 * were seen. Open either calls back right away or starts the Show task, which loads the textures
 * and opens the popup. One file-wide state holds the present request, and its number lets a late
 * load or a late closing notice that another request, or none, has taken its place.
 */
#include "settings/help_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "engine/store.h"
#include "foundation/log.h"
#include "foundation/task_manager.h"
#include "net/network_control.h"
#include "settings/screens/full_help_popup.h"

namespace {

using STATE = HelpControl::STATE;

struct State {
  std::function<void()> closed;
  int32_t number = 0;      // of the present help; 0: there is none
  bool isLoading = false;  // under the loading indicator
} state;

// Kept outside State, which is wiped after each help: a counter wiped with it would give out old
// numbers again, and a late Show could take itself for the present one. The first help gets 1, so
// 0 stays free for none.
int32_t openings = 0;

std::string KeyOf(STATE topic) {
  // Indexed by the value of STATE, so the order must follow the enum: Store is 5 and gives
  // "help_full_Store". The names are part of stored keys; a changed one forgets that its topic was
  // seen.
  constexpr std::string_view names[] = {"League",    "Music",         "Card",        "CardBook",   "Message",
                                        "Store",     "Etc",           "Probability", "StarLeague", "StarMusic",
                                        "LiveTheme", "Store_LobbyBG", "MusicBattle"};
  return fmt::format("help_full_{}", names[size_t(topic)]);
}

void Complete() {
  // The state is emptied before the callback runs, so a callback that opens the next help doesn't
  // have its request wiped afterwards.
  if (auto closed = std::exchange(state, {}).closed) closed();
}

// Drops the present request without telling its callback, and takes the indicator down only if
// that request is still loading.
void GiveUp() {
  if (std::exchange(state, {}).isLoading) LoadingIndicator::Complete();
}

void OnClosed(STATE topic, int32_t number) {
  // A popup that closes after its help was replaced or given up marks nothing as seen and calls
  // nobody.
  if (number != state.number) return;
  if (!NetworkControl::IsOfferwallTutorialFinish()) NetworkControl::SetOfferwallTutorialFinish(true);
  HelpAssist::MarkSeen(topic);
  Complete();
}

Task Show(STATE topic, int32_t number, HelpControl::Pictures pictures) {
  state.isLoading = true;
  LoadingIndicator::Active();
  auto params = std::make_shared<FullHelpPopup::Params>();
  params->recycle = false;
  params->btnOkIsImage = true;
  params->textures =
      co_await answered<std::vector<Shared<Texture>>>([&](auto done) { HelpControl::Load(pictures, std::move(done)); });
  // A GiveUp during the load has already taken the indicator down, so a replaced help leaves
  // without touching it.
  if (number != state.number) co_return;
  state.isLoading = false;
  LoadingIndicator::Complete();
  if (params->textures.empty()) {  // another time, then
    DebugX::LogWarning("None of the {0} pictures of {1} could be loaded", pictures.size(), KeyOf(topic));
    co_return Complete();
  }
  ViewControl::OpenPopup("Custom/Popup_Full_Help", params,
                         ViewControl::Telling([topic, number] { OnClosed(topic, number); }));
}

}  // namespace

bool HelpAssist::IsSeen(STATE topic) {
  // With help switched off every topic counts as seen, so Open calls back at once.
  return !HelpControl::IsEnableHelp || engine::preferences().getText(KeyOf(topic)) == "True";
}
void HelpAssist::MarkSeen(STATE topic) { engine::preferences().setText(KeyOf(topic), "True"); }

void HelpAssist::Open(STATE topic, std::function<void()> closed) {
  // Must come before the assignment, which overwrites isLoading: the indicator of a load under way
  // would otherwise stay up.
  GiveUp();
  state = {std::move(closed), ++openings};
  if (IsSeen(topic)) return Complete();
  auto pictures = HelpControl::FindFullImages(topic, LocaleControl::LanguageBuiltInType());
  if (pictures.empty()) return Complete();
  CoroutineTaskManager::AddTask(Show(topic, state.number, std::move(pictures)));
}
void HelpAssist::Close() { GiveUp(); }
