#include "data/marks.h"
#include "data/records/account.h"
#include "data/records/advertising.h"
#include "data/records/all.h"
#include "data/records/attendance.h"
#include "data/records/battle.h"
#include "data/records/cards.h"
#include "data/records/core.h"
#include "data/records/event.h"
#include "data/records/help.h"
#include "data/records/league.h"
#include "data/records/lobby.h"
#include "data/records/music.h"
#include "data/records/star_pass.h"
#include "data/records/store.h"
#include "data/records/text.h"
#include "data/records/theme.h"
#include "tests/support/test.h"

namespace {

struct Kind {
  std::string_view name;
  const JsonKind& kind;
  std::function<std::shared_ptr<void>()> make;
};

template <class... Records>
std::vector<Kind> kindsOf() {
  return {
      {kinds::nameOf<Records>(), jsonKindOf<Records>(), [] { return std::make_shared<Records>(); }}
      ...
  };
}

std::vector<Kind> masterRecords() {
  auto all = kindsOf<ArenaInfoData, ArenaRewardData, ExtraNewsData, IntensifyEventData, LocalPushData, MemberData>();
  for (auto& table : RecordTables()) all.push_back({table.name, table.kind, table.make});
  return all;
}

std::vector<Kind> answers() {
  return kindsOf<ADInfo, ArenaBasicInfo, ArenaLeagueReward, ArenaWeeklyInfo, AttendanceInfo, Challenge, ChangeMusic,
                 CollectEventInfo, ComebackStatus, DailyMic, EventCardSelectContext, FavoriteInfo, GameEventInfo,
                 GiveSendHeadphone, LeagueWeeklyInfo, LeagueWeeklyReward, LiveThemeCardContext, LiveThemeInfo,
                 MusicBattleInfo, MusicBattleResult, MyLobbyBgContext, MyRecord, NewAndComebackStatus, News, PlayGotcha,
                 PlaytimeAttendance, PointRewardSelectContext, ProfileContext, Record, SoundContext, StarPassStateInfo,
                 UpdateNotice, VideoContext, VimbrelLeagueMusic, VimbrelLeagueRank, VimbrelLeagueReward, WorldRecord>();
}

void* memberAt(const std::shared_ptr<void>& record, const JsonField& field) {
  return static_cast<char*>(record.get()) + field.offset;
}

std::string textOf(const std::shared_ptr<void>& record, const JsonKind& kind, ptrdiff_t offset = 0) {
  std::string text;
  kind.tell(static_cast<char*>(record.get()) + offset, *jsonWriter(text));
  return text;
}

// Where the fields of a member go, or the elements of a list.
JsonKind::Place openMember(const JsonKind& kind, void* member) {
  try {
    return kind.open(member, true);
  } catch (const JsonError&) {
    return kind.open(member, false);
  }
}

// Each number and text takes the next number; lists take two elements.
void fill(const JsonKind& kind, void* member, int64_t& number) {
  try {
    return kind.value(member, ++number);
  } catch (const JsonError&) {
  }
  auto inside = openMember(kind, member);
  if (auto* fields = inside.kind->fields()) {
    for (auto& field : fields->list) fill(*field.kind, static_cast<char*>(inside.at) + field.offset, number);
  } else {
    for (int i = 0; i < 2; i++) {
      auto element = inside.kind->append(inside.at);
      fill(*element.kind, element.at, number);
    }
  }
}

}  // namespace

TEST(Records, thereAndBack) {
  auto all = masterRecords();
  std::ranges::copy(answers(), std::back_inserter(all));
  for (auto& [name, kind, make] : all) {
    SCOPED_TRACE(name);
    auto& fields = kind.fields()->list;
    auto record = make();
    int64_t number = 0;
    std::set<std::string> names;
    std::set<ptrdiff_t> members;
    std::vector<std::string> filled;
    for (auto& field : fields) {
      EXPECT_TRUE(names.insert(field.name).second) << field.name;
      EXPECT_TRUE(members.insert(field.offset).second) << field.name;
      fill(*field.kind, memberAt(record, field), number);
      filled.push_back(textOf(record, *field.kind, field.offset));
    }

    auto readBack = make();
    RecordReader reader({&kind, readBack.get()});
    tellText(textOf(record, kind), reader);
    for (size_t i = 0; i < fields.size(); i++)
      EXPECT_EQ(textOf(readBack, *fields[i].kind, fields[i].offset), filled[i]) << fields[i].name;
  }
}

