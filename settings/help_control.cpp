/*
 * Gathers the pictures for the help tabs and the full-screen sets, whose addresses stand in texts
 * with consecutive codes, once in Korean and once in English. Open runs through the two tables of
 * plans and fills the file-wide state, so the texts have to be there before it. The finders read
 * that state, and Load fetches the textures of such a list in a task of its own.
 */
#include "settings/help_control.h"

#include "app/ports/settings.h"
#include "app/texts/locale.h"
#include "content/managed.h"
#include "content/paths.h"
#include "content/pending.h"
#include "data/ports.h"
#include "foundation/task_manager.h"

namespace {

using STATE = HelpControl::STATE;
using Pictures = HelpControl::Pictures;

struct SetPlan {
  STATE topic;
  int32_t firstText;       // the addresses stand in this text and those that follow, up to one that is empty
  int32_t buttonText = 0;  // 0: there is no button
};
// The position here is the number of the tab: Open fills state.tabs in this order, and
// FindButtonText uses the same number for both.
constexpr SetPlan tabs[] = {
    {STATE::League,      25106001},
    {STATE::Music,       25206001},
    {STATE::Card,        25306001},
    {STATE::CardBook,    25506001},
    {STATE::LiveTheme,   25706001},
    {STATE::Etc,         25406001},
    {STATE::Probability, 25606001},
};
constexpr SetPlan fullSets[] = {
    {STATE::League,        26106001 },
    {STATE::Music,         26206001 },
    {STATE::Card,          26306001 },
    {STATE::CardBook,      181401001},
    {STATE::Store,         25526003 },
    {STATE::Message,       26406001 },
    {STATE::StarLeague,    25600001 },
    {STATE::StarMusic,     25700001 },
    {STATE::LiveTheme,     26606001 },
    {STATE::Store_LobbyBG, 26406001 },
    {STATE::MusicBattle,   26706001 },
};

struct Set {  // there are pictures in these two languages only
  Pictures korean, english;
  // Any language but Korean gets the English pictures.
  const Pictures& In(Language language) const { return language == Language::koKR ? korean : english; }
};
struct State {
  std::vector<Set> tabs;
  std::map<STATE, Set> full;
} state;

const ContentControl control{"HelpControl", &HelpControl::Open, &HelpControl::Close};
const ConfiguredSetting isEnabled{"HelpControl.IsEnableHelp", &HelpControl::IsEnableHelp};
const bool isFilled = [] {
  Ports::HelpControl_IsEnableHelp = [] { return HelpControl::IsEnableHelp; };
  return true;
}();

Pictures Collect(int32_t firstText, Language language, const std::string& folder) {
  Pictures all;
  // If 25106001 and 25106002 have texts and 25106003 is empty, the League tab has two pictures. A
  // gap hides whatever follows it, and two sets need an empty text between them or the first runs
  // on into the second.
  for (int32_t code = firstText;; ++code) {
    auto address = LocaleControl::GetStringWantlang(code, language);
    if (address.empty()) return all;
    all.push_back(AssetPathControl::ToImagePath(address, folder, std::to_string(code), std::to_string(int(language))));
    AssetControl::AddDownloadPath(all.back());
  }
}
Set Collect(int32_t firstText, const std::string& folder) {
  return {Collect(firstText, Language::koKR, folder), Collect(firstText, Language::enUS, folder)};
}

// The list is taken by value, so the coroutine has its own copy to go on with after each wait.
Task LoadAll(Pictures pictures, std::function<void(std::vector<Shared<Texture>>)> loaded) {
  std::vector<Shared<Texture>> textures;
  for (auto& picture : pictures) {
    auto texture = co_await answered<Shared<Texture>>([&](auto done) {
      // The flag is ignored; whether a picture was had is judged by the texture alone.
      WWWManaged::GetCdnTexture(picture, [done](bool, Shared<Texture> got) { done(std::move(got)); });
    });
    if (texture) textures.push_back(std::move(texture));
  }
  // Called even when nothing could be loaded. The list is empty then, which HelpAssist's Show
  // checks for.
  loaded(std::move(textures));
}

}  // namespace

void HelpControl::Open() {
  // The tabs are appended, so opening twice without this would list each of them twice.
  Close();
  for (auto& plan : tabs) state.tabs.push_back(Collect(plan.firstText, AssetPathControl::PATH_FOLDER_IMAGE_HELP));
  for (auto& plan : fullSets)
    state.full[plan.topic] = Collect(plan.firstText, AssetPathControl::PATH_FOLDER_IMAGE_HELP_FULL);
}
void HelpControl::Close() { state = {}; }

Pictures HelpControl::FindFullImages(STATE topic, Language language) {
  auto found = state.full.find(topic);
  // A topic without a full-screen set, such as Etc or Probability, gives an empty list, which
  // HelpAssist::Open takes as nothing to show.
  return found == state.full.end() ? Pictures() : found->second.In(language);
}

size_t HelpControl::TabCount() { return state.tabs.size(); }
// at() throws std::out_of_range for a tab beyond TabCount(), whereas FindButtonText answers such a
// tab with an empty text.
Pictures HelpControl::FindImages(size_t tab, Language language) { return state.tabs.at(tab).In(language); }
std::string HelpControl::FindButtonText(size_t tab) {
  int32_t code = tab < TabCount() ? tabs[tab].buttonText : 0;
  return code > 0 ? LocaleControl::GetString(code) : "";
}

void HelpControl::Load(Pictures pictures, std::function<void(std::vector<Shared<Texture>>)> loaded) {
  CoroutineTaskManager::AddTask(LoadAll(std::move(pictures), std::move(loaded)));
}
