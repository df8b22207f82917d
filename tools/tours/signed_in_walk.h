#pragma once
#include "app/overlays/loading_indicator.h"
#include "app/overlays/wait.h"
#include "app/popups/popup.h"
#include "app/scenes/scene_control.h"
#include "app/texts/locale.h"
#include "engine/drive.h"
#include "net/time_control.h"
#include "server/standin.h"
#include "tools/tours/known_help.h"
#include "tools/tours/reading_time.h"
#include "wallet/user_control.h"
#include "wallet/user_wallet.h"

// What tours of the features begin with: a new player's way from the first logo to the lobby, by taps.
struct SignedInWalk {
  Headless& game;
  standin::Server server{{.content = Paths::build() / "demo"}};

  explicit SignedInWalk(Headless& game, bool knowsHelp = true) : game(game) {
    mapAddress(standin::homeAddress, server.address());
    if (knowsHelp) KnowAllHelp(), announceNothing();
    Log::written.add(portListener_);
  }
  SignedInWalk(const SignedInWalk&) = delete;
  virtual ~SignedInWalk() { Log::written.remove(portListener_); }

  void await(const std::string& what, const std::function<bool()>& condition, double seconds = 30) {
    if (game.runUntil(condition, seconds)) return;
    game.stop("where it ended");
    throw std::runtime_error("the game doesn't get as far as: " + what);
  }
  void awaitObject(const std::string& path, double seconds = 30) {
    await(path, [&] { return !game.dump(path).empty(); }, seconds);
    game.run(ReadingTime(path, 0.3));
  }
  void tap(const std::string& path, double seconds = 30) {
    awaitObject(path, seconds);
    game.tap(path);
    game.run(0.3);
  }
  void settle() {  // what was asked for has come, and popups have opened or gone
    game.run(0.3);
    await("the end of a wait", [] { return !LoadingIndicator::IsActive() && !Wait::IsActive(); });
    game.run(0.7);
  }
  void touch(std::initializer_list<const char*> paths) {
    for (auto path : paths) {
      tap(path);
      settle();
    }
  }
  void show(const char* path, const std::string& picture) {
    touch({path});
    game.stop(picture);
  }
  void reach(SCENE_TYPE type, double seconds = 30) {
    await(
        std::string(ToString(type)),
        [type] {
          return SceneControl::SceneId() == type && SceneControl::SceneInstance() && !SceneControl::IsSceneChanging();
        },
        seconds);
    game.run(0.3);
  }

  void signIn() {  // and stays in the lobby
    Scenes::loadNow("Game");
    acceptTerms();
    download();
    choose();
    nameThePlayer("Mina");
  }

  // --- The parts of the way. Tours that show more of one put their own in its place.
  virtual void acceptTerms() {
    tap("terms/button");
    tap("policy/button");
    tap("btnAgree");
  }
  virtual void download() {
    tap("Popup_Notice_2Btn/btnCancel");  // no tutorial
    tap("Popup_Notice_2Btn/btnOk", 120);
  }
  virtual void choose() {  // as a guest
    tap("mainBase", 300);
    tap("Popup_Title_Login/btnOk");
  }
  virtual void nameThePlayer(const std::string& nickname) {
    tap("Popup_Notice_1Btn/btnOk");
    fill("Popup_Input_1Btn/input", nickname);
    tap("Popup_Input_1Btn/btnOk");
    tap("Popup_Confirm_2Btn/btnOk");
    reachHub();
  }

  // The lobby first tells what is due: the player has read it.
  void reachHub() {
    reach(SCENE_TYPE::Lobby, 60);
    for (double end = Time::now() + 60; game.dump("LobbyScene/btnReady").empty() || Wait::IsActive(); game.run(0.1)) {
      if (Time::now() > end)
        game.stop("where it ended"), throw std::runtime_error("the lobby doesn't get as far as its hub");
      auto popup = Popup::Focused();
      if (popup && popup->object()->name == "Popup_ChangeGroup")
        chooseFace();
      else
        closePopup();
    }
  }
  void chooseFace() {  // and a background for the lobby: new players are asked once
    tap("Popup_ChangeGroup/itemBase/2");
    tap("Popup_Info_ChangeProfileNew/itemBase/0");
    tap("Popup_Info_ChangeProfileNew/bgItemBase/0");
    tap("Popup_Profile_Equipment/btnOk");
    await("the face is taken", [] { return Popup::OpenCount() == 0 || !LoadingIndicator::IsActive(); });
  }
  static constexpr std::string_view leftByX[] = {
      // their OK leads elsewhere
      "Popup_QuarvAccountEvent",
      "Popup_PopupListStore",
      "Popup_Update_Notice",
      "Popup_League_JumpUp",
  };
  void closePopup() {  // the one in front, once it can be closed
    auto popup = Popup::Focused();
    if (!popup || !popup->IsOpened() || LoadingIndicator::IsActive()) return;
    auto& button = std::ranges::count(leftByX, popup->object()->name) ? popup->btnX : popup->btnOk;
    if (!button || !button.Interactable()) return;
    game.run(0.4);
    if (popup && popup->IsOpened()) game.tap(button.gameObject);
  }

