#pragma once
#include "net/network_control.h"
#include "tests/support/started_game.h"

// While this lives, the server wants songs to be fetched anew before each play.
class StreamedSongs {
 public:
  explicit StreamedSongs(GameWithServer& game) : game_(game) { Tell(true); }
  ~StreamedSongs() { Tell(false); }

 private:
  GameWithServer& game_;

  void Tell(bool isStreaming) {
    game_.server.on("Platform", "getRegion", [isStreaming](auto&, auto&, standin::Answer& answer) {
      answer.result = Json::Object{
          {"region",      "KR"       },
          {"isStreaming", isStreaming}
      };
    });
    game_.answerOf([](auto done) { NetworkControl::GetRegionInfo([done] { done(1); }); });
  }
};
