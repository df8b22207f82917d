/*
 * Binds the JSON of music battles to the structs of battle.h. Seasons, common values and rewards
 * are master tables and get their code through IAsset; the user info, ranking and result come from
 * the server and have none. Rewards lead to their season by seasonCode.
 */
#include "data/records/battle.h"

#include "data/marks.h"

// In "playableTimeStart0{}" the 0 is plain text before the element's number, so the names hold two
// digits only while that number is below ten. musicCode is a single string with codes of
// MusicData, hence CodesOf rather than CodeOf.
const JsonFields& MusicBattleSeasonData::Fields() {
  static const JsonFields list = jsonFields<MusicBattleSeasonData, IAsset>({
      {"eventNameLocale", &MusicBattleSeasonData::eventNameLocale, TextCode()},
      {"helpDescLocale", &MusicBattleSeasonData::helpDescLocale, TextCode()},
      {"musicCode", &MusicBattleSeasonData::musicCode, CodesOf("MusicData")},
      {"playable", &MusicBattleSeasonData::playable},
      {"playableTimeStart0{}", &MusicBattleSeasonData::playableTimeStart},
      {"playableTimeEnd0{}", &MusicBattleSeasonData::playableTimeEnd},
      {"timeStartAt", &MusicBattleSeasonData::timeStartAt},
      {"timeEndAt", &MusicBattleSeasonData::timeEndAt}
  });
  return list;
}

// "integerValue0{}" covers five numbers, any of which may be empty; the 0 belongs to the name, as
// in the season's times.
const JsonFields& MusicBattleCommonData::Fields() {
  static const JsonFields list = jsonFields<MusicBattleCommonData, IAsset>({
      {"url", &MusicBattleCommonData::url, Url(Media::Sound)},
      {"stringValue", &MusicBattleCommonData::stringValue},
      {"integerValue0{}", &MusicBattleCommonData::integerValue},
      {"floatValue", &MusicBattleCommonData::floatValue},
      {"booleanValue", &MusicBattleCommonData::booleanValue}
  });
  return list;
}

// The strings in CodeOf are not checked by the compiler, so renaming MusicBattleSeasonData means
// changing this one by hand.
const JsonFields& MusicBattleRewardData::Fields() {
  static const JsonFields list = jsonFields<MusicBattleRewardData, IAsset>({
      {"seasonCode", &MusicBattleRewardData::seasonCode, CodeOf("MusicBattleSeasonData")},
      {"winMin", &MusicBattleRewardData::winMin},
      {"winMax", &MusicBattleRewardData::winMax},
      {"icon{}", &MusicBattleRewardData::icon, IconCode()},
      {"quantity{}", &MusicBattleRewardData::quantity}
  });
  return list;
}

// profileImage is a number here, not an address, and so has no Url mark.
const JsonFields& MusicBattleUserInfo::Fields() {
  static const JsonFields list = jsonFields<MusicBattleUserInfo>({
      {"seasonCode",     &MusicBattleUserInfo::seasonCode    },
      {"owner",          &MusicBattleUserInfo::owner         },
      {"win",            &MusicBattleUserInfo::win           },
      {"draw",           &MusicBattleUserInfo::draw          },
      {"lose",           &MusicBattleUserInfo::lose          },
      {"disconnected",   &MusicBattleUserInfo::disconnected  },
      {"status",         &MusicBattleUserInfo::status        },
      {"playableCount",  &MusicBattleUserInfo::playableCount },
      {"totalPlayCount", &MusicBattleUserInfo::totalPlayCount},
      {"createdAt",      &MusicBattleUserInfo::createdAt     },
      {"rank",           &MusicBattleUserInfo::rank          },
      {"nickname",       &MusicBattleUserInfo::nickname      },
      {"profileImage",   &MusicBattleUserInfo::profileImage  },
      {"rate",           &MusicBattleUserInfo::rate          }
  });
  return list;
}

// Both members are built from MusicBattleUserInfo, so a field added there applies to the player's
// own entry and to those of the others.
const JsonFields& MusicBattleInfo::Fields() {
  static const JsonFields list = jsonFields<MusicBattleInfo>({
      {"myPvPRankInfo",    &MusicBattleInfo::myPvPRankInfo   },
      {"otherPvPRankInfo", &MusicBattleInfo::otherPvPRankInfo}
  });
  return list;
}

const JsonFields& MusicBattleResult::Fields() {
  static const JsonFields list = jsonFields<MusicBattleResult>({
      {"seasonCode", &MusicBattleResult::seasonCode},
      {"rank",       &MusicBattleResult::rank      },
      {"rate",       &MusicBattleResult::rate      }
  });
  return list;
}
