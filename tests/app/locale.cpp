#include "app/texts/locale.h"

#include "app/texts/language.h"
#include "data/open_storage.h"
#include "tests/support/log_lines.h"
#include "tests/support/resource_files.h"
#include "tests/support/test.h"

namespace {

using enum Language;
constexpr Language noLanguage{4};

Shared<LocaleData> text(int32_t code, std::string korean, std::string english, std::string thai = "") {
  auto made = std::make_shared<LocaleData>();
  made->code32 = code;
  made->koKR = std::move(korean);
  made->enUS = std::move(english);
  made->thTH = std::move(thai);
  return made;
}

// The game came with the texts 1 to 3, and has downloaded 1, 3 and 4.
struct Texts {
  Headless game;

  Texts() {
    ResourceFiles files{
        {"Data/locale_builtin",
         ",code,koKR,enUS,esES,ptPT,idID,zhCN,zhTW,jpJP,thTH\n-,,,,,,,,,,\n-,,,,,,,,,,\n"
         "-,1,old ko,old en,,,,,,old ja,\n-,2,,two en,,,,,,,\n-,3,three ko,,,,,,,,three th\n-,1,again,,,,,,,,\n"},
        {"Data/language_builtin", "code,value\n-,-\n-,-\n0,한국어\n1,English\n"                                 }
    };
    LocaleControl::Open();
    auto japanese = text(1, "ko", "en");
    japanese->jpJP = "ja";
    Storage<int32_t, LocaleData>::Open({japanese, text(3, "", ""), text(4, "four ko", "four en")},
                                       [](auto& row) { return row.code32; });
  }
  ~Texts() { LocaleControl::Close(); }
};

}  // namespace

TEST(Locale, whatATextFallsBackTo) {
  struct Case {
    int32_t code;
    Language language;
    std::string text, builtIn;
    bool isOnJapanese = false;
  } cases[] = {
      {1, koKR, "ko", "old ko"},
      {1, thTH, "en", ""},
      {1, jpJP, "en", "old en"},
      {1, jpJP, "ja", "old ja", true},
      {1, noLanguage, "en", ""},
      {2, koKR, "", ""}, // no English in its place among those that came with the game
      {2, enUS, "two en", "two en"},
      {3, thTH, "three th", "three th"},
      {4, thTH, "four en", ""},
      {5, enUS, "", ""},
      {0, enUS, "", ""},
  };
  Texts texts;
  for (auto& c : cases) {
    LocaleControl::SetIsOnJapanese(c.isOnJapanese);
    auto name = fmt::format("{} in {}", c.code, int(c.language));
    EXPECT_EQ(LocaleControl::GetStringWantlang(c.code, c.language), c.text) << name;
    EXPECT_EQ(LocaleControl::GetString_BuiltIn(c.code, c.language), c.builtIn) << name;
  }
}

TEST(Locale, chosenLanguage) {
  Texts texts;
  LocaleControl::SetLanguageCode(koKR);
  EXPECT_EQ(LocaleControl::GetString(4), "four ko");
  EXPECT_EQ(LocaleControl::LanguageData()->value, "한국어");
  LocaleControl::SetLanguageCode(jpJP);
  EXPECT_EQ(LocaleControl::LanguageCode(), enUS);  // and stays so when Japanese comes later
  LocaleControl::SetIsOnJapanese(true);
  EXPECT_EQ(LocaleControl::LanguageCode(), enUS);
  EXPECT_EQ(LocaleControl::GetString(4), "four en");

  LocaleControl::SetLanguageCode(koKR);
  LocaleControl::RecheckDeviceLanguage();
  EXPECT_EQ(LocaleControl::LanguageCode(), koKR);
  LocaleControl::IsReCheckedLanguage = true;
  LocaleControl::RecheckDeviceLanguage();  // the device speaks English
  EXPECT_EQ(LocaleControl::LanguageCode(), enUS);
  EXPECT_FALSE(LocaleControl::IsReCheckedLanguage);

  for (auto code : {"4", " 4\n", "+4"}) EXPECT_EQ(LocaleControl::TryParseString(code), "four en") << code;
  for (auto code : {"", " ", "4x", "+-4", "99999999999", "four"}) EXPECT_EQ(LocaleControl::TryParseString(code), "");
}

TEST(Locale, languageOfTheDevice) {
  Headless game;
  for (bool isOnJapanese : {false, true}) {
    LocaleControl::SetIsOnJapanese(isOnJapanese);
    std::pair<std::string, Language> cases[] = {
        {"ko",    koKR                      },
        {"zh",    zhCN                      },
        {"zh-TW", zhTW                      },
        {"th",    thTH                      },
        {"ja",    isOnJapanese ? jpJP : enUS},
        {"fr",    enUS                      },
        {"kok",   enUS                      },
        {"",      enUS                      }
    };
    for (auto& [device, language] : cases) EXPECT_EQ(LanguageConvert::ConvertLanguage(device), language) << device;
  }
}

TEST(Locale, textsOfPopups) {
  Texts texts;
  auto row = std::make_shared<LocalePopupData>();
  row->code32 = 51;
  row->title = 1;
  row->messages = {4, 2};
  Storage<int32_t, LocalePopupData>::Open({row}, [](auto& r) { return r.code32; });
  EXPECT_EQ(LocaleControl::GetString(51, LocaleType::Title), "");
  LocalePopupControl::Open();
  LocaleControl::SetLanguageCode(enUS);
  EXPECT_EQ(LocaleControl::GetString(51, LocaleType::Title), "en");
  EXPECT_EQ(LocaleControl::GetString(51, LocaleType::Message, 1), "two en");
  auto popup = LocalePopupControl::Find(51);
  LocaleControl::SetLanguageCode(koKR);
  EXPECT_EQ(popup->GetMessage(0), "four ko");
  EXPECT_EQ(popup->GetMessage(2) + popup->GetMessage(-1) + popup->GetButton(0) + popup->Icon(), "");
  EXPECT_FALSE(LocalePopupControl::Find(52));
  LocalePopupControl::Close();
  EXPECT_FALSE(LocalePopupControl::Find(51));
}

TEST(Locale, shippedTables) {
  Headless game;
  LogLines log;
  LocaleControl::Open();
  EXPECT_TRUE(log.lines.empty()) << log.lines[0];
  EXPECT_EQ(LocaleControl::GetString(21600000), "OK");

  ResourceFiles broken{
      {"Data/locale_builtin", ",,\n,,\n,,\n-,1,too short\n"}
  };
  LocaleControl::Open();
  EXPECT_EQ(LocaleControl::GetString(21600000), "");
  EXPECT_FALSE(log.lines.empty());
}
