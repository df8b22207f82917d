#pragma once
#include "ar/ar_control.h"
#include "ar/korrimo/sound_manager.h"
#include "ar/screens/ar_scene.h"
#include "ar/tracking/camera.h"
#include "ar/tracking/finder_thread.h"
#include "content/extra_resources.h"
#include "content/loading/feature_downloads.h"
#include "device/kits/stand_ins.h"
#include "tests/support/downloading_game.h"

// A player who goes into the AR scene and holds pictures into its camera.
struct ARGame : DownloadingGame {
  ARGame() {
    StandIns::Clear();
    PhoneCamera::TakeAway();
  }
  ~ARGame() { StandIns::Clear(); }

  bool isIn(SCENE_TYPE scene) { return SceneControl::SceneId() == scene && IsSettled(); }
  bool isBack() {
    return runUntil([&] { return isIn(SCENE_TYPE::Lobby); });
  }
  // The state is compared as a bare number, so ask only while the AR scene is the open one.
  static bool isIn(ARScene::STATE state) {
    auto scene = SceneControl::SceneInstance();
    return scene && scene->State() == int32_t(state);
  }

  // A popup's button, once it is there: a gauge has its OK only at the end.
  void press(const std::string& popup, const std::string& button) {
    // A failed ASSERT_TRUE leaves just this method; the caller goes on with its next line.
    auto path = "PopupRoot/" + popup + "/" + button;
    ASSERT_TRUE(runUntil([&] { return !dump(path).empty(); }, 60)) << path << "\n" << dump("PopupRoot");
    run(0.5);
    tap(path);
    run(0.3);
  }
  void fetchPictures() {  // as the lobby does before
    // The answers add up in one string, so an old one would spoil the comparison with "yes "
    // below.
    answers.clear();
    ARControl::CheckDownLoad(listener);
    press("Popup_Notice_2Btn", "btnOk");
    press("Popup_Gauge", "btnOk");
    ASSERT_TRUE(runUntil([&] { return answers == "yes "; }));
  }
  void fetchFilm(int32_t code) {  // of the outside studio
    // A failed download leaves this false, so it shows up here as a wait that runs out.
    bool isDone = false;
    AssetControl::DownloadARContent({ExtraResourceControl::FindPath(int16_t(code))}, true,
                                    [&](auto& now) { isDone = now.isDone && !now.isFailed; });
    ASSERT_TRUE(runUntil([&] { return isDone; }, 60));
  }
  void damageFilm(int32_t code) {
    std::filesystem::path file = ExtraResourceControl::FindPath(int16_t(code))->FilePath();
    // The folder may not exist yet, as nothing need have been fetched before.
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file, std::ios::binary) << "no film";
  }

  void enter() {
    openScene(SCENE_TYPE::AR);
    press("Popup_Notice_1Btn", "btnOk");
  }
  void enterWhole() {
    enter();
    ASSERT_TRUE(runUntil([] { return isIn(ARScene::STATE::Done); }, 30));
  }
  bool hasCloseButton() { return !dump("ARScene/closeBtn").empty(); }

  void press(char key) {
    // Down and up get a step of their own, so that the game sees both.
    for (bool isDown : {true, false}) Headless::press(Key(key), isDown), step();
  }
  // By its name; the studio's pictures join the library one after the other.
  void hold(const std::string& picture) {
    std::shared_ptr<const PictureLibrary::Entry> found;
    ASSERT_TRUE(runUntil([&] {
      // The entries are asked for anew on each try, since the wanted picture may join later.
      for (auto& entry : findFirst<PictureTracker>()->library->Entries())
        if (entry->reference.name == picture) found = entry;
      return found != nullptr;
    })) << picture;
    PhoneCamera::Hold(found->reference.picture);
  }
  void touch(Vec2 place) {
    for (auto phase : {TouchPhase::Began, TouchPhase::Ended}) Headless::touch(0, phase, place), step();
  }

  size_t asked(std::string_view command) {
    auto log = server.log();
    return size_t(std::ranges::count_if(log, [&](auto& seen) { return seen.what == command; }));
  }
};
