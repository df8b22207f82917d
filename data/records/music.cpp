/*
 * Ties JSON keys to members for two kinds of song data: the asset tables, which pass IAsset as a
 * base and mark their links, texts and codes, and the plain records the server sends about the
 * player, which do neither. Keys are strings, so the compiler catches a misspelt member but not a
 * misspelt key. Several keys differ from the member they fill, so renaming a member must leave its
 * key alone. The tables refer to each other by code, with MusicData at the centre.
 */
#include "data/records/music.h"

#include "data/marks.h"

const JsonFields& MusicData::Fields() {
  // Some keys and members differ: displayStartAt fills timeStartAt, orderIndex fills index,
  // secondOrderIndex fills index2 and groupData fills group. timeStartAt is an optional member of
  // MusicData itself, which isn't an ITiming and has no end time. linkedMusic and priorMusic are
  // codes of this same table and may be absent. artistCode is a string marked with CodesOf, not
  // CodeOf, so one song can name several artists. The star limits are percentages of the notes: a
  // limit of 5 on a chart of 400 notes stands for 20 misses.
  static const JsonFields list = jsonFields<MusicData, IAsset>({
      {"isLocked", &MusicData::isLocked},
      {"linkedMusic", &MusicData::linkedMusic, CodeOf("MusicData")},
      {"priorMusic", &MusicData::priorMusic, CodeOf("MusicData")},
      {"localeName", &MusicData::localeName, TextCode()},
      {"localeDisplayGroupName", &MusicData::localeDisplayGroupName, TextCode()},
      {"composer", &MusicData::composer},
      {"album", &MusicData::album, Url(Media::Image)},
      {"albumBgColor", &MusicData::albumBgColor},
      {"albumFontColor", &MusicData::albumFontColor},
      {"previewSound", &MusicData::previewSound, Url(Media::Sound)},
      {"sound", &MusicData::sound, Url(Media::Sound)},
      {"image", &MusicData::image, Url(Media::Image)},
      {"seqEasy", &MusicData::seqEasy, Url(Media::Chart)},
      {"seqNormal", &MusicData::seqNormal, Url(Media::Chart)},
      {"seqHard", &MusicData::seqHard, Url(Media::Chart)},
      {"seqMusicBattle", &MusicData::seqMusicBattle, Url(Media::Chart)},
      {"isMusicBattle", &MusicData::isMusicBattle},
      {"displayStartAt", &MusicData::timeStartAt},
      {"analyticsData", &MusicData::analyticsData},
      {"isHidden", &MusicData::isHidden},
      {"challengable", &MusicData::challengable},
      {"orderIndex", &MusicData::index},
      {"secondOrderIndex", &MusicData::index2},
      {"indexAlphabet", &MusicData::indexAlphabet},
      {"easyPatternCount", &MusicData::easyPatternCount},
      {"normalPatternCount", &MusicData::normalPatternCount},
      {"hardPatternCount", &MusicData::hardPatternCount},
      {"musicBattlePatternCount", &MusicData::musicBattlePatternCount},
      {"groupData", &MusicData::group, CodeOf("GroupData")},
      {"oneStarMaxMiss", &MusicData::oneStarMaxMiss},
      {"twoStarMaxMiss", &MusicData::twoStarMaxMiss},
      {"threeStarMaxMiss", &MusicData::threeStarMaxMiss},
      {"cardRotation", &MusicData::cardRotation},
      {"albumName", &MusicData::albumName, TextCode()},
      {"trackNumber", &MusicData::trackNumber},
      {"releaseDate", &MusicData::releaseDate},
      {"musicType", &MusicData::musicType},
      {"isFavorte", &MusicData::isFavorte},
      {"playCount", &MusicData::playCount},
      {"artistCode", &MusicData::artistCode, CodesOf("ArtistData")},
      {"myrecordQualifyingScore", &MusicData::myrecordQualifyingScore},
      {"worldrecordQualifyingScore", &MusicData::worldrecordQualifyingScore},
      {"isMultiTempo", &MusicData::isMultiTempo}
  });
  return list;
}