TEST(Records, everyCodeLeadsToATable) {
  for (auto& [name, kind, make] : masterRecords())
    for (auto& field : kind.fields()->list)
      if (auto to = Pointer(field.mark.kind); to == Pointer::Code || to == Pointer::Codes)
        EXPECT_TRUE(FindRecordTable(field.mark.about)) << name << "." << field.name << " -> " << field.mark.about;
}

TEST(Records, openedFromText) {
  auto groups = FindRecordTable("GroupData");
  auto records = groups->Read(R"([{"code":7,"orderIndex":2},null,{"code":3},{"code":7,"orderIndex":9}])");
  EXPECT_EQ(records.size(), 4u);
  groups->Open(records);  // without the empty and the repeated one
  std::vector<int32_t> codes;
  for (auto code : Storage<int32_t, GroupData>::Keys()) codes.push_back(code);
  EXPECT_EQ(codes, (std::vector<int32_t>{7, 3}));
  EXPECT_EQ((Storage<int32_t, GroupData>::Find(7)->index), 2);
  EXPECT_THROW(groups->Read(R"({"code":7})"), JsonError);
  EXPECT_THROW(groups->Read(R"([{"code":7,"orderIndex":70000}])"), JsonError);
  EXPECT_EQ(FindRecordTable("AssetURLData"), nullptr);
}

// The names under which the server sends what the client calls otherwise, typed by hand.
TEST(Records, namesOfTheServer) {
  auto music = fromText<MusicData>(
      R"({"code":12,"index":1,"orderIndex":3,"secondOrderIndex":5,"group":1,"groupData":70,"timeStartAt":1,)"
      R"("displayStartAt":8,"isFavorte":true,"isFavorite":false})");
  EXPECT_EQ(std::tuple(music.code, music.index, music.index2, music.group, music.timeStartAt, music.isFavorte),
            std::tuple(12, 3, 5, 70, 8, true));

  auto group = fromText<GroupData>(R"({"code":7,"integrateCode":2,"equipableSlot":5,"displayEndAt":9,"orderIndex":4})");
  EXPECT_EQ(std::tuple(group.code32, group.majorGroupCode, group.memberCount, group.timeEndAt, group.index),
            std::tuple(7, 2, 5, 9, 4));

  auto card = fromText<CardData>(R"({"groupID":7,"artistID":71,"sellStartAt":1,"selectStartAt":2,"type":1})");
  EXPECT_EQ(std::tuple(card.group, card.artist, card.timeStartAt, card.openingTime, card.type),
            std::tuple(7, 71, 1, 2, CardDataType::PRISM));

  auto chances = fromText<CardIntensifyData>(R"({"C1":1.5,"S5":2,"R1":3,"R100":4,"B1Price":5,"R100Price":6})");
  EXPECT_EQ(std::tuple(chances.chance[0], chances.chance[19], chances.chance[20], chances.chance[119]),
            std::tuple(1.5, 2, 3, 4));
  EXPECT_EQ(std::tuple(chances.price[5], chances.price[119]), std::tuple(5, 6));

  auto pack = fromText<CardStoreData>(
      R"({"code":900,"product":3,"cardpackimage":11,"sellStartAt":1,"sellEndAt":2,"orderIndex":4,"price":30,"buyCount":6})");
  EXPECT_EQ(std::tuple(pack.code, pack.cardPackCode, pack.iconImage, pack.timeStartAt, pack.timeEndAt, pack.index),
            std::tuple(900, 3, 11, 1, 2, 4));
  EXPECT_EQ(std::tuple(pack.price, pack.buyCount), std::tuple(30, 6));

  auto special = fromText<SpecialStoreData>(R"({"itemCategory":16,"payment2":5,"price1":10,"paymentIcon2":7})");
  EXPECT_EQ(std::tuple(special.paymentCategory, special.payment[1], special.price[0], special.paymentIcon[1]),
            std::tuple(PaymentCategory::SELECT_CARD, 5, 10, 7));

  auto year = fromText<CardPackYearData>(R"({"code":70000,"selectedCode":["5","0"]})");
  EXPECT_EQ(std::tuple(year.code32, year.iconExtra), std::tuple(70000, std::vector<std::string>{"5", "0"}));

  auto points = fromText<PointRewardData>(R"({"saveStartAt":1,"saveEndAt":2})");
  EXPECT_EQ(std::tuple(points.timeStartAt, points.timeEndAt), std::tuple(1, 2));

  auto offer = fromText<PopupStoreData>(R"({"popupSubject":1,"popupMessage":2,"description":3,"targetDevice":2})");
  EXPECT_EQ(std::tuple(offer.subject, offer.description, offer.detailDescription, offer.targetDevice),
            std::tuple(1, 2, 3, Channel::ANDROID));

  auto goods = fromText<MyStoreData>(R"({"quantity":1,"value":5,"sellEndAt":7,"price":9})");
  EXPECT_EQ(std::tuple(goods.quantity, goods.timeEndAt, goods.price), std::tuple(5, 7, 9));

  auto voices = fromText<ArtistPackData>(R"({"UIReadyBT":"a","UIStartBT":"b","UIMusicSeletBT":"c"})");
  EXPECT_EQ(voices.uiReadyBtn + voices.uiStartBtn + voices.uiMusicSelectBtn, "abc");

  auto background = fromText<LobbyBgStoreData>(R"({"bgPrice":1.5,"bgSku":"x","StoreMenuID":7000,"sellStartAt":1})");
  EXPECT_EQ(std::tuple(background.price, background.sku, background.StoreMenuID, background.timeStartAt),
            std::tuple(1.5, "x", 7000, 1));

  auto stand = fromText<NpcData>(R"({"artistID":1001,"nickname":5})");
  EXPECT_EQ(std::tuple(stand.profileCode, stand.nickname), std::tuple(1001, 5));
  EXPECT_EQ(fromText<LeagueWeeklyInfoData>(R"({"rate":1.25})").scoreRate, 1.25);

  auto prize = fromText<QuarvStageRewardData>(R"({"icon1":4,"rewardName2":50})");
  EXPECT_EQ(std::tuple(prize.iconCode[0], prize.itemValue[1]), std::tuple(4, 50));

  auto common = fromText<CommonData>(R"({"isEnable":true,"sV01":"a","iV05":9})");
  EXPECT_EQ(std::tuple(common.enable, common.strValue[0], common.value[4]), std::tuple(true, "a", 9));

  auto popup = fromText<LocalePopupData>(R"({"code":2070,"msgs":[1,2],"btns":[3]})");
  EXPECT_EQ(std::tuple(popup.code32, popup.messages, popup.buttons),
            std::tuple(2070, std::vector{1, 2}, std::vector{3}));

  auto season = fromText<MusicBattleSeasonData>(R"({"playableTimeStart01":"9:0:0","playableTimeEnd03":"23:0:0"})");
  EXPECT_EQ(season.playableTimeStart[0] + season.playableTimeEnd[2], "9:0:023:0:0");
}

