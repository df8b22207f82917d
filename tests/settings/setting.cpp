#include "settings/setting.h"

#include "engine/store.h"
#include "tests/support/test.h"

namespace {

engine::KeyStore& stored() { return engine::preferences(); }

}  // namespace

TEST(Setting, isStoredAsOtherVersionsReadIt) {
  Headless game;
  EXPECT_EQ(Setting::NoteSync(), 0);
  EXPECT_EQ(Setting::Calibration(), 0);
  EXPECT_EQ(Setting::Quality(), -1);
  EXPECT_FALSE(Setting::IsLowQuality());
  EXPECT_EQ(Setting::ArtistVoice(), 0);
  EXPECT_EQ(Setting::ArtistLettering(), 0);

  Setting::SetNoteSync(4);
  Setting::SetCalibration(0.5f);
  Setting::SetQuality(0);
  EXPECT_EQ(stored().getInt("setting_sync"), 4);
  EXPECT_EQ(stored().getFloat("setting_cali"), 0.5f);
  EXPECT_TRUE(Setting::IsLowQuality());
  stored().setInt("setting_quality", 1);
  EXPECT_FALSE(Setting::IsLowQuality());

  struct Switch {
    const char* key;
    bool (*get)();
    void (*set)(bool);
  } inverted[] = {
      {"MUSCINFO_SWITCH", &Setting::MusicInfo,     &Setting::SetMusicInfo    },
      {"INVENTORY_SORT",  &Setting::InventorySort, &Setting::SetInventorySort},
  };
  for (auto& each : inverted) {
    EXPECT_TRUE(each.get()) << each.key;
    each.set(false);
    EXPECT_EQ(stored().getInt(each.key), 1);
    EXPECT_FALSE(each.get());
    each.set(true);
    EXPECT_EQ(stored().getInt(each.key), 0);
  }
}

TEST(Setting, bannersAreOnUnlessTheTextSaysNo) {
  Headless game;
  EXPECT_TRUE(Setting::LocalNotice());
  Setting::SetLocalNotice(false);
  EXPECT_EQ(stored().getText("LOCALNOTICE_SWITCH"), "False");
  for (auto& [text, isOn] : {
           std::pair("false", false), {"FALSE",    false},
             {"True",     true },
             {"nonsense", true },
             {"",         true }
  }) {
    stored().setText("LOCALNOTICE_SWITCH", text);
    EXPECT_EQ(Setting::LocalNotice(), isOn) << text;
  }
}

// What another program has written there counts as nothing.
TEST(Setting, damagedValues) {
  Headless game;
  for (auto key : {"setting_sync", "setting_cali", "setting_quality", "MUSCINFO_SWITCH", "INVENTORY_SORT",
                   "ARTIST_VOICE", "ARTIST_LETTERING"})
    stored().setText(key, "damaged");
  EXPECT_EQ(Setting::NoteSync(), 0);
  EXPECT_EQ(Setting::Calibration(), 0);
  EXPECT_EQ(Setting::Quality(), -1);
  EXPECT_TRUE(Setting::MusicInfo());
  EXPECT_TRUE(Setting::InventorySort());
  EXPECT_EQ(Setting::ArtistVoice(), 0);
  EXPECT_EQ(Setting::ArtistLettering(), 0);
}
