#include "tests/stage/loading.h"

#include "app/popups/popup.h"
#include "cards/inventory_control.h"
#include "net/client.h"
#include "rhythm/ingame_auto_sync.h"
#include "rhythm/ingame_tutorial.h"
#include "rhythm/seq/chart_writer.h"
#include "stage/loading/rules/deck_in_play.h"
#include "stage/loading/screens/ingame_loading_view.h"

using namespace GameControl;

namespace {

const IngameLoadingDatas& prepared() { return *PreparedPlay(); }

bool isEmpty(const IngameLoadingDatas& datas) {
  return !datas.LoadedBG && !datas.LoadedAudio && datas.LoadedIngameSfxs.empty() && datas.LoadedCardList.empty() &&
         datas.LoadedCardAtlasSprites.empty() && !datas.LoadedIngameResources && !datas.LoadedContext &&
         !datas.LoadedSequencer && !datas.LoadedNotes && !datas.LoadedScore && !datas.LoadedFeverTable;
}

// What matters to a play of a note and its neighbours.
std::string textOf(const NoteArray& notes) {
  std::string text;
  auto idOf = [](const Note* note) { return note ? note->Id : -1; };
  for (auto& n : notes)
    text += fmt::format("{} lane {} play {} type {} at {} {} {} next {}\n", n.Id, n.ChannelId, n.IsPlayNote,
                        int(n.NoteType), n.Tick, n.TickCali, n.TickEnd, idOf(n.LongNext));
  return text;
}

}  // namespace

TEST(Loading, makesThePlayReady) {
  LoadingAlone game;
  for (auto difficult : {Difficult::EASY, Difficult::NORMAL, Difficult::HARD}) {
    SCOPED_TRACE(int(difficult));
    game.select(1, difficult);
    game.install();
    int32_t plays = PlayCount();
    game.openScene(SCENE_TYPE::IngameLoading);
    auto view = findFirst<IngameLoadingView>();
    ASSERT_TRUE(game.runUntil([&] { return view->loadingGauge->object()->activeInHierarchy(); }));
    double since = Time::now();
    float before = 0;
    while (SceneControl::SceneId() == SCENE_TYPE::IngameLoading && Time::now() < since + 30) {
      EXPECT_GE(view->loadingGauge->fillAmount, before);
      before = view->loadingGauge->fillAmount;
      game.step();
    }
    EXPECT_EQ(before, 1);
    EXPECT_GT(Time::now() - since, 4.7) << "four seconds, and the fade";
    ASSERT_TRUE(game.reaches(SCENE_TYPE::Ingame));

    auto& datas = prepared();
    ASSERT_TRUE(IngameLoadingDatas::IsSucceed(PreparedPlay()));
    EXPECT_EQ(PlayCount(), plays + 1);
    EXPECT_TRUE(datas.LoadedAudio && datas.LoadedBG && datas.LoadedSequencer);
    EXPECT_EQ(datas.LoadedIngameSfxs.size(), 10u);
    EXPECT_EQ(datas.LoadedCardList.size(), datas.LoadedCardRandomList.size());
    EXPECT_EQ(datas.LoadedCardAtlasSprites.size(), datas.LoadedCardRandomList.size());
    EXPECT_TRUE(std::ranges::all_of(datas.LoadedCardAtlasSprites, [](auto& sprite) { return bool(sprite); }));

    IngameLoadingDatas atOnce;
    auto chart = std::make_shared<SeqContext>();
    chart->OpenFromUri(game.chart());
    atOnce.TakeChart(chart, DIFFICULT_MODE::Easy);
    EXPECT_EQ(textOf(*datas.LoadedNotes), textOf(*atOnce.LoadedNotes));
    EXPECT_EQ(datas.LoadedPlayNoteCount, atOnce.LoadedPlayNoteCount);
    auto& song = *SelectedMusic()->model;
    auto counted = difficult == Difficult::EASY     ? song.easyPatternCount
                   : difficult == Difficult::NORMAL ? song.normalPatternCount
                                                    : song.hardPatternCount;
    EXPECT_EQ(datas.LoadedPlayNoteCount, counted) << "the server reckons the stars by it";
    atOnce.Clear();
    PreparedPlay()->Clear();
    EXPECT_TRUE(isEmpty(datas));
    game.openScene(SCENE_TYPE::Lobby);
  }
}

