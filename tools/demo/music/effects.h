#pragma once
#include "tools/demo/music/score.h"

// The game's sound effects, and what the artists hum instead of speaking.
namespace demo {

class Effects {
 public:
  explicit Effects(std::span<const Line>);

  std::map<std::string, Shared<const Score>> sounds;  // by the name of their file
  // `moment` is when he is heard, "clear" or "miss": some make him glad, some sad.
  Shared<const Score> hummed(int artist, std::string_view moment) const;

 private:
  enum Mood { Calm, Glad, Sad };
  std::map<std::string, Mood, std::less<>> moments_;
  std::vector<std::array<Shared<const Score>, 3>> artists_;
};

Effects readEffects(const std::filesystem::path&);
const Effects& effects();  // of songs/effects.txt

}  // namespace demo