  // --- On the screen of the songs.
  void awaitSongs() {
    reach(SCENE_TYPE::SelectMusic);
    await("the songs",
          [this] { return !LoadingIndicator::IsActive() && !game.dump("SelectMusicScene/btnStart").empty(); });
    await("their order", [this] { return game.dump("SelectMusicScene/touchLock").empty(); });
  }
  void playSong(const std::string& difficulty) {  // the first one; its files are fetched before
    awaitSongs();
    tap("SelectMusicScene/" + difficulty);
    tap("SelectMusicScene/first");
    awaitSongs();
    startSong(0);
  }
  void startSong(ptrdiff_t place) {  // one that is to be seen
    tap(fmt::format("SelectMusicScene/Container/{}/face", place));
    startChosenSong();
  }
  void startChosenSong() {
    tap("SelectMusicScene/btnStart");
    auto answer = [] {
      auto popup = Popup::Focused();
      if (popup && popup->btnOk && popup->btnOk.gameObject->activeInHierarchy()) popup->OnOk();
    };
    await("the play", [&] { return answer(), SceneControl::SceneId() == SCENE_TYPE::IngameLoading; }, 60);
  }

  void fill(const std::string& field, std::string_view text) {  // in place of what stands there
    tap(field);
    auto fields = findAll<InputField>();
    auto edited = std::ranges::find_if(fields, &InputField::editing);
    if (edited == fields.end()) throw std::runtime_error("nothing can be typed into " + field);
    for (auto count = (*edited)->text().size(); count > 0; --count)
      for (bool isDown : {true, false}) game.press(Key::Backspace, isDown), game.step();
    game.type(text);
    game.run(0.1);
  }

  void inKorean(const std::function<void()>& show) {
    auto usual = LocaleControl::LanguageCode();
    LocaleControl::SetLanguageCode(Language::koKR);
    show();
    LocaleControl::SetLanguageCode(usual);
  }

  void moveClock(TimeSpan by) {  // of the server, and with it that of the game; while no request is on its way
    auto ms = std::chrono::ceil<std::chrono::milliseconds>(by).count();
    server.run([&](standin::World& world) { world.settings.clockAheadMs += ms; });
    bool isKnown = false;
    TimeControl::Open([&](auto&&) { isKnown = true; });
    await("the new time", [&] { return isKnown; });
  }

  void expectSameWallet() {  // here and on the server
    server.run([&](standin::World& world) {
      auto& user = world.players.find(UserControl::ObjectID())->user;
      auto both = [&](const char* paid, const char* free) {
        return standin::numberOf(user[paid]) + standin::numberOf(user[free]);
      };
      if (UserControl::Diamond() != both("diamond", "freeDiamond") ||
          UserControl::RhythmPoint() != both("rhythmPoint", "freeRhythmPoint"))
        throw std::runtime_error("the wallet isn't the server's");
    });
  }

  void onAllScreens(const std::function<void(const std::string& width)>& show) {  // the last is the usual one
    for (auto [width, height] : {
             std::pair(1560, 720), {1024, 768},
               {1136, 640}
    }) {
      game.setScreen(width, height);
      game.run(1);
      show(std::to_string(width));
    }
  }

  // A port that its folder leaves empty is a hole in the game. `owners`: what the names of the folder's ports begin
  // with.
  void expectFilledPorts(std::initializer_list<std::string_view> owners) const {
    for (auto& port : emptyPorts_)
      for (auto owner : owners)
        if (port.starts_with(owner)) throw std::runtime_error("nobody fills the port " + port);
  }

 private:
  // It would run across the pictures. The game is told that it has the list already which comes with plays, too.
  void announceNothing() {
    server.on("PostBox", "pullNoticeMessage", [](standin::Player&, const standin::Arguments&, standin::Answer& answer) {
      answer.result = Json::Object{
          {"simpleNotice", Json::Array{}},
          {"version",      1            }
      };
    });
  }

  std::vector<std::string> emptyPorts_;  // that were asked
  Delegate<void(LogLevel, const std::string&, const std::string&)> portListener_ =
      [this](LogLevel, const std::string& line, const std::string&) {
        constexpr std::string_view sign = "PORT_EMPTY:";
        if (auto at = line.find(sign); at != line.npos) emptyPorts_.push_back(line.substr(at + sign.size()));
      };
};
