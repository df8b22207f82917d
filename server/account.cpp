#include "server/cipher.h"
#include "server/wallet.h"

// Sign-in and profile. Whoever shows an identity token that isn't empty is who it says.
namespace standin {

namespace {

enum Refusal {
  UnknownSignIn = -3001,
  NicknameTaken = -5000,
  NoSuchPlayer = -5002,
  AlreadyThere = -5007,
  TooFewDiamonds = -6001,
};

constexpr int64_t apple = 2, makersOwn = 3;  // channels of outside sign-ins

std::string keyOf(int64_t channel) { return fmt::format("{}", channel); }

Player* withPassword(World& world, const std::string& userID, const std::string& password) {
  auto player = userID.empty() ? nullptr : world.players.find([&](auto& each) { return each.userID == userID; });
  return player && player->password == digest(password, userID) ? player : nullptr;
}

Player* withOutsideSignIn(World& world, int64_t channel, const std::string& identity) {
  if (identity.empty()) return nullptr;
  auto key = keyOf(channel);
  return world.players.find(
      [&, known = Json(digest(identity, key))](auto& each) { return each.outside[key] == known; });
}

// False when it is somebody else's. Who never chose a nickname isn't anybody yet.
bool link(World& world, Player& player, int64_t channel, const std::string& identity) {
  auto holder = withOutsideSignIn(world, channel, identity);
  if (holder && holder != &player && !holder->nickname.empty()) return false;
  if (holder) holder->outside[keyOf(channel)] = nullptr;
  player.outside[keyOf(channel)] = digest(identity, keyOf(channel));
  return true;
}

// A new password: the old one can't be told.
Json guestSignIn(Player& player) {
  auto password = randomText(16);
  player.password = digest(password, player.userID);
  return Json::Object{
      {"provider",      0            },
      {"userID",        player.userID},
      {"localPassword", password     }
  };
}

Player& newGuest(World& world) {
  auto& player = world.players.add();
  player.userID = "guest-" + randomText(8);
  return player;
}

void makeAccount(World& world, Player* player, const std::string& nickname, int64_t language, int64_t channel,
                 Answer& answer) {
  if (!player) return answer.refuse(UnknownSignIn);
  if (!player->nickname.empty()) return answer.refuse(AlreadyThere);
  if (world.players.named(nickname)) return answer.refuse(NicknameTaken);
  player->nickname = nickname;
  player->createdAt = world.now();
  player->user["language"] = language;
  player->user["channel"] = channel;
  world.begin(*player);
}

Json recordOf(const Player& player) {
  auto record = player.user;
  record["objectID"] = player.objectID;
  record["nickname"] = player.nickname;
  return record;
}

// What others see of a player.
Json cardOf(const Player& player) {
  Json card = Json::Object{
      {"objectID", player.objectID},
      {"nickname", player.nickname}
  };
  for (auto name : {"specialUserCode", "userType", "profileImage", "leaderCard"})
    if (auto& value = player.user[name]; !value.isNull()) card[name] = value;
  return card;
}

void signIn(World& world, Player* player, Answer& answer) {
  if (!player) return answer.refuse(UnknownSignIn);
  if (player->nickname.empty()) return answer.refuse(NoSuchPlayer);
  recharge(world, *player);
  answer.result = Json::Object{
      {"user",             recordOf(*player)                        },
      {"specialUserCode",  numberOf(player->user["specialUserCode"])},
      {"nickname",         player->nickname                         },
      {"authObjectID",     player->objectID                         },
      {"createdAt",        player->createdAt                        },
      {"userType",         numberOf(player->user["userType"])       },
      {"playTimeTakeable", 0                                        },
      {"playTimeStatus",   0                                        },
  };
  answer.push("refreshAccessToken", {player->newToken()});
  player->user["lastLogin"] = world.now();
}

bool payForNickname(World& world, Player& player) {
  constexpr int price = 7;  // its code in the configuration
  auto& changers = player.user["nicknameChanger"];
  if (numberOf(changers) < 1) return pay(player, "diamond", setting(world, price, 50));
  changers = numberOf(changers) - 1;
  return true;
}

// The card that the player shows: whole for the profile, in short for others. -1 shows none.
void showCard(Player& player, int64_t objectID) {
  auto card = withID(player.list("cards", "all"), objectID);
  player.user["leaderCard"] = nullptr;
  player.state["profile"]["repCardInfo"] = nullptr;
  if (!card) return;
  auto &code = (*card)["cardID"], &grade = (*card)["grade"], &level = (*card)["level"];
  player.user["leaderCard"] = Json::Object{
      {"c", code },
      {"g", grade},
      {"l", level}
  };
  player.state["profile"]["repCardInfo"] = Json::Object{
      {"cardObejctID", objectID},
      {"cardID",       code    },
      {"cardGrade",    grade   },
      {"cardLevel",    level   }
  };
}

void changeProfile(Player& player, int64_t what, int64_t number, const std::string& text) {
  constexpr int leaderCard = 2;
  auto& profile = player.state["profile"];
  if (what == leaderCard) return showCard(player, number);
  static const std::map<int64_t, std::string_view> texts = {
      {0, "uiColorTop"   },
      {1, "uiColorBottom"},
      {5, "stateMsg"     }
  };
  static const std::map<int64_t, std::string_view> numbers = {
      {3, "repThemeCode"  },
      {4, "repLobbyBgCode"}
  };
  if (auto member = texts.find(what); member != texts.end()) profile[member->second] = text;
  if (auto member = numbers.find(what); member != numbers.end()) profile[member->second] = number;
}

Handlers signingIn{[](World& world) {
  world.on("Account", "createAuthentication", [&](Player&, const Arguments&, Answer& answer) {
    auto& player = newGuest(world);
    answer.result = guestSignIn(player);
    answer.result["userObjectID"] = player.objectID;
  });
  world.on("Account", "createAccount", [&](Player&, const Arguments& given, Answer& answer) {
    auto player = withPassword(world, given.text(1), given.text(2));
    makeAccount(world, player, given.text(3), given.number(4), given.number(5), answer);
  });
  world.on("Account", "createSNSAccount", [&](Player&, const Arguments& given, Answer& answer) {
    auto player = withPassword(world, given.text(1), given.text(2));
    auto identity = given.text(4);
    if (identity.empty()) return answer.refuse(UnknownSignIn);
    if (player && !link(world, *player, given.number(3), identity)) return answer.refuse(AlreadyThere);
    makeAccount(world, player, given.text(5), given.number(6), given.number(7), answer);
  });
  world.on("Account", "login", [&](Player&, const Arguments& given, Answer& answer) {
    signIn(world, withPassword(world, given.text(1), given.text(2)), answer);
  });
  world.on("Account", "loginSNS", [&](Player&, const Arguments& given, Answer& answer) {
    auto player = withOutsideSignIn(world, given.number(0), given.text(1));
    // The sign-in itself is good; the client then offers to begin a new game.
    if (!player && !given.text(1).empty()) return answer.refuse(NoSuchPlayer);
    signIn(world, player, answer);
  });
  world.on("Account", "checkSNS", [&](Player&, const Arguments& given, Answer& answer) {
    auto player = withOutsideSignIn(world, given.number(0), given.text(1));
    answer.result["isSigned"] = player && !player->nickname.empty();
  });
  world.on("Account", "checkAppleID", [&](Player&, const Arguments& given, Answer& answer) {
    if (given.text(0).empty()) return answer.refuse(UnknownSignIn);
    auto player = withOutsideSignIn(world, apple, given.text(0));
    if (!player) link(world, *(player = &newGuest(world)), apple, given.text(0));
    auto credentials = guestSignIn(*player);
    answer.result = Json::Object{
        {"userId",   credentials["userID"]       },
        {"password", credentials["localPassword"]}
    };
  });
  world.on("Account", "refreshAccessToken", [](Player& player, const Arguments&, Answer& answer) {
    answer.push("refreshAccessToken", {player.newToken()});
  });
  world.on("Account", "applyAccessToken", [](Player& player, const Arguments&, Answer&) { player.endOldTokens(); });
  world.on("Account", "leave",
           [&](Player& player, const Arguments&, Answer&) { world.players.remove(player.objectID); });
}};

Handlers links{[](World& world) {
  auto connect = [&world](Player& player, const Arguments& given, Answer& answer) {
    if (given.text(1).empty()) return answer.refuse(UnknownSignIn);
    if (!link(world, player, given.number(0), given.text(1))) answer.refuse(AlreadyThere);
  };
  world.on("Account", "connectSNS", connect);
  world.on("Account", "conversion", connect);
  world.on("Account", "disconnectSNSBegin",
           [](Player& player, const Arguments&, Answer& answer) { answer.result = guestSignIn(player); });
  world.on("Account", "disconnectSNSConfirm",
           [](Player& player, const Arguments&, Answer&) { player.outside = Json::Object{}; });
  world.on("Account", "disconnectQuarvSSO", [](Player& player, const Arguments&, Answer& answer) {
    player.outside[keyOf(makersOwn)] = nullptr;
    answer.result = guestSignIn(player);
  });
  world.on("Account", "changeAuthentication", [&](Player& player, const Arguments& given, Answer& answer) {
    auto userID = given.text(3);
    auto holder = world.players.find([&](auto& each) { return each.userID == userID; });
    if (userID.empty() || given.text(4).empty()) return answer.refuse(UnknownSignIn);
    if (holder && holder != &player) return answer.refuse(AlreadyThere);
    player.userID = userID;
    player.password = digest(given.text(4), userID);
  });
}};

Handlers profiles{[](World& world) {
  world.on("Account", "getUserData", [&](Player& player, const Arguments& given, Answer& answer) {
    auto shown = given.size() ? world.players.find(given.number(0)) : &player;
    if (!shown) return answer.refuse(NoSuchPlayer);
    if (shown == &player) recharge(world, player);
    answer.result["user"] = shown == &player ? recordOf(player) : cardOf(*shown);
    answer.result["nickname"] = shown->nickname;
  });
  world.on("Account", "getUserDataWithNickname", [&](Player&, const Arguments& given, Answer& answer) {
    auto shown = world.players.named(given.text(0));
    if (!shown) return answer.refuse(NoSuchPlayer);
    answer.result = cardOf(*shown);
  });
  world.on("Account", "searchUser", [&](Player&, const Arguments& given, Answer& answer) {
    auto shown = world.players.named(given.text(0));
    if (shown) answer.result = Json::Array{cardOf(*shown)};
  });
  world.on("Account", "isValidNickname", [&](Player&, const Arguments& given, Answer& answer) {
    if (world.players.named(given.text(0))) answer.refuse(NicknameTaken);
  });
  world.on("Account", "changeNickname", [&](Player& player, const Arguments& given, Answer& answer) {
    auto holder = world.players.named(given.text(0));
    if (holder && holder != &player) return answer.refuse(NicknameTaken);
    if (!payForNickname(world, player)) return answer.refuse(TooFewDiamonds);
    player.nickname = given.text(0);
  });
  world.on("Account", "changeLanguage",
           [](Player& player, const Arguments& given, Answer&) { player.user["language"] = given.number(0); });
  world.on("Account", "changeMyMember", [](Player& player, const Arguments& given, Answer&) {
    player.state["account"]["member"] = given.number(0);
  });
  world.on("Account", "changeProfileImage",
           [](Player& player, const Arguments& given, Answer&) { player.user["profileImage"] = given.number(0); });
  world.on("Account", "buyProfileImage", [](Player& player, const Arguments& given, Answer&) {
    player.list("profiles", "owned")
        .push_back(Json::Object{
            {"profileCode", given.number(0)}
    });
  });
  world.on("Account", "getBuyProfileImage", [](Player& player, const Arguments&, Answer& answer) {
    Json::Array codes;  // bought ones and gifts
    for (auto& owned : player.list("profiles", "owned")) codes.push_back(owned["profileCode"]);
    answer.result = std::move(codes);
  });
  world.on("Account", "getMyInfo", [&](Player&, const Arguments& given, Answer& answer) {
    auto shown = world.players.find(given.number(0));
    if (!shown) return answer.refuse(NoSuchPlayer);
    if (auto& profile = shown->state["profile"]; !profile.isNull()) answer.result = profile;
  });
  world.on("Account", "changeMyInfo", [](Player& player, const Arguments& given, Answer&) {
    changeProfile(player, given.number(0), given.number(1), given.text(2));
  });
}};

}  // namespace

}  // namespace standin
