#pragma once
#include "data/records/text.h"
#include "engine/engine.h"
#include "net/enums.h"

enum class LocaleType : int32_t { Icon, Title, Button, Message };  // a part of a popup's texts

// Every text of the game, by its code, in the player's language. What came with the game serves until the tables are
// downloaded, and where these have no text.
class LocaleControl {
 public:
  static void Open();
  static void Close();
  static bool IsOpened();

  // An unknown code is an empty text.
  static std::string GetString(int32_t code);
  static std::string GetStringWantlang(int32_t code, Language);
  static std::string GetString_DeviceLanguage(int32_t code);  // before a language was chosen
  static std::string GetString_BuiltIn(int32_t code);         // as it came with the game
  static std::string GetString_BuiltIn(int32_t code, Language);
  static std::string GetString(int32_t popupCode, LocaleType, int32_t index = 0);
  static std::string TryParseString(std::string_view code);  // empty when it is no number

  static Language LanguageCode();
  static void SetLanguageCode(Language);
  static bool IsOnJapanese();  // else Japanese players get English
  static void SetIsOnJapanese(bool);
  static Shared<::LanguageData> LanguageData();                     // the present language; null when it isn't listed
  static Language LanguageBuiltInType() { return LanguageCode(); }  // picks among pictures that came with the game

  // The device's language is chosen before the game knows whether Japanese is on, and so once more after that.
  static inline bool IsReCheckedLanguage = false;
  static void RecheckDeviceLanguage();
};

inline std::string T(int32_t code) { return LocaleControl::GetString(code); }  // the screens are full of it

// The texts of the popups that the tables describe. Open while the contents are.
class LocalePopupControl {
 public:
  struct Data {
    Shared<LocalePopupData> model;

    int32_t Code() const { return model->code32; }
    std::string Icon() const { return LocaleControl::GetString(model->icon); }
    std::string Title() const { return LocaleControl::GetString(model->title); }
    std::string GetMessage(int32_t index) const;  // beyond the last: empty
    std::string GetButton(int32_t index) const;   // 0: Cancel, or the only one; 1: OK
  };

  static void Open();
  static void Close();
  static bool IsOpened();
  static const Data* Find(int32_t code);  // null: there is no such popup
};
