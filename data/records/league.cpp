/*
 * Ties JSON keys to members for the weekly league, the Vimbrel league, the Quarv stage rewards and
 * the arena. Records built on IAsset and ranking entries built on User pass that base to
 * jsonFields, so just their own fields are listed. The compiler checks the member in an entry but
 * not the key: a renamed member stops the build until its entry follows, while a changed key still
 * compiles and no longer matches the data. Similar records don't always use the same key for the
 * same kind of value, so entries can't be copied between them unchecked.
 */
#include "data/records/league.h"

#include "data/marks.h"

// The key `rate` fills scoreRate. The name, rate and bonus texts are codes to look up, while
// classColor has no mark and is taken as it stands.
const JsonFields& LeagueWeeklyInfoData::Fields() {
  static const JsonFields list = jsonFields<LeagueWeeklyInfoData, IAsset>({
      {"className", &LeagueWeeklyInfoData::className, TextCode()},
      {"classColor", &LeagueWeeklyInfoData::classColor},
      {"tipImage", &LeagueWeeklyInfoData::tipImage, Url(Media::Image)},
      {"degrade", &LeagueWeeklyInfoData::degrade},
      {"promote", &LeagueWeeklyInfoData::promote},
      {"rate", &LeagueWeeklyInfoData::scoreRate},
      {"rateLocale", &LeagueWeeklyInfoData::rateLocale, TextCode()},
      {"bonusLocale", &LeagueWeeklyInfoData::bonusLocale, TextCode()}
  });
  return list;
}

// The period comes under startAt and endAt but lands in timeStartAt and timeEndAt, so code that
// works with the members doesn't see the difference in keys.
const JsonFields& LeagueWeeklyRewardData::Fields() {
  static const JsonFields list = jsonFields<LeagueWeeklyRewardData, IAsset>({
      {"paymentCategory", &LeagueWeeklyRewardData::paymentCategory},
      {"leagueClass",     &LeagueWeeklyRewardData::leagueClass    },
      {"grade",           &LeagueWeeklyRewardData::grade          },
      {"itemType",        &LeagueWeeklyRewardData::itemType       },
      {"quantity",        &LeagueWeeklyRewardData::quantity       },
      {"startAt",         &LeagueWeeklyRewardData::timeStartAt    },
      {"endAt",           &LeagueWeeklyRewardData::timeEndAt      }
  });
  return list;
}

// Despite its key, artistID is marked as a code of ProfileData, not of ArtistData, and is kept in
// profileCode. The nickname is a text code, not the name itself.
const JsonFields& NpcData::Fields() {
  static const JsonFields list = jsonFields<NpcData, IAsset>({
      {"nickname", &NpcData::nickname,    TextCode()           },
      {"artistID", &NpcData::profileCode, CodeOf("ProfileData")}
  });
  return list;
}

// The {} stands for the slot number and may be in the middle of a key: slot 2 is read from
// music2ID and score2. A song and its score belong together by that number, so both members have
// to keep the same order.
const JsonFields& LeagueWeeklyInfo::Ranking::Fields() {
  static const JsonFields list = jsonFields<LeagueWeeklyInfo::Ranking, User>({
      {"level",         &LeagueWeeklyInfo::Ranking::level        },
      {"updatedAt",     &LeagueWeeklyInfo::Ranking::updatedAt    },
      {"music{}ID",     &LeagueWeeklyInfo::Ranking::musicID      },
      {"score{}",       &LeagueWeeklyInfo::Ranking::score        },
      {"isArenaMember", &LeagueWeeklyInfo::Ranking::isArenaMember}
  });
  return list;
}

const JsonFields& LeagueWeeklyInfo::Fields() {
  static const JsonFields list = jsonFields<LeagueWeeklyInfo>({
      {"leagueClass",     &LeagueWeeklyInfo::leagueClass    },
      {"lastWeekAverage", &LeagueWeeklyInfo::lastWeekAverage},
      {"endAt",           &LeagueWeeklyInfo::endAt          },
      {"ranking",         &LeagueWeeklyInfo::ranking        }
  });
  return list;
}

// The key is updateAt, without the d, though the member is updatedAt as in
// LeagueWeeklyInfo::Ranking, where the key has the d.
const JsonFields& LeagueWeeklyReward::Ranking::Fields() {
  static const JsonFields list = jsonFields<LeagueWeeklyReward::Ranking, User>({
      {"updateAt",   &LeagueWeeklyReward::Ranking::updatedAt },
      {"totalScore", &LeagueWeeklyReward::Ranking::totalScore}
  });
  return list;
}

