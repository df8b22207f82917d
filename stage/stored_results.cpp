#include "foundation/log.h"
#include "foundation/record.h"
#include "stage/game_results.h"
#include "wallet/user_prefs.h"

// The results as a text: cards and artists are shared with others in the game, so each row has the card itself and the
// artist's code.

namespace GameControl {

namespace {

constexpr const char* storedResults = "fdrlcwys";

struct StoredCardScore {
  int32_t score = 0;
  std::optional<int32_t> artist;
  std::optional<Card> card;

  static const JsonFields& Fields() {
    static const JsonFields list = jsonFields<StoredCardScore>({
        {"Score",      &StoredCardScore::score },
        {"ArtistData", &StoredCardScore::artist},
        {"CardItem",   &StoredCardScore::card  }
    });
    return list;
  }
};

std::optional<Card> CardOf(const Shared<CardItem>& item) { return item ? std::optional(*item->Raw) : std::nullopt; }
Shared<CardItem> ItemOf(const std::optional<Card>& card) { return card ? std::make_shared<CardItem>(*card) : nullptr; }

std::vector<StoredCardScore> ToStored(const std::vector<CardScore>& rows) {
  std::vector<StoredCardScore> stored;
  for (auto& row : rows)
    stored.push_back(
        {row.Score, row.ArtistData ? std::optional(row.ArtistData->Code()) : std::nullopt, CardOf(row.CardItem)});
  return stored;
}
std::vector<CardScore> FromStored(const std::vector<StoredCardScore>& stored) {
  std::vector<CardScore> rows;
  for (auto& row : stored)
    rows.push_back({row.score, row.artist ? ArtistControl::Find(*row.artist) : nullptr, ItemOf(row.card)});
  return rows;
}

struct StoredResults : Results {
  std::vector<StoredCardScore> withOrderIndex, withScore, withExistsCard;
  std::optional<Card> leaderCard;

  static const JsonFields& Fields() {
    static const JsonFields list = jsonFields<StoredResults>({
        {"IsStageClear",             &Results::IsStageClear         },
        {"IsVimbrelLeague",          &Results::IsVimbrelLeague      },
        {"IsNewRecord",              &Results::IsNewRecord          },
        {"IsMonthlyAchievement",     &Results::IsMonthlyAchievement },
        {"IsMissionCompleted",       &Results::IsMissionCompleted   },
        {"IsChallengeMode",          &Results::IsChallengeMode      },
        {"IsAllSuperPerfect",        &Results::IsAllSuperPerfect    },
        {"MissCount",                &Results::MissCount            },
        {"GoodCount",                &Results::GoodCount            },
        {"PerfectCount",             &Results::PerfectCount         },
        {"SPerfectCount",            &Results::SPerfectCount        },
        {"NoneCount",                &Results::NoneCount            },
        {"LongExceptCount",          &Results::LongExceptCount      },
        {"RehearsalMiss",            &Results::RehearsalMiss        },
        {"NoteCount",                &Results::NoteCount            },
        {"bonusScore",               &Results::bonusScore           },
        {"TotalScore",               &Results::TotalScore           },
        {"MaxCombo",                 &Results::MaxCombo             },
        {"StarMissCount",            &Results::StarMissCount        },
        {"StarGoodCount",            &Results::StarGoodCount        },
        {"StarPerfectCount",         &Results::StarPerfectCount     },
        {"StarSPerfectCount",        &Results::StarSPerfectCount    },
        {"IsCollectEvent",           &Results::IsCollectEvent       },
        {"CollectCount",             &Results::CollectCount         },
        {"CardScoresWithOrderIndex", &StoredResults::withOrderIndex },
        {"CardScoresWithScore",      &StoredResults::withScore      },
        {"CardScoresWithExistsCard", &StoredResults::withExistsCard },
        {"LeaderCard",               &StoredResults::leaderCard     },
        {"StarCount",                &Results::StarCount            },
        {"GameMoney",                &Results::GameMoney            },
        {"GameMoneyLevelBonus",      &Results::GameMoneyLevelBonus  },
        {"AnniversaryBonusValue",    &Results::AnniversaryBonusValue},
        {"AnniversaryBonusScore",    &Results::AnniversaryBonusScore}
    });
    return list;
  }
};

}  // namespace

void SaveResults() {
  if (!ResultsInstance()) return;
  StoredResults stored{*ResultsInstance(), {}, {}, {}, {}};
  stored.withOrderIndex = ToStored(stored.CardScoresWithOrderIndex);
  stored.withScore = ToStored(stored.CardScoresWithScore);
  stored.withExistsCard = ToStored(stored.CardScoresWithExistsCard);
  stored.leaderCard = CardOf(stored.LeaderCard);
  UserControl::Prefs::SetString(storedResults, toText(stored));
}

void LoadResults() {
  CloseResults();
  auto text = UserControl::Prefs::GetString(storedResults);
  if (text.empty()) return;
  try {
    auto stored = fromText<StoredResults>(text);
    stored.CardScoresWithOrderIndex = FromStored(stored.withOrderIndex);
    stored.CardScoresWithScore = FromStored(stored.withScore);
    stored.CardScoresWithExistsCard = FromStored(stored.withExistsCard);
    stored.LeaderCard = ItemOf(stored.leaderCard);
    *OpenResults() = std::move(stored);
  } catch (const JsonError& error) {
    DebugX::LogWarning("the stored results of the last play can't be read: {0}", error);
  }
}

}  // namespace GameControl
