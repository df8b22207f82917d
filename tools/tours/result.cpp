// The result screen as plays of all kinds lead to it.
#include "app/texts/locale.h"
#include "foundation/event_bus.h"
#include "stage/game_stage.h"
#include "stage/missions.h"
#include "tools/tours/result_of_play.h"
#include "tools/tours/result_walk.h"
#include "wallet/user_wallet.h"

namespace {

using namespace GameControl;

struct ResultWalk : SignedInWalk {
  using SignedInWalk::SignedInWalk;

  void start(int16_t song, Difficult difficult) {
    SetSelectedMusicCode(song);
    SetSelectedDifficult(difficult);
    std::optional<int32_t> answer;
    GameControl::StageStart([&](int32_t result) { answer = result; });
    await("the start of a play", [&] { return answer.has_value(); });
  }
};

// Each on the usual screen; the first one on others, too.
struct Play {
  const char* name;
  Difficult difficult;
  std::function<void(Results&)> make;
} const plays[] = {
    {"record",            Difficult::HARD, [](Results& r) { r.IsNewRecord = true; }                                         },
    {"challenge reached", Difficult::HARD, [](Results&) { ChallengeMission::TargetScore = 850'000; }                        },
    {"challenge missed",  Difficult::HARD, [](Results& r) { ChallengeMission::TargetScore = 900'000, r.StarCount = 2; }     },
    {"collected",         Difficult::EASY, [](Results& r) { r.IsCollectEvent = true, r.CollectCount = 12, r.StarCount = 1; }},
    {"all super perfect", Difficult::HARD,
     [](Results& r) { r.IsAllSuperPerfect = true, r.PerfectCount = r.GoodCount = r.MissCount = 0; }                         },
    {"rehearsal",         Difficult::HARD,
     [](Results&) { SelectedRehearsal.Set(Rehearsal::REHEARSAL), RehearsalProgress = 0.456f; }                              },
};

void WalkPlay(ResultWalk& walk, const Play& play, const std::string& name) {
  auto& game = walk.game;
  SelectedRehearsal.Set(Rehearsal::STANDARD);
  ChallengeMission::Clear();
  walk.start(1, play.difficult);
  play.make(*ResultOfPlay(SelectedMusic()->GroupCode()));
  if (ChallengeMission::TargetScore > 0) {
    UnlockAllSongs();
    ChallengeMission::MusicCode = 1;
    ChallengeMission::MusicDifficult = int16_t(play.difficult);
    ChallengeMission::TryCount = 2;
  }
  SceneControl::OpenScene(SCENE_TYPE::Result);
  walk.reach(SCENE_TYPE::Result);
  game.run(0.4);
  game.stop(name + ", stars");
  game.run(1.5);
  game.stop(name + ", judgements");
  game.run(3);
  game.stop(name + ", scores");
  FinishResult(walk);
  game.stop(name);
}

void WalkSharing(ResultWalk& walk, const std::string& name) {
  auto& game = walk.game;
  walk.tap("btnCard");
  game.run(0.5);
  game.stop(name + ", cards");
  walk.tap("shareButton");
  game.run(0.5);
  game.stop(name + ", share");
  walk.tap("captureStateToggle");
  game.run(0.5);
  game.stop(name + ", share without bars");
  walk.tap("btnX");
  game.run(0.5);
}

void speak(Language language) {
  LocaleControl::SetLanguageCode(language);
  BroadcastTunnel<std::string, NoArgs>::Notify(EventKeys::TopViewText);
}

void WalkResult(Headless& game) {
  {
    ResultWalk walk(game);
    walk.signIn();
    walk.server.run([](standin::World& world) {  // enough headphones for all of them
      world.players.find(UserControl::ObjectID())->user["freeHeadphone"] = 50;
    });
    UserControl::SetFreeHeadphone(50);
    for (auto [width, height] : {
             std::pair(1560, 720), {1024, 768},
               {1136, 640}
    }) {
      game.setScreen(width, height);
      game.run(0.5);
      auto name = std::to_string(width);
      WalkPlay(walk, plays[0], name);
      WalkSharing(walk, name);
      walk.tap("btnLobby");
      while (SceneControl::SceneId() != SCENE_TYPE::Lobby) walk.closePopup(), walk.game.run(0.1);  // who was passed
      walk.reach(SCENE_TYPE::Lobby);
    }
    for (auto& play : std::span(plays).subspan(1)) {
      WalkPlay(walk, play, play.name);
      walk.tap("btnSelectMusic");
      walk.reach(SCENE_TYPE::SelectMusic);
    }
    auto own = LocaleControl::LanguageCode();
    speak(Language::koKR);
    WalkPlay(walk, plays[1], "Korean");
    speak(own);
    walk.expectFilledPorts({"GameControl_", "TutorialControl_", "ResultScene_"});
  }
  UserControl::Close();
}

Tour tour{"result", WalkResult};

}  // namespace
