/*
 * Reads master tables from JSON and opens them for look-up without the caller knowing the record
 * type. Table<Record> packs what depends on the type into plain function pointers, and
 * RecordTables keeps the results in one list. Read builds untyped records by way of RecordsKindOf
 * and RecordKindOf; Open then passes them to OpenRecords, which takes the code of each as its key
 * and puts a new table into the Storage slot. Records given to Open must come from the same
 * RecordTable, as nothing checks their type later.
 */
#include "data/records/all.h"

#include "data/open_storage.h"
#include "data/records/account.h"
#include "data/records/ar.h"
#include "data/records/attendance.h"
#include "data/records/battle.h"
#include "data/records/cards.h"
#include "data/records/core.h"
#include "data/records/event.h"
#include "data/records/help.h"
#include "data/records/league.h"
#include "data/records/lobby.h"
#include "data/records/mission.h"
#include "data/records/music.h"
#include "data/records/star_pass.h"
#include "data/records/store.h"
#include "data/records/text.h"
#include "data/records/theme.h"

namespace {

// Works on bytes because the records are void pointers: the offset of the field named "code" tells
// where the key lies in each record. The field list must have such an entry, and its member must
// be exactly of type Key, or the cast reads the wrong number of bytes.
template <class Key>
void OpenRecords(Tables::Slot<Key>& slot, const JsonFields& fields, const RecordTable::Records& records) {
  auto key = std::find_if(fields.list.begin(), fields.list.end(), [](auto& field) { return field.name == "code"; });
  auto table = std::make_shared<Tables::Table<Key>>(slot);
  slot.AddArray(*table, records.size(), [&](size_t i) {
    if (!records[i]) throw NullArgument("no record");
    return std::pair(*reinterpret_cast<const Key*>(static_cast<char*>(records[i].get()) + key->offset), records[i]);
  });
  // Put comes last, so a null record throws before the former table is replaced. With no records
  // at all, an empty table is still put.
  slot.Put(std::move(table), std::string(assetTag));
}

// The key type follows from the base: int16_t for IAsset (SpecialUserData), int64_t for IAsset64,
// and int32_t for the rest, such as ProfileData with IAsset32. It must match the type of the
// record's code, which OpenRecords reads through it.
template <class Record>
using KeyOf = std::conditional_t<std::derived_from<Record, IAsset>, int16_t,
                                 std::conditional_t<std::derived_from<Record, IAsset64>, int64_t, int32_t>>;

// The values follow the member order of RecordTable: name, file, Open, kind, make. Neither lambda
// captures anything, which lets them become function pointers. The shared_ptr<void> from make
// still destroys the object as a Record.
template <class Record>
RecordTable Table(std::string_view file) {
  return {kinds::nameOf<Record>(), file,
          [](const RecordTable::Records& records) {
            OpenRecords(Storage<KeyOf<Record>, Record>::slot(), Record::Fields(), records);
          },
          jsonKindOf<Record>(), []() -> std::shared_ptr<void> { return std::make_shared<Record>(); }};
}

// The elements of a JSON array as records of a table. Null is none.
class RecordKindOf final : public JsonKind {
 public:
  explicit RecordKindOf(const RecordTable& table) : table_(table) {}
  void tell(const void*, JsonEvents&) const override {}
  // A null leaves the pointer that append added empty, so the element keeps its position;
  // OpenRecords throws on it later. Other scalars go to the base.
  void value(void* record, const JsonScalar& scalar) const override {
    if (scalar.index() != 0) JsonKind::value(record, scalar);
  }
  // Stores the new record in the vector's element first, then lets the record's own kind go on
  // with the raw pointer. That pointer stays good when the vector grows, since the record lives on
  // the heap.
  Place open(void* record, bool isObject) const override {
    auto& made = *static_cast<std::shared_ptr<void>*>(record) = table_.make();
    return table_.kind.open(made.get(), isObject);
  }

 private:
  const RecordTable& table_;
};

class RecordsKindOf final : public JsonKind {
 public:
  explicit RecordsKindOf(const RecordTable& table) : element_(table) {}
  void tell(const void*, JsonEvents&) const override {}
  // Only an array is taken, and this same kind then receives its elements through append; an
  // object goes to the base.
  Place open(void* records, bool isObject) const override {
    return isObject ? JsonKind::open(records, isObject) : Place{this, records};
  }
  // Adds an empty pointer for the coming element. Its address holds only until the next append,
  // which may move the vector's contents.
  Place append(void* records) const override {
    return {&element_, &static_cast<RecordTable::Records*>(records)->emplace_back()};
  }

 private:
  RecordKindOf element_;
};

}  // namespace

