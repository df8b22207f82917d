#pragma once
#include "data/records/music.h"

// Songs that may turn up after a play.
class HiddenGameControl {
 public:
  struct Data {
    Shared<HiddenGameData> model;
    int16_t MusicCode() const { return model->musicCode; }
    std::optional<Difficult> ForceDifficult() const { return model->forceDifficult; }
  };
};
