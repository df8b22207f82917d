#include "battle/common_control.h"

#include "content/paths.h"
#include "content/pending.h"
#include "data/ports.h"

namespace {

struct {
  bool isOpened = false;
  std::map<int16_t, Shared<MusicBattleCommonData>> rows;
  std::map<int16_t, Shared<DownloadPath>> sounds;  // that somebody has asked for
} state;

const ContentControl control{"MusicBattleCommonControl", &MusicBattleCommonControl::Open,
                             &MusicBattleCommonControl::Close};

}  // namespace

void MusicBattleCommonControl::Open() {
  Close();
  state.isOpened = true;
  for (auto row : Storage<int16_t, MusicBattleCommonData>::Values()) state.rows[row->code] = row;
  // It is heard on the result screen, so it comes with the other content; the rest is fetched before a battle.
  if (auto win = GetURL(Codes::JUDGMENT_WIN_SOUND)) AssetControl::AddDownloadPath(win);
}
void MusicBattleCommonControl::Close() { state = {}; }
bool MusicBattleCommonControl::IsOpened() { return state.isOpened; }

Shared<MusicBattleCommonData> MusicBattleCommonControl::Find(Codes code) {
  auto found = state.rows.find(int16_t(code));
  return found == state.rows.end() ? nullptr : found->second;
}
int32_t MusicBattleCommonControl::GetValue(Codes code, size_t index) {
  auto row = Find(code);
  return row ? row->integerValue.at(index).value_or(0) : 0;
}
float MusicBattleCommonControl::GetFloat(Codes code, float defaultValue) {
  auto row = Find(code);
  return row ? float(row->floatValue.value_or(0)) : defaultValue;
}
std::string MusicBattleCommonControl::GetString(Codes code) {
  auto row = Find(code);
  return row ? row->stringValue : "";
}
Shared<DownloadPath> MusicBattleCommonControl::GetURL(Codes code) {
  auto row = Find(code);
  if (!row || row->url.empty()) return nullptr;
  auto& sound = state.sounds[row->code];
  if (!sound)
    sound =
        AssetPathControl::ToSoundPath(row->url, AssetPathControl::PATH_FOLDER_MUSICBATTLE, std::to_string(row->code));
  return sound;
}
