#include "server/battle/opponent.h"

#include <fstream>

#include "engine/app.h"

namespace standin {

Opponent Opponent::read(const std::string& file) {
  bool isName = !file.empty() && std::ranges::all_of(file, [](unsigned char c) { return std::isalnum(c); });
  std::ifstream lines(isName ? engine::Paths::project() / "server/battle/opponents" / file : std::filesystem::path());
  if (!lines) throw std::runtime_error(fmt::format("there is no opponent {}", file));
  Opponent opponent;
  int number = 0;
  for (std::string line; std::getline(lines, line);) {
    ++number;
    std::istringstream words(line);
    std::string key;
    if (!(words >> key)) continue;
    if (key == "name") {
      words >> opponent.name;
    } else if (key == "hits") {
      words >> opponent.hits;
    } else if (key == "score") {
      std::string score;
      words >> score;
      opponent.isEqual = score == "same";
      if (!opponent.isEqual) opponent.score = std::atoll(score.c_str());
    } else if (key == "at") {
      double seconds = 0;
      Deed deed;
      words >> seconds >> deed.what;
      deed.at = int64_t(1000 * seconds);
      if (deed.what == "item") words >> deed.code >> deed.level;
      if (deed.what == "late") words >> deed.code;
      opponent.deeds.push_back(deed);
    } else {
      words.setstate(std::ios::failbit);
    }
    if (words.fail()) throw std::runtime_error(fmt::format("opponent {}, line {}: {}", file, number, line));
  }
  return opponent;
}

}  // namespace standin
