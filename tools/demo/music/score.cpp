#include "tools/demo/music/score.h"

#include "tools/demo/files.h"
#include "tools/demo/music/effects.h"
#include "tools/demo/music/score_plan.h"
#include "tools/demo/world.h"

namespace demo {

namespace {

template <class Read>
auto readLines(const std::filesystem::path& path, Read read) {
  auto text = demo::read(path);
  if (text.empty()) throw WrongWorld(fmt::format("there is no {}", path.string()));
  std::vector<Line> lines;
  int number = 0;
  for (size_t from = 0; from < text.size();) {
    size_t end = std::min(text.find('\n', from), text.size());
    auto line = text.substr(from, end - from);
    from = end + 1;
    number++;
    auto content = trimmed(line);
    if (!content.empty() && content[0] != '#') lines.push_back({number, line});
  }
  try {
    return read(lines);
  } catch (const Mistake& mistake) {
    auto place = mistake.line ? fmt::format("{}:{}", path.filename().string(), mistake.line) : path.filename().string();
    throw WrongWorld(fmt::format("{}: {}", place, mistake.what()));
  }
}

}  // namespace

std::filesystem::path scoreFolder() { return Paths::project() / "tools/demo/songs"; }

Score readScore(const std::filesystem::path& path) {
  return readLines(path, [](const std::vector<Line>& lines) {
    auto score = compose(readPlan(lines));
    for (auto& line : lines) score.source += line.text + '\n';
    return score;
  });
}

Effects readEffects(const std::filesystem::path& path) {
  return readLines(path, [](const std::vector<Line>& lines) { return Effects(lines); });
}

Shared<const Score> scoreOf(const std::string& name) {
  static std::map<std::string, Shared<const Score>> scores;
  auto& score = scores[name];
  if (!score) score = std::make_shared<const Score>(readScore(scoreFolder() / (name + ".song")));
  return score;
}

const Effects& effects() {
  static const Effects all = readEffects(scoreFolder() / "effects.txt");
  return all;
}

}  // namespace demo
