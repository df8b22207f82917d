#include "server/world.h"

// Purchases through the platform's store: a number first, then the receipt, which is always good.
namespace standin {

namespace {

constexpr int notBegun = -1;

void begin(World& world, Player& player, Answer& answer) {
  answer.result = world.players.nextNumber();
  player.list("store", "begun").push_back(answer.result);
}

// Also for one that was confirmed before: the client may not have heard of it.
void check(Player& player, const Arguments& given, Answer& answer) {
  auto& begun = player.list("store", "begun");
  if (std::find(begun.begin(), begun.end(), Json(given.number(0))) == begun.end()) return answer.refuse(notBegun);
  answer.result = Json::Object{
      {"recentProvidedList", Json::Array{}},
      {"effectedEvent",      Json::Array{}}
  };
}

Handlers purchases{[](World& world) {
  for (auto [group, product] : {
           std::pair("Store", "buyDiamond"),
           {"Store",    "buyRecommendItem"},
           {"Store",    "buyLobbyBgItem"  },
           {"Store",    "buyArtistPack"   },
           {"Store",    "buyPopupStore"   },
           {"StarPass", "buyPremiumPass"  }
  }) {
    world.on(group, std::string(product) + "Begin",
             [&world](Player& player, const Arguments&, Answer& answer) { begin(world, player, answer); });
    world.on(group, std::string(product) + "Check", check);
  }
}};

}  // namespace

}  // namespace standin
