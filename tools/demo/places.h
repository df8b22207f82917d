#pragma once
#include "tools/demo/screens.h"

// What texts speak of, and where it stands on the pictures in screens/. Written by screens/take.
namespace demo {

constexpr Shown background{"backgrounds", {{{-275, 73, 538, 202}}}, {{{-275, 73, 538, 202}}}};
constexpr Shown backgroundInUse{"backgrounds", {{{512, 142, 36, 36}}}, {{{512, 142, 36, 36}}}};
constexpr Shown battleButton{"battle", {{{388, -258, 312, 76}}}, {{{388, -258, 312, 76}}}};
constexpr Shown battleRanking{"battle", {{{-246, -48, 596, 496}}}, {{{-246, -48, 596, 496}}}};
constexpr Shown battleScore{"battle_result", {{{-292, 216, 248, 52}}}, {{{-292, 216, 248, 52}}}};
constexpr Shown bestInTheWorld{"world_record", {{{146, 124, 692, 88}}}, {{{146, 124, 692, 88}}}};
constexpr Shown cardGrade{"card", {{{-518, 212, 52, 48}}}, {{{-518, 212, 52, 48}}}};
constexpr Shown cardGrades{"materials", {{{293, -92, 474, 152}}}, {{{293, -92, 474, 152}}}};
constexpr Shown cardList{"decks", {{{30, -200, 796, 168}}}, {{{30, -200, 796, 168}}}};
constexpr Shown cardLock{"card", {{{-235, -254, 174, 74}}}, {{{-235, -254, 174, 74}}}};
constexpr Shown cardOrder{"decks", {{{-450, -144, 156, 48}}}, {{{-450, -144, 156, 48}}}};
constexpr Shown cardsOfARecord{"world_record", {{{146, -48, 692, 108}}}, {{{146, -48, 692, 108}}}};
constexpr Shown chance{"materials", {{{-8, -244, 184, 81}}}, {{{-8, -244, 184, 81}}}};
constexpr Shown combo{"long_note", {{{0, 88, 310, 130}}}, {{{0, 88, 310, 130}}}};
constexpr Shown completeTheme{"themes", {{{-30, 88, 560, 140}}}, {{{-30, 88, 560, 140}}}};
constexpr Shown deck{"decks", {{{-144, 74, 784, 203}}}, {{{-144, 74, 784, 203}}}};
constexpr Shown difficulties{"songs", {{{366, -172, 356, 48}}}, {{{366, -172, 356, 48}}}};
constexpr Shown enhanceButton{"card", {{{212, -234, 616, 76}}}, {{{212, -234, 616, 76}}}};
constexpr Shown equipTheme{"themes", {{{400, 56, 160, 56}}}, {{{400, 56, 160, 56}}}};
constexpr Shown groupBook{"card_book", {{{74, 124, 236, 224}}}, {{{74, 124, 236, 224}}}};
constexpr Shown groupsButton{"decks", {{{500, -30, 88, 100}}}, {{{500, -30, 88, 100}}}};
constexpr Shown language{"account", {{{-116, -238, 856, 56}}}, {{{-116, -238, 856, 56}}}};
constexpr Shown leaguePlayers{"league", {{{176, -43, 696, 466}}}, {{{176, -43, 696, 466}}}};
constexpr Shown leagueRewards{"league", {{{438, 73, 164, 294}}}, {{{438, 73, 164, 294}}}};
constexpr Shown leagueSongs{"vimbrel_songs", {{{0, 24, 1120, 320}}}, {{{0, 24, 1120, 320}}}};
constexpr Shown leagueTime{"league", {{{-282, 126, 156, 32}}}, {{{-282, 126, 156, 32}}}};
constexpr Shown linkAccount{"account", {{{-418, 64, 220, 60}}}, {{{-418, 64, 220, 60}}}};
constexpr Shown longNote{
    "long_note", {{{-150, -232, 96, 40}, {-93, -31, 60, 24}}}, {{{-150, -232, 96, 40}, {-93, -31, 60, 24}}}};
constexpr Shown mailbox{"lobby", {{{-48, -250, 44, 44}}}, {{{-48, -250, 44, 44}}}};
constexpr Shown materials{"materials", {{{212, 100, 664, 192}}}, {{{212, 100, 664, 192}}}};
constexpr Shown missionGo{"missions", {{{402, 20, 132, 56}}}, {{{402, 20, 132, 56}}}};
constexpr Shown missionReward{"missions", {{{402, 108, 132, 56}}}, {{{402, 108, 132, 56}}}};
constexpr Shown missionsButton{"lobby", {{{-259, -250, 106, 92}}}, {{{-259, -250, 106, 92}}}};
constexpr Shown monthSongs{"my_records", {{{-84, -220, 232, 64}}}, {{{-84, -220, 232, 64}}}};
constexpr Shown myRecords{"my_records", {{{146, 2, 684, 292}}}, {{{146, 2, 684, 292}}}};
constexpr Shown noteAndLine{
    "note", {{{-147, -207, 76, 24}, {170, -232, 520, 12}}}, {{{-147, -207, 76, 24}, {170, -232, 520, 12}}}};
constexpr Shown noteSize{"display", {{{-116, -84, 856, 56}}}, {{{-116, -84, 856, 56}}}};
constexpr Shown odds{"packs", {{{-494, -258, 100, 44}}}, {{{-494, -258, 100, 44}}}};
constexpr Shown packContents{"pack", {{{0, -32, 1032, 352}}}, {{{0, -32, 1032, 352}}}};
constexpr Shown playButton{"lobby", {{{416, -238, 256, 116}}}, {{{416, -238, 256, 116}}}};
constexpr Shown playerMenu{"lobby", {{{520, 286, 48, 48}}}, {{{520, 286, 48, 48}}}};
constexpr Shown profile{"profile", {{{-268, -32, 528, 428}}}, {{{-268, -32, 528, 428}}}};
constexpr Shown profileEdit{"profile", {{{-40, 146, 48, 48}}}, {{{-40, 146, 48, 48}}}};
constexpr Shown quality{"display", {{{-116, 100, 856, 56}}}, {{{-116, 100, 856, 56}}}};
constexpr Shown songHeart{"songs", {{{5, -97, 48, 48}}}, {{{5, -97, 48, 48}}}};
constexpr Shown starRank{"vimbrel_ranking", {{{-356, 126, 304, 84}}}, {{{-356, 126, 304, 84}}}};
constexpr Shown starRewards{"vimbrel_songs", {{{332, 214, 48, 48}}}, {{{332, 214, 48, 48}}}};
constexpr Shown storeMenu{"store", {{{-438, 26, 196, 372}}}, {{{-438, 26, 196, 372}}}};
constexpr Shown themeBonus{"decks", {{{356, 17, 176, 106}}}, {{{356, 17, 176, 106}}}};
constexpr Shown themeCards{"theme_book", {{{-263, 0, 514, 472}}}, {{{-263, 0, 514, 472}}}};
constexpr Shown themeViewer{"theme_viewer", {{{0, 56, 360, 504}}}, {{{0, 56, 360, 504}}}};
constexpr Shown timing{"sound", {{{-116, -153, 856, 100}}}, {{{-116, -153, 856, 100}}}};
constexpr Shown volumes{"sound", {{{-116, 9, 856, 112}}}, {{{-116, 9, 856, 112}}}};

}  // namespace demo