const JsonFields& MyRecordData::Fields() {
  // The keys with {} each go with a whole array of five, so one line covers all its places. Each
  // place is optional, which lets a row fill fewer than five. startAt and endAt fill the times
  // inherited from ITiming, whose member names differ from these keys.
  static const JsonFields list = jsonFields<MyRecordData, IAsset>({
      {"clearMusicMin", &MyRecordData::clearMusicMin},
      {"clearMusicMax", &MyRecordData::clearMusicMax},
      {"icon{}", &MyRecordData::icon, IconCode()},
      {"quantity{}", &MyRecordData::quantity},
      {"startAt", &MyRecordData::timeStartAt},
      {"endAt", &MyRecordData::timeEndAt}
  });
  return list;
}

const JsonFields& WorldRecordData::Fields() {
  // version, rewardAchieveCount and rank are optional, so code reading a row has to check that
  // they are there before using them; seasonCode is a plain number and reads 0 when nothing sets
  // it.
  static const JsonFields list = jsonFields<WorldRecordData, IAsset>({
      {"version", &WorldRecordData::version},
      {"rewardAchieveCount", &WorldRecordData::rewardAchieveCount},
      {"rank", &WorldRecordData::rank},
      {"seasonCode", &WorldRecordData::seasonCode},
      {"icon{}", &WorldRecordData::icon, IconCode()},
      {"quantity{}", &WorldRecordData::quantity},
      {"startAt", &WorldRecordData::timeStartAt},
      {"endAt", &WorldRecordData::timeEndAt}
  });
  return list;
}

const JsonFields& MusicContentsTabData::Fields() {
  // A tab carries the song's code for everything filed under it, as the contents themselves name
  // only their tab.
  static const JsonFields list = jsonFields<MusicContentsTabData, IAsset>({
      {"tabOrderIndex", &MusicContentsTabData::tabOrderIndex},
      {"tabName", &MusicContentsTabData::tabName, TextCode()},
      {"musicCode", &MusicContentsTabData::musicCode, CodeOf("MusicData")}
  });
  return list;
}

const JsonFields& MusicContentsData::Fields() {
  // There is no song code here: to find the song, follow tabCode to its MusicContentsTabData row
  // and take musicCode from there. The unlocking condition is split as for missions, with
  // conditionCode giving what is counted and value how many. Both are optional, and value is an
  // int16_t, so a count above 32767 doesn't fit. The display times go into ITiming's members under
  // keys of their own.
  static const JsonFields list = jsonFields<MusicContentsData, IAsset>({
      {"contentsOrderIndex", &MusicContentsData::contentsOrderIndex},
      {"contentsName", &MusicContentsData::contentsName, TextCode()},
      {"previewImage", &MusicContentsData::previewImage, Url(Media::Image)},
      {"contentsResource", &MusicContentsData::contentsResource, Url(Media::Binary)},
      {"descLocale", &MusicContentsData::descLocale, TextCode()},
      {"uri", &MusicContentsData::uri, AppUri()},
      {"tabCode", &MusicContentsData::tabCode, CodeOf("MusicContentsTabData")},
      {"type", &MusicContentsData::type},
      {"conditionCode", &MusicContentsData::conditionCode, CodeOf("MissionDetailData")},
      {"value", &MusicContentsData::value},
      {"displayStartAt", &MusicContentsData::timeStartAt},
      {"displayEndAt", &MusicContentsData::timeEndAt}
  });
  return list;
}

const JsonFields& HiddenGameData::Fields() {
  // Here the keys of the times equal the member names, unlike in the other timed tables of songs.
  // forceDifficult is optional, so a row can leave the difficulty open. A rate of 0.25 means one
  // chance in four.
  static const JsonFields list = jsonFields<HiddenGameData, IAsset>({
      {"musicCode", &HiddenGameData::musicCode, CodeOf("MusicData")},
      {"loadingImage", &HiddenGameData::loadingImage, Url(Media::Image)},
      {"forceDifficult", &HiddenGameData::forceDifficult},
      {"rate", &HiddenGameData::rate},
      {"conditionScript", &HiddenGameData::conditionScript},
      {"timeStartAt", &HiddenGameData::timeStartAt},
      {"timeEndAt", &HiddenGameData::timeEndAt}
  });
  return list;
}

