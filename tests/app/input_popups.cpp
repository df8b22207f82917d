// Popups that the player types into or chooses in, and what may be typed.
#include <fstream>

#include "app/popups/choose_server_popup.h"
#include "app/popups/input_popup.h"
#include "app/popups/three_button_popup.h"
#include "app/texts/allowed_letters.h"
#include "data/open_storage.h"
#include "data/records/text.h"
#include "net/network_control.h"
#include "net/version.h"
#include "server/standin.h"
#include "tests/app/popup_stage.h"
#include "tests/support/folder.h"

namespace {

struct Typing : testing::Test {
  PopupStage stage;
  Headless& game = stage.game;

  template <class T>
  Ref<T> open(Shared<Popup::Params> params, const std::string& name) {
    params->btnOkText = "OK";
    return stage.open(params, name).as<T>();
  }
  void enter(Ref<InputField> field, std::string_view text) {
    game.tap(field->object());
    game.type(text);
  }
};

template <class Record>
void fillTable(std::string_view rows) {
  OpenStorage<int16_t, Record>(rows, [](auto& row) { return row.code; });
}

}  // namespace

TEST_F(Typing, okNeedsText) {
  auto params = std::make_shared<InputPopup::Params>();
  params->isAutoDisableIfEmpty = true;
  params->defaultInputValues = {
      {.characterLimit = 4, .text = "", .placeHolder = "Name"}
  };
  std::string heard;
  params->updateCallback = {[&](auto, auto& text) { heard += text + " "; }, nullptr, [](auto, auto&) { FAIL(); }};
  params->endEditCallback = {[&](auto, auto& text) { heard += "end:" + text + " "; }};
  std::string refused = "ab";
  params->tryConfirmCallback = [&](Ref<InputPopup> popup) { return popup->InputString() != refused; };

  auto popup = open<InputPopup>(params, "System/Popup_Input_1Btn");
  EXPECT_FALSE(popup->VerifyVisible() || popup->btnOk.Interactable());
  EXPECT_EQ(popup->Input()->placeholder.as<Label>()->text, "Name");
  heard = "";
  enter(popup->Input(), "ab");
  EXPECT_EQ(heard, "ab ");
  EXPECT_TRUE(popup->btnOk.Interactable());
  game.tap("btnOk");
  EXPECT_TRUE(popup->IsOpened() && popup->GetResult().isOk && stage.heard().empty());
  EXPECT_EQ(popup->InputString(), "ab");

  enter(popup->Input(), "\U0001F3B5xyz");  // a note counts as two
  EXPECT_EQ(popup->InputString(), "ab\U0001F3B5");
  std::string read;
  popup->ResultCallback = [&](Ref<Popup> closed, auto&) { read = closed.as<InputPopup>()->InputString(); };
  game.tap("btnOk");
  EXPECT_EQ(read, "ab\U0001F3B5");
  EXPECT_EQ(popup->InputString(), "");

  heard = "";
  auto again = open<InputPopup>(params, "System/Popup_Input_1Btn");
  EXPECT_EQ(again, popup);
  heard = "";
  enter(again->Input(), "q");
  EXPECT_EQ(heard, "q ");  // once
  again->SetInputString("");
  again->Abort();  // with a disabled OK

  again = open<InputPopup>(std::make_shared<InputPopup::Params>(), "System/Popup_Input_1Btn");
  EXPECT_EQ(again, popup);
  game.tap("btnOk");
  EXPECT_EQ(stage.heard(), "ok+ ");
}

TEST_F(Typing, severalFields) {
  auto params = std::make_shared<InputPopup::Params>();
  params->isAutoDisableIfEmpty = true;
  params->defaultInputValues = {{.text = "one"}};
  auto popup = open<InputPopup>(params, "System/Popup_Input_2Btn");
  popup->input.push_back(popup->Input()->object()->clone(popup->inputBase)->get<InputField>());
  popup->Build();
  EXPECT_FALSE(popup->btnOk.Interactable());
  popup->SetInputString(1, "two");
  EXPECT_TRUE(popup->btnOk.Interactable());
  popup->SetInputString("");
  EXPECT_FALSE(popup->btnOk.Interactable());
  EXPECT_EQ(popup->GetInputString(1) + popup->GetInputString(2), "two");
}

TEST_F(Typing, whatMayBeTyped) {
  EXPECT_EQ(InputControl::Filtering("abc"), "");  // nothing before the tables are there
  fillTable<InputCharRangeData>(R"([{"code":1,"min":"20","max":"7E"},{"code":2,"min":"AC00","max":"D7A3"}])");
  InputControl::Open();
  struct Case {
    const char *typed, *kept;
  } cases[] = {
      {"",                 ""       },
      {"Abc 12~",          "Abc 12~"},
      {"가힣\n나",         "가힣나" },
      {"a\U0001F3B5b\x7F", "ab"     },
      {"é漢",              ""       },
  };
  for (auto& c : cases) EXPECT_EQ(InputControl::Filtering(c.typed), c.kept);
  fillTable<InputCharRangeData>(R"([{"code":1,"min":"20","max":"7x"}])");
  EXPECT_THROW(InputControl::Open(), std::invalid_argument);
  InputControl::Close();

  fillTable<WordFilterData>(R"([{"code":1,"keyword":"bc"},{"code":2,"keyword":""},{"code":3,"keyword":"나쁜"}])");
  WordFilterControl::Open();
  EXPECT_EQ(WordFilterControl::Masking("abcabc 나쁜 말 BC"), "a**a** ** 말 BC");
  WordFilterControl::Close();
  EXPECT_EQ(WordFilterControl::Masking("abc"), "abc");
}