// The cards lie in the atlas that the play draws them from. After the play it is as it was.
TEST(Loading, paintsTheCards) {
  LoadingAlone game;
  game.install();
  auto middleOf = [](const UIAtlas& atlas) {
    auto& place = atlas.GetSprite("c00")->outer;
    auto& picture = *atlas.MainTexture();
    return picture.pixel(int(place.x) + 40, picture.height - int(place.yMax()) + 60);
  };
  Color32 own = middleOf(*Resources::load<UIAtlas>("play/cards"));
  game.openScene(SCENE_TYPE::IngameLoading);
  ASSERT_TRUE(game.reaches(SCENE_TYPE::Ingame));

  auto deck = InventoryControl::FindToGroupItem(SelectedMusic()->GroupCode());
  auto path = PicturesOf(*deck, DeckUse::Play).front().path;
  auto file = WWWFile::LoadFrom_File(path->Type(), path->FilePath(), path->Version(), 0, WWWFile::ORDER::Default, {});
  ASSERT_TRUE(game.runUntil([&] { return file->Value()->IsDone; }));
  EXPECT_EQ(middleOf(*prepared().LoadedIngameAtlases[3]), file->Value()->Texture()->pixel(40, 60));
  EXPECT_NE(middleOf(*prepared().LoadedIngameAtlases[3]), own);

  PreparedPlay()->Clear();
  game.openScene(SCENE_TYPE::Lobby);
  EXPECT_EQ(middleOf(*Resources::load<UIAtlas>("play/cards")), own);
}

TEST(Loading, leftAtAnyTime) {
  LoadingAlone game;
  game.install();
  for (double seconds = 0; seconds < 4.6; seconds += 0.31) {
    SCOPED_TRACE(seconds);
    game.openScene(SCENE_TYPE::IngameLoading);
    auto view = findFirst<IngameLoadingView>();
    ASSERT_TRUE(game.runUntil([&] { return view->loadingGauge->object()->activeInHierarchy(); }));
    game.run(seconds);
    game.openScene(SCENE_TYPE::Lobby);
    game.run(0.5);
    EXPECT_TRUE(isEmpty(prepared()));
    EXPECT_FALSE(Object::findRoot("IngameLoadingAsyncResources"));
  }
  game.openScene(SCENE_TYPE::IngameLoading);
  EXPECT_TRUE(game.reaches(SCENE_TYPE::Ingame)) << "the next one isn't disturbed";
  EXPECT_TRUE(prepared().LoadedAudio);
}

TEST(Loading, waitsWhileTheConnectionAsks) {
  LoadingAlone game;
  game.install();
  game.openScene(SCENE_TYPE::IngameLoading);
  game.runUntil([] { return bool(prepared().LoadedIngameResources); });
  Client::pause(true);
  game.run(10);
  EXPECT_FALSE(IngameLoadingDatas::IsSucceed(PreparedPlay()));
  Client::pause(false);
  EXPECT_TRUE(game.reaches(SCENE_TYPE::Ingame));
}

