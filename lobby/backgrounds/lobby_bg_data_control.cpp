/*
 * Keeps one Data for each row of the background table and finds them by code. Open fills
 * state.list from Storage, then looks up the codes of the DefaultBG setting in it. Close empties
 * the list but not the defaults, whose shared pointers keep their Data alive.
 */
#include "lobby/backgrounds/lobby_bg_data_control.h"

#include "app/ports/lobby.h"
#include "app/texts/locale.h"
#include "content/paths.h"
#include "content/pending.h"
#include "data/ports.h"
#include "foundation/log.h"
#include "foundation/record.h"
#include "ui/readable_color.h"

namespace {

constexpr int32_t noLongerOffered = 9999;  // a group

struct State {
  std::vector<Shared<LobbyBgDataControl::Data>> list, defaults;
} state;

const ContentControl control{"LobbyBgDataControl", &LobbyBgDataControl::Open, &LobbyBgDataControl::Close};
const ConfiguredSetting defaults{"LobbyBgDataControl.DefaultBG", &LobbyBgDataControl::DefaultBG};
// Fills the port during static initialization. The name is empty when Find has nothing, as before
// Open or after Close.
const bool isFilled = [] {
  Ports::LobbyBgDataControl_ItemName = [](int16_t code) {
    auto background = LobbyBgDataControl::Find(code);
    return background ? background->ItemName() : "";
  };
  return true;
}();

// Reads a text such as "[1,2]" into the codes 1 and 2. An empty setting gives no codes silently; a
// malformed one is logged and gives none, so Open still goes on.
std::vector<int16_t> DefaultCodes() {
  if (LobbyBgDataControl::DefaultBG.empty()) return {};
  try {
    return fromText<std::vector<int16_t>>(LobbyBgDataControl::DefaultBG);
  } catch (const std::exception& wrong) {
    DebugX::LogWarning("The lobby's usual backgrounds can't be read: {0}", wrong.what());
    return {};
  }
}

Shared<DownloadPath> Picture(const LobbyBgData& row, const std::string& url, std::string_view suffix) {
  return AssetPathControl::ToImagePath(url, AssetPathControl::PATH_FOLDER_IMAGE_LOBBY_BG_STORE,
                                       std::to_string(row.code), suffix);
}

}  // namespace

// The pictures are built from *model, so model must stay declared before them and row must not be
// null.
LobbyBgDataControl::Data::Data(Shared<LobbyBgData> row)
    : model(std::move(row)),
      small_(Picture(*model, model->bgImageSmall, "_s")),
      large_(Picture(*model, model->bgImageLarge, "_l")) {
  AssetControl::AddDownloadPath(small_);
}

bool LobbyBgDataControl::Data::IsAvailable() const { return GroupID() != noLongerOffered; }
std::string LobbyBgDataControl::Data::BgName() const { return LocaleControl::GetString(model->bgName); }
std::string LobbyBgDataControl::Data::ItemName() const { return LocaleControl::GetString(model->itemName); }
Color LobbyBgDataControl::Data::ProductBgColor() const {
  return ReadableColor(model->productBgColor, {0, 0, 0, 255}, "lobby background", Code());
}
Color LobbyBgDataControl::Data::ProductFontColor() const {
  return ReadableColor(model->productFontColor, {255, 255, 255, 255}, "lobby background", Code());
}

void LobbyBgDataControl::Open() {
  Close();
  for (auto row : Storage<int16_t, LobbyBgData>::Values()) state.list.push_back(std::make_shared<Data>(row));
  state.defaults.clear();
  // Find searches state.list, so this must follow the loop that fills it. Codes without a row are
  // skipped: with rows 1 and 3, "[1,2,3]" gives backgrounds 1 and 3.
  for (auto code : DefaultCodes())
    if (auto background = Find(code)) state.defaults.push_back(background);
}
void LobbyBgDataControl::Close() { state.list.clear(); }  // the usual ones stay

Shared<LobbyBgDataControl::Data> LobbyBgDataControl::Find(int16_t code) {
  auto found = std::ranges::find(state.list, code, [](auto& background) { return background->Code(); });
  return found == state.list.end() ? nullptr : *found;
}
const std::vector<Shared<LobbyBgDataControl::Data>>& LobbyBgDataControl::All() { return state.list; }
const std::vector<Shared<LobbyBgDataControl::Data>>& LobbyBgDataControl::DefaultBGData() { return state.defaults; }
