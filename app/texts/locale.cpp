/*
 * Finds texts by code in two layers: the table in Texts, and the shipped rows kept in
 * state.builtIn. GetString passes the player's language to GetStringWantlang, which tries that
 * language, then English in the same row, then the shipped row. Open fills the shipped layer, and
 * the language itself is read from the preferences at each call. Popups sit on top: their rows
 * hold codes, and each part of a popup leads back to GetString.
 */
#include "app/texts/locale.h"

#include "app/texts/language.h"
#include "app/texts/rewording.h"
#include "data/ports.h"
#include "data/shipped_table.h"
#include "foundation/string.h"
#include "net/version.h"

namespace {

using Texts = Storage<int32_t, LocaleData>;
using Languages = Storage<int16_t, LanguageData>;

constexpr std::string_view languageKey = "language", japaneseKey = "dlfqhsdjtjfwjd";

struct State {
  bool isOpened = false;
  std::unordered_map<int32_t, Shared<LocaleData>> builtIn;
  std::set<int32_t> missing;  // codes that the log knows already
} state;

struct PopupState {
  bool isOpened = false;
  std::unordered_map<int32_t, LocalePopupControl::Data> map;
} popups;

// Null for a number that is no language.
const std::string* TextIn(const LocaleData& text, Language language) {
  switch (language) {
    case Language::koKR:
      return &text.koKR;
    case Language::enUS:
      return &text.enUS;
    case Language::esES:
      return &text.esES;
    case Language::ptPT:
      return &text.ptPT;
    case Language::idID:
      return &text.idID;
    case Language::zhCN:
      return &text.zhCN;
    case Language::zhTW:
      return &text.zhTW;
    case Language::jpJP:
      // While Japanese is off, even a caller that asks for it by name gets the English text.
      return LocaleControl::IsOnJapanese() ? &text.jpJP : &text.enUS;
    case Language::thTH:
      return &text.thTH;
  }
  return nullptr;
}

// GetStringWantlang and GetString_BuiltIn both hand out their texts through here, so a rewording
// reaches either layer.
std::string Shown(const std::string& text) { return Reworded ? Reworded(text) : text; }

void TellMissing(int32_t code) {
  // insert tells whether the code is new, so each is logged once however often a screen asks. Zero
  // and negative codes aren't logged.
  if (code > 0 && state.missing.insert(code).second) DebugX::Log("there is no text {0}", code);
}

ConfiguredSetting japanese{"LocaleControl.IsOnJapanese", &LocaleControl::IsOnJapanese, &LocaleControl::SetIsOnJapanese};
ContentControl popupTexts{"LocalePopupControl", &LocalePopupControl::Open, &LocalePopupControl::Close};

}  // namespace

void LocaleControl::Open() {
  using enum TypeUtility::CsvToJsonParseInfo::TYPE;
  Close();
  state.isOpened = true;
  OpenShippedTable<int32_t, LocaleData>("Data/locale_builtin",
                                        {
                                            {"code", Plain },
                                            {"koKR", String},
                                            {"enUS", String},
                                            {"esES", String},
                                            {"ptPT", String},
                                            {"idID", String},
                                            {"zhCN", String},
                                            {"zhTW", String},
                                            {"jpJP", String},
                                            {"thTH", String}
  },
                                        1, [](auto& text) { return text.code32; });
  state.builtIn.clear();
  // Taken right after the shipped table was opened. The shared pointers keep these rows for
  // GetString_BuiltIn, whatever Texts holds later. Of two rows with one code, the first stays.
  for (auto text : Texts::Values()) state.builtIn.try_emplace(text->code32, text);
  OpenShippedTable<int16_t, ::LanguageData>("Data/language_builtin",
                                            {
                                                {"code",  Plain },
                                                {"value", String}
  },
                                            0, [](auto& language) { return language.code; });
  // A stored -1 stands for no language, and is replaced by that of the build.
  if (LanguageCode() == Language(-1)) SetLanguageCode(VersionControl::BuildLanguage());
}

void LocaleControl::Close() { state.isOpened = false; }  // texts can be asked for until the next Open
bool LocaleControl::IsOpened() { return state.isOpened; }

std::string LocaleControl::GetString(int32_t code) {
  bool isKnown = state.builtIn.contains(code) || (Texts::IsOpened() && Texts::Find(code));
  if (!isKnown) TellMissing(code);  // the questions below are also asked to see whether there is one
  return GetStringWantlang(code, LanguageCode());
}

std::string LocaleControl::GetStringWantlang(int32_t code, Language language) {
  if (auto text = Texts::IsOpened() ? Texts::Find(code) : nullptr) {
    auto wanted = TextIn(*text, language);
    // An empty text counts as none: a row with empty thTH and "Start" in enUS gives "Start" to a
    // Thai player. With both empty the shipped row is asked.
    if (wanted && !wanted->empty()) return Shown(*wanted);
    if (!text->enUS.empty()) return Shown(text->enUS);
  }
  return GetString_BuiltIn(code, language);
}

