#include "cards/install_special_type_card_assist.h"
#include "cards/install_zoom_up_card_assist.h"
#include "content/stored/version_index.h"
#include "device/kits/stand_ins.h"
#include "tests/support/downloading_game.h"

namespace {

constexpr int32_t plain = 801001, withPhoto = 803001, withFilm = 802001, withSpace = 807002;

struct Installs : DownloadingGame {
  void open(int32_t code) {
    auto card = CardControl::Find(code);
    if (code == withSpace)
      InstallSpecialTypeCardAssist::Open(code, CardGrade::R, listener);
    else
      InstallZoomUpCardAssist::Open(card, listener);
  }
  void download() {
    answer("Popup_Notice_2Btn", "btnOk");
    ASSERT_TRUE(reach("btnOk")) << dump("PopupRoot");
    answer("Popup_Gauge", "btnOk");
    run(1.5);
  }
};

}  // namespace

TEST(CardMedia, askedForOnce) {
  Installs game;
  game.open(plain);  // it has none
  EXPECT_EQ(std::exchange(game.answers, ""), "yes ");
  for (int32_t code : {withPhoto, withFilm, withSpace}) {
    SCOPED_TRACE(code);
    game.open(code);
    game.download();
    EXPECT_EQ(std::exchange(game.answers, ""), "yes ");
    EXPECT_EQ(Popup::OpenCount(), 0);
    game.open(code);  // without a question
    EXPECT_EQ(std::exchange(game.answers, ""), "yes ");
  }
  auto film = CardControl::Find(withFilm), space = CardControl::Find(withSpace);
  EXPECT_TRUE(film->ZoomUpDataIsInstalled());
  EXPECT_TRUE(space->IsExistRemoveImageFile());
  EXPECT_TRUE(space->Theme->SpecialType->GetNeedResourceList(CardGrade::R).empty());
}

TEST(CardMedia, theirPlayerGivesUp) {
  struct Case {
    const char* name;
    std::function<void(Installs&)> giveUp;
  } cases[] = {
      {"at the question",        [](auto& game) { game.answer("Popup_Notice_2Btn", "btnCancel"); }},
      {"while it is downloaded",
       [](auto& game) {
         game.server.fault("/content/", "hang", 0);
         game.answer("Popup_Notice_2Btn", "btnOk");
         game.answer("Popup_Gauge", "btnCancel");
         game.server.mend();
       }                                                                                          },
      {"without a network",
       [](auto& game) {
         game.reach("Popup_Notice_2Btn");
         StandIns::Set("network", "none");
         game.answer("Popup_Notice_2Btn", "btnOk");
         game.answer("Popup_Exception_2Btn", "btnOk");  // tries again
         game.answer("Popup_Exception_2Btn", "btnCancel");
         StandIns::Set("network", "wifi");
       }                                                                                          },
  };
  Installs game;
  for (auto& c : cases)
    for (int32_t code : {withPhoto, withSpace}) {
      SCOPED_TRACE(fmt::format("{} of {}", c.name, code));
      game.open(code);
      c.giveUp(game);
      EXPECT_EQ(std::exchange(game.answers, ""), "no ");
      EXPECT_EQ(Popup::OpenCount(), 0);
    }
}

TEST(CardMedia, failedThenWhole) {
  for (int32_t code : {withFilm, withSpace}) {
    SCOPED_TRACE(code);
    Installs game;
    game.server.fault(code == withFilm ? "/content/card/802001.mp4" : "/content/space/park_android.abd", "cut 1000", 1);
    game.open(code);
    game.answer("Popup_Notice_2Btn", "btnOk");
    ASSERT_TRUE(game.reach("Popup_Gauge_Failed"));
    EXPECT_EQ(game.dump("PopupRoot/Popup_Gauge/btnCancel"), "") << "the gauge has gone";
    game.answer("Popup_Gauge_Failed", "btnOk");
    game.run(1.5);
    game.download();
    EXPECT_EQ(game.answers, "yes ");
  }
}