// The standings are under rankInfo here, whereas LeagueWeeklyInfo has them under `ranking`; the
// member is called `ranking` in both.
const JsonFields& LeagueWeeklyReward::Fields() {
  static const JsonFields list = jsonFields<LeagueWeeklyReward>({
      {"leagueClass", &LeagueWeeklyReward::leagueClass},
      {"updateClass", &LeagueWeeklyReward::updateClass},
      {"jumpedClass", &LeagueWeeklyReward::jumpedClass},
      {"reward",      &LeagueWeeklyReward::reward     },
      {"rankInfo",    &LeagueWeeklyReward::ranking    }
  });
  return list;
}

const JsonFields& GiveSendHeadphone::Fields() {
  static const JsonFields list = jsonFields<GiveSendHeadphone>({
      {"senderID",    &GiveSendHeadphone::senderID   },
      {"quantity",    &GiveSendHeadphone::quantity   },
      {"provideItem", &GiveSendHeadphone::provideItem}
  });
  return list;
}

// Two ranges are read, one of grades and one under rangeMin and rangeMax. The key rewardName{}
// fills itemValue and has no TextCode mark, so its values aren't treated as text codes; the text
// code of the row is localeName.
const JsonFields& QuarvStageRewardData::Fields() {
  static const JsonFields list = jsonFields<QuarvStageRewardData, IAsset>({
      {"gradeMin", &QuarvStageRewardData::gradeMin},
      {"gradeMax", &QuarvStageRewardData::gradeMax},
      {"rangeMin", &QuarvStageRewardData::rangeMin},
      {"rangeMax", &QuarvStageRewardData::rangeMax},
      {"rewardItem", &QuarvStageRewardData::rewardItem},
      {"localeName", &QuarvStageRewardData::localeName, TextCode()},
      {"icon{}", &QuarvStageRewardData::iconCode, IconCode()},
      {"rewardName{}", &QuarvStageRewardData::itemValue}
  });
  return list;
}

// These four keys come back in ChangeMusic, which adds the day. A key changed in one of the two
// probably has to change in the other.
const JsonFields& VimbrelLeagueMusic::MusicInfo::Fields() {
  static const JsonFields list = jsonFields<VimbrelLeagueMusic::MusicInfo>({
      {"music",       &VimbrelLeagueMusic::MusicInfo::music      },
      {"score",       &VimbrelLeagueMusic::MusicInfo::score      },
      {"count",       &VimbrelLeagueMusic::MusicInfo::count      },
      {"changeCount", &VimbrelLeagueMusic::MusicInfo::changeCount}
  });
  return list;
}

// The key is curday in small letters, but curDay in VimbrelLeagueRank. The spelling has to stay
// different, as each list names the key of its own data.
const JsonFields& VimbrelLeagueMusic::Fields() {
  static const JsonFields list = jsonFields<VimbrelLeagueMusic>({
      {"yearWeek",  &VimbrelLeagueMusic::yearWeek },
      {"curday",    &VimbrelLeagueMusic::curday   },
      {"musicList", &VimbrelLeagueMusic::musicList}
  });
  return list;
}

// Name and other player data come with the User base; the entry itself adds the score, the rank
// and the shardID.
const JsonFields& VimbrelLeagueRank::RankInfo::Fields() {
  static const JsonFields list = jsonFields<VimbrelLeagueRank::RankInfo, User>({
      {"totalScore", &VimbrelLeagueRank::RankInfo::totalScore},
      {"rank",       &VimbrelLeagueRank::RankInfo::rank      },
      {"shardID",    &VimbrelLeagueRank::RankInfo::shardID   }
  });
  return list;
}

// rank and totalScore stand beside rankList, whose entries have a rank and totalScore of their
// own; the same keys therefore occur on two levels without clashing.
const JsonFields& VimbrelLeagueRank::Fields() {
  static const JsonFields list = jsonFields<VimbrelLeagueRank>({
      {"yearWeek",   &VimbrelLeagueRank::yearWeek  },
      {"curDay",     &VimbrelLeagueRank::curDay    },
      {"rank",       &VimbrelLeagueRank::rank      },
      {"totalScore", &VimbrelLeagueRank::totalScore},
      {"rate",       &VimbrelLeagueRank::rate      },
      {"isReceived", &VimbrelLeagueRank::isReceived},
      {"rankList",   &VimbrelLeagueRank::rankList  }
  });
  return list;
}