TEST(Records, answersOfTheServer) {
  auto league = fromText<LeagueWeeklyInfo>(
      R"({"leagueClass":14,"ranking":[{"objectID":9,"profileImage":1001,"leaderCard":{"c":5,"g":4,"l":2},)"
      R"("music1ID":7,"score1":100,"music5ID":-1,"score5":3}]})");
  auto& row = league.ranking.at(0);
  EXPECT_EQ(std::tuple(league.leagueClass, row.objectID, row.profileCode, row.leaderCard->grade),
            std::tuple(LeagueWeeklyClass::CLASS_M3, 9, 1001, CardGrade::R));
  EXPECT_EQ(std::tuple(row.musicID[0], row.score[0], row.musicID[4], row.score[4]), std::tuple(7, 100, -1, 3));

  auto lastWeek = fromText<LeagueWeeklyReward>(R"({"rankInfo":[{"updateAt":5,"totalScore":6}]})");
  EXPECT_EQ(std::tuple(lastWeek.ranking.at(0).updatedAt, lastWeek.ranking[0].totalScore), std::tuple(5, 6));

  auto favorites = fromText<FavoriteInfo>(
      R"({"linkeds":[12,40],"groups":[7],"plays":[{"musicID":12,"count":3}],"prevPlayGroups":[{"groupID":7,"count":9}]})");
  EXPECT_EQ(std::tuple(favorites.favoriteMusics, favorites.favoriteGroups),
            std::tuple(std::vector<int16_t>{12, 40}, std::vector{7}));
  EXPECT_EQ(std::tuple(favorites.playCount.at(0).code, favorites.oftenPlayGroups.at(0).code), std::tuple(12, 7));

  auto events = fromText<GameEventInfo>(R"({"gmEventList":[{"starAt":1,"endAt":2}]})");
  EXPECT_EQ(std::tuple(events.gmEventList.at(0).timeStartAt, events.gmEventList[0].timeEndAt), std::tuple(1, 2));
}
