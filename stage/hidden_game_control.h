#pragma once
#include "stage/rules/hidden_game_condition.h"

// Songs that may turn up after a play, as a surprise. Nothing opens the catalogue yet, so none does.
class HiddenGameControl {
 public:
  struct Data {
    Shared<HiddenGameData> model;
    Shared<DownloadPath> LoadingImagePath{};
    std::vector<HiddenGameCondition> Conditions{};  // all must hold

    int16_t Code() const { return model->code; }
    int16_t MusicCode() const { return model->musicCode; }
    std::optional<Difficult> ForceDifficult() const { return model->forceDifficult; }
    float Rate() const { return model->rate; }  // its chance, 0 to 1
    Term ValidDate() const { return TypeUtility::ToTerm(*model, 5, -5); }
  };

  static void Open();  // also has their songs downloaded
  static void Close();
  static bool IsOpened();
  static inline bool IsEnabled = false;  // once the catalogue was open

  static Shared<Data> Find(int16_t code);  // null: there is no such game
  static Shared<Data> GetHiddenGame();     // the draw after a play, on the result screen; null: none
};
