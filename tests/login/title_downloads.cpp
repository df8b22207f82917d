// What the title shows while the game comes onto the device.
#include "app/popups/popup.h"
#include "app/texts/locale.h"
#include "content/start/asset_control.h"
#include "device/kits/stand_ins.h"
#include "login/title/screens/title_view.h"
#include "tests/login/title_game.h"

using AssetState = AssetControl::STATE;

namespace {

std::string shownLayers(TitleGame& game) {  // of those that take turns
  std::string shown;
  for (auto layer : {"termsBase", "loadingBase", "mainBase", "waitingBase"})
    if (!game.dump(layer).empty()) shown += fmt::format("{} ", layer);
  for (auto caption : {"loadingAsset", "download", "updating", "loading"})
    if (!game.dump(std::string("loadingBase/") + caption).empty()) shown += caption;
  return shown;
}

}  // namespace

TEST(TitleDownloads, eachStateHasItsLayer) {
  TitleGame game;
  game.start();
  ASSERT_TRUE(game.reach(TitleGame::STATE::Intro));
  NetworkControl::SetTermsAndPolicy(true);
  TutorialControl::SetInGameTutorialDone(true);
  AssetControl::SetReturnTitle(true);  // then the title looks on, and opens nothing itself
  AssetControl::SetState(AssetState::Network);
  ASSERT_TRUE(game.reach(TitleGame::STATE::Loading));
  EXPECT_FALSE(AssetControl::IsReturnTitle());

  struct Step {
    AssetState state;
    const char* layers;
  } steps[] = {
      {AssetState::Network,        "loadingBase loadingAsset"},
      {AssetState::OpenStorage,    "loadingBase loadingAsset"},
      {AssetState::RejectDownload, "waitingBase "            },
      {AssetState::Download,       "loadingBase download"    },
  };
  for (auto& step : steps) {
    AssetControl::SetState(step.state);
    game.run(0.1);
    EXPECT_EQ(shownLayers(game), step.layers) << NameOf(step.state);
    EXPECT_EQ(game.state(), int32_t(TitleGame::STATE::Loading));
  }
  AssetControl::SetState(AssetState::Done);
  EXPECT_TRUE(game.reach(TitleGame::STATE::ResourceDownload, 1));
}

// The tutorial came back to the title, and all tables are there: nothing is opened anew.
TEST(TitleDownloads, returnOfTheTutorial) {
  for (auto left : {AssetState::None, AssetState::Done}) {
    SCOPED_TRACE(NameOf(left));
    TitleGame game;
    game.start();
    ASSERT_TRUE(game.reach(TitleGame::STATE::Intro));
    NetworkControl::SetTermsAndPolicy(true);
    TutorialControl::SetInGameTutorialDone(true);
    AssetControl::SetReturnTitle(true);
    AssetControl::SetState(left);
    EXPECT_TRUE(game.reach(TitleGame::STATE::ResourceDownload, 5));
    EXPECT_EQ(std::ranges::count(game.requests(), "Platform.checkAssetBundle"), 0);
  }
}

TEST(TitleDownloads, gaugeNeverMovesBack) {
  Headless game;
  auto view = Layouts::make("title/title", Object::create("scene")->add<Canvas>()->object())->get<TitleView>();
  using enum TitleView::LOADING_TYPE;
  view->StartLoadingGauge();
  view->ShowLoading(Download);
  auto& download = view->captions[size_t(Download)];
  struct Case {
    double progress;
    const char* text;
  } cases[] = {
      {0,     "0%"   },
      {0.456, "45.6%"},
      {0.3,   "45.6%"},
      {0.46,  "46%"  },
      {1.7,   "100%" },
      {-1,    "100%" },
  };
  for (auto& c : cases) {
    view->UpdateLoadingGauge(c.progress);
    EXPECT_EQ(download.percent->text, c.text) << c.progress;
  }
  EXPECT_FLOAT_EQ(view->loadingGauge->value(), 1);
  view->StartLoadingGauge();
  view->ShowLoading(LoadingAsset);
  EXPECT_FALSE(view->loadingGauge->object()->activeSelf());
  view->UpdateLoadingGauge(0.25);
  EXPECT_EQ(view->captions[size_t(LoadingAsset)].percent->text, "25%");
  EXPECT_EQ(download.percent->text, "100%");
}

TEST(TitleDownloads, theWordsStandStillWhileTheNumberChanges) {
  Headless game;
  auto view = Layouts::make("title/title", Object::create("scene")->add<Canvas>()->object())->get<TitleView>();
  using enum TitleView::LOADING_TYPE;
  auto& download = view->captions[size_t(Download)];
  auto begin = [&](const std::string& words) {
    view->StartLoadingGauge();
    view->SetLoadingText(Download, words);
    view->ShowLoading(Download);
    EXPECT_EQ(download.percent->text, "0%");  // not the last one's
    double end = download.text->object()->anchoredPosition().x + download.text->preferredWidth();
    EXPECT_NEAR(download.percent->object()->anchoredPosition().x, end + 8, 1);
    return download.text->object()->anchoredPosition();
  };
  auto place = begin("Some files");
  view->UpdateLoadingGauge(0.999);
  EXPECT_EQ(download.text->object()->anchoredPosition(), place);
  begin("Many more files than before");
}

// Mobile data is asked for once, and only on a new device; a failed download can be tried again.
TEST(TitleDownloads, mobileDataAndFailure) {
  TitleGame game;
  StandIns::Set("network", "mobile");
  for (auto files : {"/content/packs", "/content/extra"}) game.server.fault(files, "http 500", 0);
  game.start();
  ASSERT_TRUE(game.reach(TitleGame::STATE::Intro));
  NetworkControl::SetTermsAndPolicy(true);
  TutorialControl::SetInGameTutorialDone(true);
  ASSERT_TRUE(game.sees("Popup_Exception_2Btn", 20));
  game.run(1);
  EXPECT_NE(game.dump("Popup_Exception_2Btn").find(LocaleControl::GetString(121603002)), std::string::npos);
  EXPECT_EQ(Popup::OpenCount(), 1);
  game.touch("Popup_Exception_2Btn/btnOk");
  game.touch("Popup_Notice_2Btn/btnOk");  // its size

  ASSERT_TRUE(game.sees("Popup_Exception_1Btn", 60));
  game.run(0.1);
  EXPECT_NE(game.dump("Popup_Exception_1Btn").find(LocaleControl::GetString(121703001)), std::string::npos);
  game.server.mend();
  game.touch("Popup_Exception_1Btn/btnOk");
  EXPECT_TRUE(game.runUntil(
      [&] {
        auto popup = Popup::Focused();
        if (popup && popup->btnOk) popup->OnOk();
        return game.state() == int32_t(TitleGame::STATE::Main);
      },
      60))
      << game.state();
  EXPECT_FALSE(game.hasQuit);
  StandIns::Clear();
}

TEST(TitleDownloads, refusedMobileDataQuits) {
  TitleGame game;
  StandIns::Set("network", "mobile");
  game.start();
  ASSERT_TRUE(game.reach(TitleGame::STATE::Intro));
  NetworkControl::SetTermsAndPolicy(true);
  TutorialControl::SetInGameTutorialDone(true);
  game.touch("Popup_Exception_2Btn/btnCancel");
  EXPECT_TRUE(game.hasQuit);
  StandIns::Clear();
}
