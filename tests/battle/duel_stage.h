#pragma once
#include "battle/net/pvp_game_server.h"
#include "battle/play/protocol_control.h"
#include "engine/drive.h"
#include "engine/layout_files.h"
#include "rhythm/ingame_view.h"
#include "tests/battle/scripted_line.h"
#include "widgets/ui_root.h"

// The battle's layer beside a play that stands still, and its server written down.
struct DuelStage {
  Shared<ScriptedLine> line = std::make_shared<ScriptedLine>();
  Ref<IngameView> view = Object::create("play")->add<IngameView>();
  Ref<IngameMusicBattleProtocolControl> battle;

  explicit DuelStage(Headless& game, bool hasSocket = false) {
    view->object()->setActive(false);
    view->State = IngameView::STATE::Running;
    view->Notes = std::make_shared<NoteArray>();
    view->Score = std::make_shared<ScoreData>(100, 5, DIFFICULT_MODE::Hard, 0, 0);
    IngameView::Instance = view;
    auto root = Object::create("root")->add<UIRoot>();
    battle = makeTree("fragments", "play/battle", "", root->object())->get<IngameMusicBattleProtocolControl>();

    ClientSocketIO::Transport = line;
    if (hasSocket) line->socket = WebSocket::STATE::Open;
    line->news = {hasSocket ? withSocket : pollingOnly};
    if (hasSocket) line->news.push_back("3probe");
    line->news.push_back(R"(40{"sid":"S1"})");
    PVPGameServer::Connect("http://here/game");
    PVPGameServer::MyInfo.emplace().owner = 1;
    PVPGameServer::MyInfo->items.emplace_back().code = 100;
    PVPGameServer::EnemyInfo.emplace().owner = 2;
    game.run(0.3);
  }
  ~DuelStage() {
    PVPGameServer::Close();
    ClientSocketIO::Transport = nullptr;
    IngameView::Instance = nullptr;
  }
  void hear(const std::string& event) { line->news.push_back("42" + event); }
};
