#pragma once
#include "ar/korrimo/ar_prefab_control.h"
#include "ar/korrimo/vibrate.h"
#include "tests/ar/ar_game.h"

// The same, with the outside studio's contents: what they play is noted, with the second in which it begins.
struct StudioGame : ARGame {
  std::vector<std::pair<double, std::string>> heard;  // since the clock was set

  StudioGame() { fetchPictures(), enterWhole(); }

  void setClock() {
    heard.clear();
    began_ = Time::now();
  }
  double clock() const { return Time::now() - began_; }
  // In larger steps than frames have, since a game is long.
  void pass(double seconds, double frame = 0.05) {
    for (double end = Time::now() + seconds - frame / 2; Time::now() < end;) step(frame), listen();
  }
  bool passUntil(const std::function<bool()>& condition, double most = 20) {
    for (double end = Time::now() + most; !condition() && Time::now() < end;) pass(0.05);
    return condition();
  }
  bool isPlaying(const std::string& clip = "") const {
    return std::ranges::any_of(korrimo::SoundManager::Instance()->Sources(),
                               [&](auto& each) { return (clip.empty() || each.clip == clip) && each.IsPlaying(); });
  }
  std::string sounds() {  // "1.5 Message, 3.2 Message"
    std::string all;
    for (auto& [second, clip] : heard) all += fmt::format("{}{:.1f} {}", all.empty() ? "" : ", ", second, clip);
    return all;
  }

 private:
  double began_ = 0;
  std::set<int32_t> known_;

  void listen() {
    for (auto& source : korrimo::SoundManager::Instance()->Sources())
      if (source.playId >= 0 && known_.insert(source.playId).second) heard.emplace_back(clock(), source.clip);
  }
};