// The score is under `score` here, not totalScore as in VimbrelLeagueRank, and the week is given
// by `turn` instead of yearWeek.
const JsonFields& VimbrelLeagueReward::Fields() {
  static const JsonFields list = jsonFields<VimbrelLeagueReward>({
      {"turn",       &VimbrelLeagueReward::turn      },
      {"rank",       &VimbrelLeagueReward::rank      },
      {"score",      &VimbrelLeagueReward::score     },
      {"rate",       &VimbrelLeagueReward::rate      },
      {"leaderCard", &VimbrelLeagueReward::leaderCard},
      {"reward",     &VimbrelLeagueReward::reward    }
  });
  return list;
}

// Holds one song directly with its day, where VimbrelLeagueMusic has a musicList.
const JsonFields& ChangeMusic::Fields() {
  static const JsonFields list = jsonFields<ChangeMusic>({
      {"day",         &ChangeMusic::day        },
      {"music",       &ChangeMusic::music      },
      {"score",       &ChangeMusic::score      },
      {"count",       &ChangeMusic::count      },
      {"changeCount", &ChangeMusic::changeCount}
  });
  return list;
}

// Each fee is spread over keys with the same number: entryFeeItem2, entryFeeValue2 and
// entryFeeIcon2 describe one fee, and the entryReward keys work the same way. The daily reward has
// no {} and is a single item with its value. backgroundURL is marked IconCode() in spite of its
// name, so it is handled as an icon's code and not as an address. startAt and endAt fill
// arenaStartTime and arenaEndTime, not the timeStartAt and timeEndAt used by
// LeagueWeeklyRewardData.
const JsonFields& ArenaInfoData::Fields() {
  static const JsonFields list = jsonFields<ArenaInfoData, IAsset>({
      {"entryLeague", &ArenaInfoData::entryLeague},
      {"averageRankingMin", &ArenaInfoData::averageRankingMin},
      {"averageRankingMax", &ArenaInfoData::averageRankingMax},
      {"arenaLocale", &ArenaInfoData::arenaLocale, TextCode()},
      {"arenaIcon", &ArenaInfoData::arenaIcon, IconCode()},
      {"entryFeeItem{}", &ArenaInfoData::entryFeeItem},
      {"entryFeeValue{}", &ArenaInfoData::entryFeeValue},
      {"entryFeeIcon{}", &ArenaInfoData::entryFeeIcon, IconCode()},
      {"payment{}", &ArenaInfoData::payment},
      {"entryRewardItem{}", &ArenaInfoData::entryRewardItem},
      {"entryRewardValue{}", &ArenaInfoData::entryRewardValue},
      {"entryRewardIcon{}", &ArenaInfoData::entryRewardIcon, IconCode()},
      {"dailyRewardItem", &ArenaInfoData::dailyRewardItem},
      {"dailyRewardValue", &ArenaInfoData::dailyRewardValue},
      {"helpLocale{}", &ArenaInfoData::helpLocale, TextCode()},
      {"backgroundURL", &ArenaInfoData::backgroundURL, IconCode()},
      {"startAt", &ArenaInfoData::arenaStartTime},
      {"endAt", &ArenaInfoData::arenaEndTime}
  });
  return list;
}

// gradeMin and gradeMax bound the places that share a row's reward. rankingLocale is the one text
// code here; the item and its amount are plain values.
const JsonFields& ArenaRewardData::Fields() {
  static const JsonFields list = jsonFields<ArenaRewardData, IAsset>({
      {"gradeMin", &ArenaRewardData::gradeMin},
      {"gradeMax", &ArenaRewardData::gradeMax},
      {"itemCategory", &ArenaRewardData::itemCategory},
      {"rewardItem", &ArenaRewardData::rewardItem},
      {"rewardValue", &ArenaRewardData::rewardValue},
      {"rankingLocale", &ArenaRewardData::rankingLocale, TextCode()}
  });
  return list;
}