// Built once, at the first call, and constant from then on, so pointers from FindRecordTable stay
// valid. A new table needs a line here, and its record type needs Fields(), a default constructor
// and a code. Types without a line, such as MemberData, can't be found by name.
const std::vector<RecordTable>& RecordTables() {
  static const std::vector<RecordTable> tables = {
      Table<ComebackAttendanceData>("cad.bin"),
      Table<GameConfigData>("gcd.bin"),
      Table<LanguageData>("lgd.bin"),
      Table<LocaleData>("lcd.bin"),
      Table<LocalePopupData>("lpd.bin"),
      Table<ExtraResourceData>("erd.bin"),
      Table<ThemeData>("tmd.bin"),
      Table<ThemeTypeData>("ttd.bin"),
      Table<ArtistData>("atd.bin"),
      Table<ArtistTypeData>("att.bin"),
      Table<MajorGroupData>("mgd.bin"),
      Table<GroupData>("grd.bin"),
      Table<ProfileData>("prd.bin"),
      Table<MusicData>("msd.bin"),
      Table<CardGradeBonusData>("cgd.bin"),
      Table<CardBalanceData>("cbd.bin"),
      Table<CardData>("cdd.bin"),
      Table<CardSellData>("csd.bin"),
      Table<CardIntensifyData>("cid.bin"),
      Table<SelectCardData>("scd.bin"),
      Table<CommonData>("cmm.bin"),
      Table<InputCharRangeData>("icd.bin"),
      Table<HiddenGameData>("hgd.bin"),
      Table<LeagueWeeklyInfoData>("lwi.bin"),
      Table<LeagueWeeklyRewardData>("lwr.bin"),
      Table<QuarvStageRewardData>("slr.bin"),
      Table<NpcData>("npd.bin"),
      Table<AttendanceData>("add.bin"),
      Table<AttendanceConsecutiveData>("acd.bin"),
      Table<SpecialUserData>("sur.bin"),
      Table<PrismData>("pis.bin"),
      Table<MyRecordData>("mrc.bin"),
      Table<WorldRecordData>("wrc.bin"),
      Table<LiveThemeData>("ltd.bin"),
      Table<LiveThemeGifData>("ltg.bin"),
      Table<LiveThemeCardData>("ltc.bin"),
      Table<LiveThemeSoundData>("lto.bin"),
      Table<LiveThemePackageData>("ltp.bin"),
      Table<CollectionAchievementData>("cac.bin"),
      Table<CollectionPointData>("cap.bin"),
      Table<LobbyBgData>("lbg.bin"),
      Table<LobbyBgStoreData>("lbs.bin"),
      Table<StarPassData>("sps.bin"),
      Table<StarPassStoreData>("spi.bin"),
      Table<PremiumPassRewardData>("ppr.bin"),
      Table<FreePassRewardData>("fpr.bin"),
      Table<PassMissionData>("pms.bin"),
      Table<ArtistPackData>("atp.bin"),
      Table<ArtistStoreData>("ats.bin"),
      Table<HelpData>("gde.bin"),
      Table<MyStoreData>("mse.bin"),
      Table<MyStoreInfoData>("msI.bin"),
      Table<CardPackYearData>("cpy.bin"),
      Table<CardStoreData>("cds.bin"),
      Table<CardInvenExpandStoreData>("ces.bin"),
      Table<HeadphoneStoreData>("hps.bin"),
      Table<RhythmPointStoreData>("rps.bin"),
      Table<RecommendStoreData>("rcs.bin"),
      Table<SpecialStoreData>("dcs.bin"),
      Table<CashPurchaseEventData>("ced.bin"),
      Table<UpdateNoticeData>("und.bin"),
      Table<WordFilterData>("wfd.bin"),
      Table<PopupStoreData>("sts.bin"),
      Table<CollectEventData>("cet.bin"),
      Table<MissionDetailData>("mdd.bin"),
      Table<MissionData>("mss.bin"),
      Table<EventMissionData>("emd.bin"),
      Table<EventManagementData>("emt.bin"),
      Table<PopupHelpData>("php.bin"),
      Table<DiamondStoreData>("dis.bin"),
      Table<FreeDiamondStoreData>("fds.bin"),
      Table<PointRewardData>("pre.bin"),
      Table<StoreMenuData>("smp.bin"),
      Table<StoreHomeData>("shomep.bin"),
      Table<EventAttendanceData>("eat.bin"),
      Table<AttendanceManagementData>("amt.bin"),
      Table<PlaytimeAttendanceData>("pta.bin"),
      Table<EventSelectCardData>("smesc.bin"),
      Table<MusicBattleCommonData>("mbc.bin"),
      Table<MusicBattleSeasonData>("mbs.bin"),
      Table<MusicBattleRewardData>("mbr.bin"),
      Table<SpecialTypeData>("spt.bin"),
      Table<ShareHashtagData>("sht.bin"),
      Table<MusicContentsTabData>("mct.bin"),
      Table<MusicContentsData>("mc.bin"),
      Table<ARData>("ard.bin"),
      Table<ARQuizData>("arqd.bin"),
  };
  return tables;
}

const RecordTable* FindRecordTable(std::string_view name) {
  auto& tables = RecordTables();
  auto found = std::find_if(tables.begin(), tables.end(), [&](auto& table) { return table.name == name; });
  return found == tables.end() ? nullptr : &*found;
}

// The reader works through pointers to kind and records, so both must outlive it. For
// [{"code":3},null] the result has two elements, the second empty; for [] it has none. If the text
// is bad, the exception drops what was read, and no open table is touched.
RecordTable::Records RecordTable::Read(std::string_view jsonText) const {
  Records records;
  RecordsKindOf kind(*this);
  RecordReader reader({&kind, &records});
  tellText(jsonText, reader);
  return records;
}