const JsonFields& Record::Fields() {
  // The grades and all-perfect flags are optional for each difficulty, which keeps "no result"
  // apart from a real grade or a false. The world record's score and time are optional too, while
  // highscore is a plain number that stays 0 when nothing sets it.
  static const JsonFields list = jsonFields<Record>({
      {"musicID",              &Record::musicID             },
      {"highscore",            &Record::highscore           },
      {"worldRecordHighscore", &Record::worldRecordHighscore},
      {"worldrecordUpdatedAt", &Record::worldrecordUpdatedAt},
      {"easyScoreGrade",       &Record::easyScoreGrade      },
      {"normalScoreGrade",     &Record::normalScoreGrade    },
      {"hardScoreGrade",       &Record::hardScoreGrade      },
      {"updatedAt",            &Record::updatedAt           },
      {"seasonCode",           &Record::seasonCode          },
      {"isForceUnlock",        &Record::isForceUnlock       },
      {"easyAllPerfect",       &Record::easyAllPerfect      },
      {"normalAllPerfect",     &Record::normalAllPerfect    },
      {"hardAllPerfect",       &Record::hardAllPerfect      }
  });
  return list;
}

const JsonFields& MyRecord::Fields() {
  // yearMonth is text, so March 2024 is "202403"; with the year first and the month always two
  // digits, comparing the strings also orders them by time.
  static const JsonFields list = jsonFields<MyRecord>({
      {"musicID",          &MyRecord::musicID         },
      {"highscore",        &MyRecord::highscore       },
      {"easyScoreGrade",   &MyRecord::easyScoreGrade  },
      {"normalScoreGrade", &MyRecord::normalScoreGrade},
      {"hardScoreGrade",   &MyRecord::hardScoreGrade  },
      {"updatedAt",        &MyRecord::updatedAt       },
      {"yearMonth",        &MyRecord::yearMonth       },
      {"cards",            &MyRecord::cards           }
  });
  return list;
}

const JsonFields& WorldRecord::Fields() {
  static const JsonFields list = jsonFields<WorldRecord>({
      {"musicID",   &WorldRecord::musicID  },
      {"highscore", &WorldRecord::highscore},
      {"updatedAt", &WorldRecord::updatedAt}
  });
  return list;
}

const JsonFields& Challenge::Fields() {
  // remainingCount is a uint8_t, so it can't go below 0: subtracting one from 0 and storing it
  // gives 255. Check for 0 before counting a try down.
  static const JsonFields list = jsonFields<Challenge>({
      {"musicID",          &Challenge::musicID         },
      {"difficult",        &Challenge::difficult       },
      {"missionType",      &Challenge::missionType     },
      {"achieveReference", &Challenge::achieveReference},
      {"rewardItem",       &Challenge::rewardItem      },
      {"quantity",         &Challenge::quantity        },
      {"remainingCount",   &Challenge::remainingCount  }
  });
  return list;
}

const JsonFields& MusicCountInfo::Fields() {
  // The key says musicID but the member is code, the same name GroupCountInfo uses, so both kinds
  // of count are read alike.
  static const JsonFields list = jsonFields<MusicCountInfo>({
      {"musicID", &MusicCountInfo::code },
      {"count",   &MusicCountInfo::count}
  });
  return list;
}

const JsonFields& GroupCountInfo::Fields() {
  // Group codes are int32_t while song codes are int16_t, so a group code mustn't be passed
  // through a MusicCountInfo.
  static const JsonFields list = jsonFields<GroupCountInfo>({
      {"groupID", &GroupCountInfo::code },
      {"count",   &GroupCountInfo::count}
  });
  return list;
}

const JsonFields& FavoriteInfo::Fields() {
  // The keys and members follow different wording: "linkeds" are the favourites, a "prevPlay" key
  // holds what is played often, and the ending "Alls" marks figures of all players. Four of the
  // lists share MusicCountInfo, so the compiler can't tell when two of them are swapped, and what
  // count means depends on the list: plays in worldOftenPlayCount, favourites in
  // worldFavoriteCount.
  static const JsonFields list = jsonFields<FavoriteInfo>({
      {"code",           &FavoriteInfo::code               },
      {"linkeds",        &FavoriteInfo::favoriteMusics     },
      {"groups",         &FavoriteInfo::favoriteGroups     },
      {"plays",          &FavoriteInfo::playCount          },
      {"prevPlayGroups", &FavoriteInfo::oftenPlayGroups    },
      {"prevPlays",      &FavoriteInfo::oftenPlayMusics    },
      {"prevPlayAlls",   &FavoriteInfo::worldOftenPlayCount},
      {"prevLinkedAlls", &FavoriteInfo::worldFavoriteCount }
  });
  return list;
}