TEST_F(Typing, choiceOfTheServer) {
  std::optional<NetPorts::ChosenServer> chosen;
  auto open = [&] {
    auto popup = ViewControl::OpenSeverPopup([&](auto& server) { chosen = server; }).as<ServerPopup>();
    game.step();
    return popup;
  };
  auto popup = open();
  Popup::Focused()->OnBack();
  EXPECT_TRUE(popup->IsOpened());  // there is no way out but a choice
  EXPECT_FALSE(popup->btnOk.Interactable() || popup->btnX.gameObject->activeSelf());

  enter(popup->serverUrlText, "http://a");
  popup->OnCheckServerMaintenance();  // forgotten with the choice
  game.tap("musicRankingCheck");
  game.tap("Servers/QA");
  EXPECT_TRUE(EngineExtension::FindObject(popup->contentsBase, "Servers/QA/Base/SelectedBox")->activeSelf());
  enter(popup->serverUrlText, "b");  // too late
  game.tap("btnOk");
  ASSERT_TRUE(chosen);
  EXPECT_EQ(chosen->code, 2);
  EXPECT_EQ(chosen->apiUrl, "http://a");
  EXPECT_TRUE(chosen->useRankingUrl && !chosen->useMaintenancePort);
  EXPECT_FALSE(open()->btnOk.Interactable());  // anew
}

TEST_F(Typing, threeAnswers) {
  using Three = ThreeButtonConfirmPopup;
  using enum Three::ClickButtonType;
  int helped = 0;
  struct Case {
    std::vector<const char*> taps;  // none: the back key
    bool backIsOk, canCancel;
    Three::ClickButtonType answer;
    bool isOk;
  } cases[] = {
      {{"btnCancel"},            false, true,  Left,   false},
      {{"btnCenter"},            false, true,  Center, false},
      {{"btnOk"},                false, true,  Right,  true },
      {{"btnHelp", "btnCenter"}, false, true,  Center, false},
      {{},                       false, false, Left,   false},
      {{},                       true,  true,  Right,  true },
  };
  for (auto& c : cases) {
    auto params = std::make_shared<Three::Params>();
    params->message = "Which one?";
    params->btnCancelText = "Left";
    params->CenterButtonText = "Center";
    params->IsEnableCancelButton = c.canCancel;
    params->backBtnIsOk = c.backIsOk;
    auto popup = open<Three>(params, "Custom/Popup_1Text_3Btn");
    popup->OnClickHelpCallback = [&] { ++helped; };
    EXPECT_EQ(popup->btnCancel.Interactable(), c.canCancel);
    std::optional<Three::Result> result;
    popup->ResultCallback = [&](auto, auto& got) { result = static_cast<const Three::Result&>(got); };
    for (auto tap : c.taps) game.tap(tap);
    if (c.taps.empty()) Popup::Focused()->OnBack();
    ASSERT_TRUE(result);
    EXPECT_EQ(result->ClickedButtonType, c.answer);
    EXPECT_EQ(result->isOk, c.isOk);
    EXPECT_TRUE(result->isUserAction && !result->isX);
    EXPECT_FALSE(popup->OnClickHelpCallback);  // the next opener may have none
    game.run(0.3);
  }
  EXPECT_EQ(helped, 1);
}

// A build for testers asks for the server before it does anything else.
TEST(ServerPopup, atTheStart) {
  Folder own;
  std::filesystem::copy(Resources::folder, own.path, std::filesystem::copy_options::recursive);
  auto before = std::exchange(Resources::folder, own.path);
  std::ofstream(own.path / "Data/build.json") << R"({"useSelectableServer":true,"serverType":7})";
  standin::Server server;
  {
    Headless game;
    mapAddress(standin::homeAddress, server.address());
    Scenes::loadNow("Game");
    ASSERT_TRUE(game.runUntil([] { return bool(Popup::Focused().as<ServerPopup>()); }));
    game.run(1);
    EXPECT_FALSE(NetworkControl::IsDone());
    game.tap("Servers/QA");
    game.tap("Popup_Server/btnOk");
    EXPECT_TRUE(game.runUntil(&NetworkControl::IsDone));
    EXPECT_TRUE(std::ranges::any_of(server.log(), [](auto& seen) { return seen.what.starts_with("/m/qa/"); }));
  }
  Resources::folder = before;
  VersionControl::Open();
}
