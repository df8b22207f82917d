/*
 * Gives a player one challenge at a time and judges scores against it. It lives in the player's
 * state, where null means that there is none: challengeOf fills it, tryChallenge counts down its
 * tries, and endChallenge clears it. Reaching the score doesn't clear it, so the caller has to end
 * it before challengeOf makes another.
 */
#include "server/challenge.h"

#include "net/enums.h"

namespace standin {

namespace {

constexpr int64_t tries = 3, targetScore = 5000, headphones = 3;

Json& held(Player& player) { return player.state["game"]["challenge"]; }

Handlers challenge{[](World& world) {
  world.on("Game", "giveUpChallenge", [](Player& player, const Arguments&, Answer&) { endChallenge(player); });
}};

}  // namespace

Json challengeOf(World& world, Player& player) {
  if (!held(player).isNull()) return held(player);

  std::vector<Json> songs;
  for (auto& song : world.content.rows("MusicData"))
    if (song["challengable"] == Json(true) && song["isLocked"] != Json(true) && song["isHidden"] != Json(true))
      songs.push_back(song["code"]);
  // Leaves before the count is touched, and stores nothing, so the next call looks for songs
  // again.
  if (songs.empty()) return {};
  auto count = numberOf(player.state["game"]["challengeCount"]);
  player.state["game"]["challengeCount"] = count + 1;
  // The count from before the increase picks the song, so players go through the songs in turn:
  // with 3 songs, count 4 gives index 1.
  return held(player) = Json::Object{
             {"musicID",          songs[size_t(count) % songs.size()]     },
             {"difficult",        0                                       },
             {"missionType",      0                                       },
             {"achieveReference", targetScore                             },
             {"rewardItem",       int64_t(PaymentCategory::FREE_HEADPHONE)},
             {"quantity",         headphones                              },
             {"remainingCount",   tries                                   }
  };
}

ChallengeEnd tryChallenge(Player& player, int64_t music, int64_t difficulty, int64_t score) {
  auto& now = held(player);
  if (now.isNull() || now["musicID"] != Json(music) || now["difficult"] != Json(difficulty) ||
      numberOf(now["remainingCount"]) <= 0)
    return ChallengeEnd::NotMeant;
  // Equality is enough: 5000 reaches the target, 4999 costs a try. After the third miss the
  // challenge stays with 0 tries and is NotMeant.
  if (score >= numberOf(now["achieveReference"])) return ChallengeEnd::Reached;
  now["remainingCount"] = numberOf(now["remainingCount"]) - 1;
  return ChallengeEnd::Missed;
}

void endChallenge(Player& player) { held(player) = nullptr; }

}  // namespace standin
