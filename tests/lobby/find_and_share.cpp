#include "lobby/info/info_assist.h"
#include "tests/lobby/card_game.h"
#include "wallet/sharing/screen_picture.h"

TEST(FindPlayers, byAPartOfTheName) {
  CardGame game;
  game.player([](auto&, auto& world) {
    for (auto name : {"Starling", "Allstar", "Star", "Stop"}) world.players.add().nickname = name;
  });
  InfoAssist::Open({});
  game.tapOn("Popup_Info/btnSearch");
  const std::string popup = "Popup_Info_UserSearch/";
  auto canSearch = [] { return Popup::Focused()->btnOk.Interactable(); };
  game.write(popup + "input", "S");
  EXPECT_FALSE(canSearch()) << "too short";
  game.type("t a");
  EXPECT_FALSE(canSearch()) << "names have no spaces";
  for (int i = 0; i < 2; ++i)
    for (bool isDown : {true, false}) game.press(Key::Backspace, isDown), game.step();
  game.type("ar");
  EXPECT_TRUE(canSearch());
  game.tapOn(popup + "btnOk");
  game.await(popup + "Container/2");
  auto list = game.dump(popup + "Container");
  EXPECT_LT(list.find("\"Star\""), list.find("\"Starling\"")) << "the exact name comes first";
  EXPECT_EQ(list.find("\"Stop\""), std::string::npos);

  // After a failure they are still there, and the game goes on.
  game.server.fault("Account.searchUser", "code -7002");
  game.tapOn(popup + "btnOk");
  game.tapOn("Popup_Exception_1Btn/btnOk");
  game.await(popup + "Container/2");

  game.tapOn(popup + "Container/2");
  game.await("Popup_League_UserInfo");
  Popup::Focused()->OnX();
  game.await(popup + "Container/2");
  game.tapOn(popup + "btnX");
  game.await("Popup_Info/btnSearch");
}

TEST(ShareCards, uprightInBothTurns) {
  CardGame game;
  game.player([](auto&, auto& world) { world.settings.clockAheadMs = 0; });
  int number = 0;
  for (auto turn : {Orientation::LandscapeLeft, Orientation::LandscapeRight}) {
    game.setScreen(1136, 640, {}, turn);
    InfoAssist::Open({});
    game.tapOn("Popup_Info/btnShare");
    game.await("Popup_Info_Share/save");
    game.run(3);
    game.tap("Popup_Info_Share/save");
    game.run(0.5);
    game.tap("Popup_Info_Share/captureStateToggle");
    game.tap("Popup_Info_Share/save");
    game.run(0.5);
    for (Vec2 size : {
             Vec2{528, 864},
             Vec2{528, 428}
    }) {  // both cards, then the first one
      auto file = Paths::persistent() / "shared" / fmt::format("gallery_{}.png", ++number);
      std::ifstream in(file, std::ios::binary);
      std::string bytes(std::istreambuf_iterator<char>(in), {});
      auto picture = Texture::decode(std::as_bytes(std::span(bytes)));
      ASSERT_TRUE(picture) << file;
      EXPECT_EQ(std::pair(picture->width, picture->height), std::pair(int(size.x), int(size.y)));
    }
    game.run(4);
    game.back();
    game.tapOn("Popup_Info/btnX");
    game.run(0.5);
  }
}

TEST(ShareCards, picturesAreTurned) {
  auto picture = Texture::create(2, 1);
  const Color32 left{1, 0, 0, 255}, right{2, 0, 0, 255};
  picture->setPixels(std::array{left, right});
  auto turned = Turned(*picture, Turn::Clockwise);
  EXPECT_EQ(std::pair(turned->width, turned->height), std::pair(1, 2));
  EXPECT_EQ(turned->pixels(), (std::vector{right, left})) << "what was at the left is above";
  EXPECT_EQ(Turned(*picture, Turn::Anticlockwise)->pixels(), (std::vector{left, right}));
}
