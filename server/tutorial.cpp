#include "net/enums.h"
#include "server/grant.h"

// The first steps of a player. The last one brings cards, once; reporting it again means to start over.
namespace standin {

namespace {

const Gift firstCards{int64_t(PaymentCategory::CARD_PACK_NORMAL), 30};

void complete(World& world, Player& player, TutorialStep step, Answer& answer) {
  auto reached = TutorialStep(numberOf(player.user["tutorialStep"], int64_t(TutorialStep::NONE)));
  answer.result = Json::Array{};
  if (step == TutorialStep::PROFILE_SETTING) {
    if (reached < step) {
      answer.result = grant(world, player, firstCards, "tutorialNormalCardPack30", answer);
    } else {
      player.list("cards", "all").clear();
      player.give(int64_t(PaymentCategory::NICKNAME_CHANGER), 1);
      reached = step = TutorialStep::NONE;
    }
  }
  player.user["tutorialStep"] = int64_t(std::max(reached, step));
}

Handlers tutorial{[](World& world) {
  world.on("Game", "tutorialStepComplete", [&world](Player& player, const Arguments& given, Answer& answer) {
    complete(world, player, TutorialStep(given.number(0)), answer);
  });
}};

}  // namespace

}  // namespace standin
