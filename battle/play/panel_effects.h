#pragma once
#include "rhythm/note.h"

// An item that acts on a player, as his panel shows it.
struct ItemFillInfo {
  Note::ITEM_TYPE Type{};
  int32_t Level = 0;
  float ShowSeconds = 0, MaxSeconds = 0;  // what is left, and of how much
  float FillAmount() const { return MaxSeconds > 0 ? ShowSeconds / MaxSeconds : 0; }
};

class PanelEffects {
 public:
  PanelEffects() { list_.reserve(16); }

  // An item that meets the shield takes it off the panel, and doesn't appear itself. Else it replaces all but bombs.
  void Start(Note::ITEM_TYPE type, int32_t level, float seconds) {
    using enum Note::ITEM_TYPE;
    if (type < Shield) {
      auto shield = std::ranges::find(list_, Shield, &ItemFillInfo::Type);
      if (shield != list_.end()) {
        list_.erase(shield);
        return;
      }
      std::erase_if(list_, [](auto& effect) { return effect.Type != Bomb; });
    }
    list_.push_back({type, level, seconds, seconds});
  }
  void Pass(float seconds) {
    std::erase_if(list_, [](auto& effect) { return effect.ShowSeconds < 0; });
    for (auto& effect : list_) effect.ShowSeconds -= seconds;
  }
  void Clear() { list_.clear(); }
  const std::vector<ItemFillInfo>& List() const { return list_; }  // the oldest first

 private:
  std::vector<ItemFillInfo> list_;
};
