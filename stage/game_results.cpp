#include "stage/game_results.h"

#include "foundation/record.h"

namespace GameControl {

namespace {

Shared<Results> results;

struct ResultCardScore {
  int64_t o = -1;
  int32_t s = 0;

  static const JsonFields& Fields() {
    static const JsonFields list = jsonFields<ResultCardScore>({
        {"o", &ResultCardScore::o},
        {"s", &ResultCardScore::s}
    });
    return list;
  }
};

}  // namespace

std::string Results::ToJsonCardScore() const {
  std::vector<ResultCardScore> scores;
  for (auto& each : CardScoresWithScore)
    if (each.CardItem) scores.push_back({each.CardItem->ObjectID(), each.Score});
  return toText(scores);
}

const Shared<Results>& ResultsInstance() { return results; }
Shared<Results> OpenResults() { return results = std::make_shared<Results>(); }
void CloseResults() { results = nullptr; }

}  // namespace GameControl