TEST(Loading, refusedStarts) {
  struct Case {
    const char* fault;
    SCENE_TYPE scene;
    const char* popup;  // whose OK leads on
  } cases[] = {
      {"code -6002", SCENE_TYPE::SelectMusic,   "Popup_Notice_1Btn"   },
      {"code -8026", SCENE_TYPE::IngameLoading, "Popup_Notice_1Btn"   },
      {"code -1",    SCENE_TYPE::IngameLoading, "Popup_Exception_1Btn"},
  };
  struct {
    const char* command;
    bool isRehearsal;
  } modes[] = {
      {"Game.stageStart",          false},
      {"Game.rehearsalStageStart", true }
  };
  for (auto& mode : modes)
    for (auto& c : cases) {
      SCOPED_TRACE(fmt::format("{}: {}", mode.command, c.fault));
      LoadingAlone game;
      SelectedRehearsal.Set(mode.isRehearsal ? Rehearsal::REHEARSAL : Rehearsal::STANDARD);
      game.install();
      game.server.fault(mode.command, c.fault);
      game.openScene(SCENE_TYPE::IngameLoading);
      ASSERT_TRUE(game.runUntil([] { return Popup::Focused() && Popup::Focused()->IsOpened(); }, 20));
      game.run(0.5);
      EXPECT_EQ(SceneControl::SceneId(), c.scene);
      EXPECT_EQ(Popup::Focused()->object()->name, c.popup);
      EXPECT_TRUE(isEmpty(prepared()));
      game.tap(std::string(c.popup) + "/btnOk");
    }
}

TEST(Loading, songsThatCantBePlayed) {
  struct Case {
    const char* name;
    std::function<void(LoadingAlone&)> prepare;
  } cases[] = {
      {"not installed",  [](auto&) {}},
      {"a broken chart",
       [](auto& game) {
         game.install();
         std::ofstream(game.chart().substr(std::string_view("file://").size())) << "no chart";
       }                             },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    LoadingAlone game;
    c.prepare(game);
    SceneControl::OpenScene(SCENE_TYPE::IngameLoading);
    ASSERT_TRUE(game.reaches(SCENE_TYPE::SelectMusic));
    EXPECT_FALSE(game.errors().empty());
    EXPECT_TRUE(isEmpty(prepared()));
  }
}

TEST(Loading, playsThatAnOverlayDrives) {
  LoadingAlone game;
  for (auto mode : {PLAYMODE_TYPE::AutoSync, PLAYMODE_TYPE::Tutorial}) {
    SCOPED_TRACE(int(mode));
    PlayMode = mode;
    game.openScene(SCENE_TYPE::IngameLoading);
    ASSERT_TRUE(game.reaches(SCENE_TYPE::Ingame));
    auto& datas = prepared();
    EXPECT_TRUE(datas.LoadedAudio && IngameLoadingDatas::IsSucceed(PreparedPlay()));
    EXPECT_EQ(bool(datas.LoadedIngameAutoSync), mode == PLAYMODE_TYPE::AutoSync);
    EXPECT_EQ(bool(datas.LoadedIngameTutorial), mode == PLAYMODE_TYPE::Tutorial);
    EXPECT_TRUE(IngameView::IsCustomMode && IngameView::IsInvincible);
    PreparedPlay()->Clear();
    game.openScene(SCENE_TYPE::Lobby);
  }
}

// Charts that hold nothing to play, or something that is no note.
TEST(Loading, emptyCharts) {
  for (int32_t channel : {-1, 200}) {
    SCOPED_TRACE(channel);
    LoadingGame game;
    SceneControl::Stage<EmptyScene> result{SCENE_TYPE::Result};
    game.install();
    ChartPlan plan{.tickLength = 960 * 8};
    plan.channels = {
        {0, 0}
    };
    if (channel >= 0) {
      plan.channels.push_back({channel, 0});
      plan.events.push_back({960, 0, channel, 0, 0, 0});
    }
    std::ofstream(game.chart().substr(std::string_view("file://").size()), std::ios::binary) << WriteChart(plan);
    game.openScene(SCENE_TYPE::IngameLoading);
    ASSERT_TRUE(game.reaches(SCENE_TYPE::Ingame));
    EXPECT_EQ(prepared().LoadedPlayNoteCount, 0);
    EXPECT_EQ(prepared().LoadedNotes->size(), plan.events.size());
    EXPECT_TRUE(game.reaches(SCENE_TYPE::Result, 60)) << "the play ends by itself";
  }
}
