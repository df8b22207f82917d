#pragma once
#include "battle/matching_assist.h"
#include "battle/music_battle_assist.h"
#include "battle/music_battle_control.h"
#include "battle/net/pvp_game_server.h"
#include "server/battle/battle.h"
#include "stage/game_control.h"
#include "stage/loading/prepared_play.h"
#include "tests/battle/short_song.h"
#include "tests/support/signed_in_game.h"

// A player on the way into a battle.
struct BattleGame : SignedInGame {
  int closed = 0;

  ~BattleGame() {
    PreparedPlay()->Clear();
    MusicBattleControl::Close();
  }
  // To the battle's servers: see server/battle/battle.h.
  void order(const std::string& text) {
    server.run([&](auto& world) { world.battle->order(text); });
  }
  void orderMe(const std::string& text) { order(fmt::format("{} {}", UserControl::ObjectID(), text)); }

  void openBattle() {
    MusicBattleAssist::Open([this] { ++closed; }, {}, false);
  }
  std::string messageOf(const std::string& popup) {
    await(popup);
    return Popup::Focused()->GetMessageString();
  }
  void start() {  // and agrees to the download, which brings nothing here: downloads.cpp has a real one
    tapOn("Popup_MusicBattle/btnStart");
    for (int i = 0; i < 200; ++i) {
      run(0.2);
      auto popup = Popup::Focused();
      bool isDownload =
          popup && (popup->object()->name == "Popup_MusicBattle_Download" || popup->object()->name == "Popup_Gauge");
      if (!isDownload) {
        if (popup && popup->object()->name != "Popup_MusicBattle" && !LoadingIndicator::IsActive()) return;
        continue;
      }
      if (popup->IsOpened() && popup->btnOk && popup->btnOk.Interactable()) popup->OnOk();
    }
  }

  // --- Without the battle's own popup.
  void search() {
    MusicBattleControl::StartSearch([this](int32_t, auto& token, auto& matchServer) {
      MusicBattleMatchingAssist::Open(token, matchServer, {}, [this](bool) { ++closed; });
    });
    await("Popup_MusicBattle_Matching");
  }
  bool reaches(SCENE_TYPE type, double seconds = 30) {
    return runUntil([&] { return SceneControl::SceneId() == type && IsSettled(); }, seconds);
  }
  void meet() {  // an opponent; both load the short song
    InstallShortSong(*this);
    order(fmt::format("song {}", shortSong));
    search();
    ASSERT_TRUE(reaches(SCENE_TYPE::MusicBattleLoading));
  }
};