std::string LocaleControl::GetString_DeviceLanguage(int32_t code) {
  return GetStringWantlang(code, LanguageConvert::ConvertLanguage(App::language()));
}

std::string LocaleControl::GetString_BuiltIn(int32_t code) { return GetString_BuiltIn(code, LanguageBuiltInType()); }
std::string LocaleControl::GetString_BuiltIn(int32_t code, Language language) {
  auto found = state.builtIn.find(code);
  auto text = found == state.builtIn.end() ? nullptr : TextIn(*found->second, language);
  // There is no step to English here: a row whose text in this language is empty gives an empty
  // text.
  return text ? Shown(*text) : "";
}

std::string LocaleControl::TryParseString(std::string_view code) {
  constexpr std::string_view blanks = " \t\r\n";
  auto first = std::min(code.find_first_not_of(blanks), code.size());
  // For " 42 " first is 1 and the last digit is at 2, so the length is 2 + 1 - 1 = 2. When there
  // are just blanks, first is the size and the result is empty.
  auto digits = code.substr(first, code.find_last_not_of(blanks) + 1 - first);
  // "+42" is read as 42. "+-5" keeps its plus, since without it the valid number -5 would be left.
  if (digits.starts_with('+') && !digits.starts_with("+-")) digits.remove_prefix(1);
  auto number = StringExtension::TryParse<int32_t>(digits);
  return number ? GetString(*number) : "";
}

std::string LocaleControl::GetString(int32_t popupCode, LocaleType type, int32_t index) {
  // The index matters for buttons and messages; icon and title ignore it.
  auto popup = LocalePopupControl::Find(popupCode);
  if (!popup) return "";
  switch (type) {
    case LocaleType::Icon:
      return popup->Icon();
    case LocaleType::Title:
      return popup->Title();
    case LocaleType::Button:
      return popup->GetButton(index);
    case LocaleType::Message:
      return popup->GetMessage(index);
  }
  return "";
}

Language LocaleControl::LanguageCode() {
  auto language = Language(preferences().getInt(languageKey, int32_t(VersionControl::BuildLanguage())));
  if (language != Language::jpJP || IsOnJapanese()) return language;
  // Reading can write: a stored Japanese is replaced by English while Japanese is off. Switching
  // it on later doesn't bring the old choice back, so RecheckDeviceLanguage or the player must set
  // it again.
  SetLanguageCode(Language::enUS);
  return Language::enUS;
}
void LocaleControl::SetLanguageCode(Language language) { preferences().setInt(languageKey, int32_t(language)); }

bool LocaleControl::IsOnJapanese() { return preferences().getInt(japaneseKey) == 1; }
void LocaleControl::SetIsOnJapanese(bool isOn) { preferences().setInt(japaneseKey, isOn); }

Shared<LanguageData> LocaleControl::LanguageData() {
  return Languages::IsOpened() ? Languages::Find(int16_t(LanguageCode())) : nullptr;
}

void LocaleControl::RecheckDeviceLanguage() {
  // The flag is cleared as it is read, so one request leads to one check, and a language chosen
  // afterwards isn't overwritten by further calls.
  if (!std::exchange(IsReCheckedLanguage, false)) return;
  SetLanguageCode(LanguageConvert::ConvertLanguage(App::language()));
}

// --- Popups.

namespace {

std::string TextAt(const std::vector<int32_t>& codes, int32_t index) {
  return index >= 0 && size_t(index) < codes.size() ? LocaleControl::GetString(codes[size_t(index)]) : "";
}

}  // namespace

std::string LocalePopupControl::Data::GetMessage(int32_t index) const { return TextAt(model->messages, index); }
std::string LocalePopupControl::Data::GetButton(int32_t index) const { return TextAt(model->buttons, index); }

void LocalePopupControl::Open() {
  // Replaces the whole map, so nothing remains from an earlier Open.
  popups = {.isOpened = true, .map{}};
  for (auto [code, row] : Storage<int32_t, LocalePopupData>::KeyValues()) popups.map.try_emplace(code, Data{row});
}
void LocalePopupControl::Close() { popups = {}; }
bool LocalePopupControl::IsOpened() { return popups.isOpened; }
// The pointer leads into the map and is good until the next Open or Close. Whoever needs the texts
// longer should copy the Data, which shares the row.
const LocalePopupControl::Data* LocalePopupControl::Find(int32_t code) {
  auto found = popups.map.find(code);
  return found == popups.map.end() ? nullptr : &found->second;
}