// Differs from the weekly league's entry by firstPlayAt and sortId, and has no isArenaMember.
// Songs and scores are again paired by the number in the key.
const JsonFields& ArenaWeeklyInfo::Ranking::Fields() {
  static const JsonFields list = jsonFields<ArenaWeeklyInfo::Ranking, User>({
      {"level",       &ArenaWeeklyInfo::Ranking::level      },
      {"firstPlayAt", &ArenaWeeklyInfo::Ranking::firstPlayAt},
      {"updatedAt",   &ArenaWeeklyInfo::Ranking::updatedAt  },
      {"music{}ID",   &ArenaWeeklyInfo::Ranking::musicID    },
      {"score{}",     &ArenaWeeklyInfo::Ranking::score      },
      {"sortId",      &ArenaWeeklyInfo::Ranking::sortId     }
  });
  return list;
}

// rankingTop1 and myRank are read apart from `ranking`, so neither has to be searched for in it.
// The end is under arenaEndAt, where LeagueWeeklyInfo uses endAt.
const JsonFields& ArenaWeeklyInfo::Fields() {
  static const JsonFields list = jsonFields<ArenaWeeklyInfo>({
      {"leagueClass",     &ArenaWeeklyInfo::leagueClass    },
      {"lastWeekAverage", &ArenaWeeklyInfo::lastWeekAverage},
      {"arenaEndAt",      &ArenaWeeklyInfo::arenaEndAt     },
      {"ranking",         &ArenaWeeklyInfo::ranking        },
      {"rankingTop1",     &ArenaWeeklyInfo::rankingTop1    },
      {"myRank",          &ArenaWeeklyInfo::myRank         },
      {"lastMicCharged",  &ArenaWeeklyInfo::lastMicCharged },
      {"micChargeEndAt",  &ArenaWeeklyInfo::micChargeEndAt }
  });
  return list;
}

// The key firstPlayAt fills updatedAt in this record. In ArenaWeeklyInfo::Ranking the two are
// separate members, so updatedAt doesn't mean the same in both and the entries shouldn't be
// compared by it.
const JsonFields& ArenaLeagueReward::Ranking::Fields() {
  static const JsonFields list = jsonFields<ArenaLeagueReward::Ranking, User>({
      {"firstPlayAt", &ArenaLeagueReward::Ranking::updatedAt },
      {"totalScore",  &ArenaLeagueReward::Ranking::totalScore},
      {"sortId",      &ArenaLeagueReward::Ranking::sortId    }
  });
  return list;
}

// The first three come under a key of their own, rankingTop3, next to the full `ranking` entry.
const JsonFields& ArenaLeagueReward::Fields() {
  static const JsonFields list = jsonFields<ArenaLeagueReward>({
      {"myRank",      &ArenaLeagueReward::myRank     },
      {"reward",      &ArenaLeagueReward::reward     },
      {"ranking",     &ArenaLeagueReward::ranking    },
      {"rankingTop3", &ArenaLeagueReward::rankingTop3}
  });
  return list;
}

const JsonFields& ArenaAvgScore::Fields() {
  static const JsonFields list = jsonFields<ArenaAvgScore>({
      {"grade", &ArenaAvgScore::grade},
      {"score", &ArenaAvgScore::score}
  });
  return list;
}

// The lastLeague keys describe a past league and are separate from the arena's own state, which is
// in isAvailableArena and arenaEndAt. scoreUpdateTime tells how old scoreList is.
const JsonFields& ArenaBasicInfo::Fields() {
  static const JsonFields list = jsonFields<ArenaBasicInfo>({
      {"scoreList",            &ArenaBasicInfo::scoreList           },
      {"scoreUpdateTime",      &ArenaBasicInfo::scoreUpdateTime     },
      {"isAvailableArena",     &ArenaBasicInfo::isAvailableArena    },
      {"arenaEndAt",           &ArenaBasicInfo::arenaEndAt          },
      {"lastLeagueTotalScore", &ArenaBasicInfo::lastLeagueTotalScore},
      {"lastLeagueClass",      &ArenaBasicInfo::lastLeagueClass     },
      {"lastLeagueRank",       &ArenaBasicInfo::lastLeagueRank      }
  });
  return list;
}

// mic and freeMic are separate numbers, so a change to one leaves the other as it was.
const JsonFields& DailyMic::Fields() {
  static const JsonFields list = jsonFields<DailyMic>({
      {"mic",     &DailyMic::mic    },
      {"freeMic", &DailyMic::freeMic},
      {"count",   &DailyMic::count  }
  });
  return list;
}
