#pragma once
#include "app/popups/popup.h"
#include "content/start/asset_control.h"
#include "tests/support/signed_in_game.h"

// A signed-in player whose game downloads files when they are asked for.
struct DownloadingGame : SignedInGame {
  std::string answers;  // of the flows that were given `listener`
  std::function<void(bool)> listener = [this](bool isOk) { answers += isOk ? "yes " : "no "; };

  DownloadingGame() {
    Client::setAssetVersion(0);  // nothing is downloaded before the tables have come
    AssetControl::Open(true);
    runUntil([] { return AssetControl::State() == AssetControl::STATE::Done; });
  }
  ~DownloadingGame() { AssetControl::Close(); }

  bool reach(const std::string& popup) {
    bool isThere = runUntil([&] { return dump("PopupRoot").find(popup) != std::string::npos; }, 30);
    run(0.5);
    return isThere;
  }
  void answer(const std::string& popup, const char* button) {
    ASSERT_TRUE(reach(popup)) << popup;
    tap("PopupRoot/" + popup + "/" + button);
    run(0.3);
  }

  // What grows when a screen that is closed leaves something behind: open files, components, textures.
  static auto held() {
    auto files = std::filesystem::directory_iterator("/proc/self/fd");
    return std::tuple(std::distance(begin(files), end(files)), findAll<Component>(true).size(),
                      Resources::loaded<Texture>().size());
  }
};
