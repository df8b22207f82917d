// The play with each number of lanes, played by keys. Then its pause, how it is lost, and what lies over it while the
// player's timing is measured and in the first lesson.
#include "engine/drive.h"
#include "rhythm/ingame_auto_sync.h"
#include "rhythm/ingame_tutorial.h"
#include "rhythm/ports.h"
#include "rhythm/screens/ingame_menus.h"
#include "tools/tours/performer.h"

namespace {

using Mode = IngameView::DIFFICULT_MODE;

IngameView& Open(Headless& game, Mode mode) {
  Scenes::loadNow("dev/play");
  auto view = findFirst<IngameView>();
  view->TestKey = mode;
  if (!game.runUntil([&] { return view->State == IngameView::STATE::Running; }))
    throw std::runtime_error("the play doesn't begin");
  return *view;
}

void Tap(Headless& game, std::string_view widget) {
  auto object = Object::findRoot("dev/play")->find(widget);
  if (!object) throw std::runtime_error(fmt::format("there is no {}", widget));
  Vec3 middle = object->toWorld().point(object->get<BoxCollider>()->center);
  Vec2 place = Object::findRoot("dev/play")->find("view")->get<Camera>()->toScreen(middle);
  game.touch(0, TouchPhase::Began, place);
  game.run(0.1);
  game.touch(0, TouchPhase::Ended, place);
  game.run(0.4);
}

void WalkPlays(Headless& game) {
  struct Screen {
    Mode mode;
    int width, height;
  };
  for (auto [mode, width, height] : {
           Screen{Mode::Easy,   1136, 640 },
           {Mode::Normal, 2340, 1080},
           {Mode::Hard,   2048, 1536}
  }) {
    game.setScreen(width, height);
    Scenes::loadNow("dev/play");
    game.run(1);
    game.stop(fmt::format("cards_{}x{}", width, height));
    Open(game, mode);
    Performer player(game);
    for (double sec : {7.0, 17.0}) {
      player.Play(sec);
      game.stop(fmt::format("play_{}x{}_{}", width, height, int(sec)));
    }
  }
}

void WalkMenus(Headless& game) {
  game.setScreen(1136, 640);
  auto& view = Open(game, Mode::Easy);
  Performer(game).Play(6);
  Tap(game, "game/corner/right/BtnPause");
  game.stop("pause");
  view.Menus->OnClickLobbyCheck();
  game.run(0.2);
  game.stop("leave");
  view.OnBack();
  view.Menus->OnClickResume();
  game.run(1.4);
  game.stop("count");
  game.run(2);
  if (view.IsPaused) throw std::runtime_error("the play doesn't go on");
  game.runUntil([&] { return view.IsGameOver; }, 60);
  game.run(1);
  game.stop("game_over");
}

// What an opponent's item does to the notes.
void WalkBattle(Headless& game) {
  using enum LaneEffects::LANE_EFFECT;
  RhythmPorts::PlayMode = [] { return RhythmPorts::PLAYMODE_TYPE::MusicBattle; };
  auto& view = Open(game, Mode::Easy);
  Performer player(game);
  double sec = 6;
  for (auto [effect, name] : {
           std::pair{NONE,     "battle"         },
           {FADE_OUT, "battle_fade_out"},
           {FADE_IN,  "battle_fade_in" },
           {NONE,     "battle_after"   }
  }) {
    view.SpecialEffects.Fade = effect;
    player.Play(sec += 4);
    game.stop(name);
  }
  RhythmPorts::PlayMode = nullptr;
}

// As the loading sets them for plays that an overlay drives.
void SetSwitches(bool isDriven) {
  using View = IngameView;
  View::IsCustomMode = isDriven;
  for (auto* isShown : {&View::EnableLeftHud, &View::EnableRightHud, &View::EnableCardData, &View::EnableCardBonus,
                        &View::EnableTopScore, &View::EnableMission, &View::EnableRaveAndGauge, &View::EnableRaveFx,
                        &View::EnableRaveParticle, &View::EnableThemeBonus})
    *isShown = !isDriven;
}

// With a chart that comes with the game.
IngameView& OpenDriven(Headless& game, std::string_view chart, Mode keys, std::string_view overlay) {
  SetSwitches(true);
  Scenes::loadNow("dev/play");
  auto view = findFirst<IngameView>();
  view->IsTestMode = false;
  view->TestKey = keys;
  auto context = std::make_shared<SeqContext>();
  context->Open((Paths::shipped() / chart).string());
  auto datas = std::make_shared<IngameLoadingDatas>();
  datas->TakeChart(context, Mode::Easy);
  view->SetLoadingDatas(datas);
  view->Load(false);
  Scenes::loadNow(overlay, true);
  findFirst<IngameOverlay>()->SetLanguage(App::language() == "ko");
  game.run(1.5);
  return *view;
}

void WalkOverlays(Headless& game) {
  IngameView::IsSyncMode = true;
  OpenDriven(game, "sync/sync.seq", Mode::Normal, "IngameLoadingAsyncAutoSyncObj");
  game.stop("calibration_begin");
  findFirst<IngameAutoSync>()->OnTouchToStart();
  game.run(0.1);
  Performer tapper(game);
  tapper.Play(8);
  game.stop("calibration");
  tapper.Play(60);
  game.run(3);
  game.stop("calibration_end");

  IngameView::IsSyncMode = false;
  RhythmPorts::PlayMode = [] { return RhythmPorts::PLAYMODE_TYPE::Tutorial; };
  OpenDriven(game, "tutorial/tutorial.seq", Mode::Easy, "IngameLoadingAsyncTutorialObj");
  Performer beginner(game);
  for (double sec : {7.0, 15.2, 24.0}) {
    beginner.Play(sec);
    game.stop(fmt::format("lesson_{}", int(sec)));
  }
  RhythmPorts::PlayMode = nullptr;
  SetSwitches(false);
}

const Tour tour{"rhythm", [](Headless& game) {
                  WalkPlays(game);
                  WalkMenus(game);
                  WalkBattle(game);
                  WalkOverlays(game);
                }};

}  // namespace
