// Artist packs: their files, how they come onto the device, and how the store lists them.
#include "content/stored/version_index.h"
#include "foundation/event_bus.h"
#include "specialstores/packs/artist_pack_assist.h"
#include "specialstores/packs/artist_pack_view.h"
#include "specialstores/packs/install_artist_pack_assist.h"
#include "tests/specialstores/visits.h"
#include "tests/support/downloading_game.h"

namespace {

using Packs = ArtistPackDataControl;

std::string namesOf(const Packs::Data::Paths& files) {
  std::string names;
  for (auto& file : files) names += std::filesystem::path(file->FilePath()).filename().string() + " ";
  return names;
}

}  // namespace

TEST(ArtistPackFiles, eachSituationHasItsOwn) {
  Headless game;  // has a folder for them
  auto row = std::make_shared<ArtistPackData>();
  row->code = 12;
  row->voiceUse = true;
  int number = 0;
  for (auto list :
       {&ArtistPackData::voiceReady,         &ArtistPackData::voiceStart,      &ArtistPackData::voiceIngame,
        &ArtistPackData::voiceMiss,          &ArtistPackData::voiceUltrarave,  &ArtistPackData::voiceClear,
        &ArtistPackData::voiceGameover,      &ArtistPackData::voiceExit,       &ArtistPackData::voiceUpgrade,
        &ArtistPackData::voiceShop,          &ArtistPackData::voiceChallClear, &ArtistPackData::voiceChallFailed,
        &ArtistPackData::voiceChallGameover, &ArtistPackData::voiceRetry,      &ArtistPackData::voiceChallRetry,
        &ArtistPackData::voiceAttendance,    &ArtistPackData::voicePowerUp,    &ArtistPackData::voiceTierUp,
        &ArtistPackData::voiceMissionClear,  &ArtistPackData::voiceLobbyTouch})
    (*row).*list = {fmt::format("http://a/{}?v=1", ++number)};
  row->voiceMusicSelect = R"(["http://a/b?v=1","http://a/c?v=2"])";
  Packs::Data pack(row);
  EXPECT_EQ(namesOf(pack.VoiceResourcePathList()),
            "12_r0.a.bytes 12_s0.a.bytes 12_i0.a.bytes 12_m0.a.bytes 12_u0.a.bytes 12_c0.a.bytes 12_o0.a.bytes "
            "12_e0.a.bytes 12_g0.a.bytes 12_h0.a.bytes 12_l0.a.bytes 12_lf0.a.bytes 12_lo0.a.bytes 12_t0.a.bytes "
            "12_lt0.a.bytes 12_a0.a.bytes 12_p0.a.bytes 12_ti0.a.bytes 12_mc0.a.bytes 12_ms0.a.bytes 12_ms1.a.bytes "
            "12_lb0.a.bytes ");
  EXPECT_TRUE(pack.GetVoiceList(VoiceType(7)).empty());
  EXPECT_EQ(pack.GetNextPlayIndex(VoiceType(7)), -1);

  row->playType = 1;  // each situation has its own turn
  EXPECT_EQ(pack.GetCurrentPlayVoiceResourceCode(VoiceType::InSelectMusicScene), 0);
  EXPECT_EQ(pack.GetNextPlayIndex(VoiceType::InSelectMusicScene), 1);
  EXPECT_EQ(pack.GetNextPlayIndex(VoiceType::Lobby_Ready), 0);

  for (auto text : {"[1", "{}"}) {
    row->voiceMusicSelect = text;
    EXPECT_TRUE(Packs::Data(row).GetVoiceList(VoiceType::InSelectMusicScene).empty()) << text;
  }
}

// --- Onto the device.

namespace {

constexpr int16_t both = 2, voiceOnly = 4, autographsOnly = 5;

struct PackInstall : DownloadingGame {
  void open(int16_t code) { InstallArtistPackAssist::Open(code, listener); }
  void download() {
    answer("Popup_Download_Confirm", "btnOk");
    ASSERT_TRUE(runUntil([&] { return !dump("PopupRoot/Popup_Gauge/btnOk").empty(); }));
    answer("Popup_Gauge", "btnOk");
    run(1.5);
  }
};

}  // namespace

TEST(ArtistPackInstall, isKnownByItsFiles) {
  PackInstall game;
  for (int16_t code : {both, voiceOnly, autographsOnly}) {
    SCOPED_TRACE(code);
    auto pack = Packs::Find(code);
    EXPECT_EQ(pack->IsInstalledVoice(), code == autographsOnly);
    EXPECT_EQ(pack->IsInstalledSign(), code == voiceOnly);
    game.open(code);
    game.download();
    EXPECT_TRUE(pack->IsInstalledAll());
    game.open(code);  // without a question
    EXPECT_EQ(std::exchange(game.answers, ""), "yes yes ");
  }
  auto autograph = Packs::Find(both)->ArtistSignaturePathList[1];
  auto url = autograph->Url();
  autograph->SetUrl(url, "newer");
  EXPECT_FALSE(Packs::Find(both)->IsInstalledSign());
  std::filesystem::remove(Packs::Find(voiceOnly)->VoiceFiles().back()->FilePath());
  EXPECT_FALSE(Packs::Find(voiceOnly)->IsInstalledVoice());
}

TEST(ArtistPackInstall, thePlayerGivesUp) {
  struct Case {
    const char* name;
    std::function<void(PackInstall&)> giveUp;
  } cases[] = {
      {"at the question",        [](auto& game) { game.answer("Popup_Download_Confirm", "btnCancel"); }},
      {"while it is downloaded",
       [](auto& game) {
         game.server.fault("/content/", "hang", 0);
         game.answer("Popup_Download_Confirm", "btnOk");
         game.reach("Popup_Gauge");
         game.back();
         game.server.mend();
       }                                                                                               },
      {"without a network",
       [](auto& game) {
         game.answer("Popup_Exception_2Btn", "btnOk");  // tries again
         game.answer("Popup_Exception_2Btn", "btnCancel");
       }                                                                                               },
  };
  PackInstall game;
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    if (c.name == std::string("without a network")) StandIns::Set("network", "none");
    game.open(both);
    c.giveUp(game);
    game.run(0.5);
    StandIns::Set("network", "wifi");
    EXPECT_EQ(std::exchange(game.answers, ""), "no ");
    EXPECT_EQ(Popup::OpenCount(), 0);
  }
}

TEST(ArtistPackInstall, aFileFailsThenComes) {
  PackInstall game;
  auto files = Packs::Find(autographsOnly)->SignatureFiles();
  auto address = files.back()->Url();
  auto path = address.substr(address.find("/content"));
  game.server.fault(path.substr(0, path.find('?')), "cut 10", 1);
  game.open(autographsOnly);
  game.answer("Popup_Download_Confirm", "btnOk");
  game.answer("Popup_Gauge_Failed", "btnOk");
  game.run(1.5);
  game.download();
  EXPECT_EQ(game.answers, "yes ");
}

// --- In the store.

namespace {

struct PackStore : SpecialStores {
  std::string listed() {  // codes of the products that the list shows
    auto view = findAll<ArtistPackView>().front();
    std::string codes;
    for (auto& row : view->list->object()->allInChildren<PairRow>())
      for (auto& cell : row->items)
        if (row->object()->activeInHierarchy() && cell->activeSelf())
          codes += fmt::format("{} ", cell->get<ArtistPackItem>()->GetParam()->code);
    return codes;
  }
  static std::string cellOf(int16_t offer) {  // what stands on it
    for (auto& cell : findAll<ArtistPackItem>()) {
      if (!cell->object()->activeInHierarchy() || cell->GetParam()->code != offer) continue;
      std::string text;
      for (auto& [part, word] : {
               std::pair(cell->isLock, "lock"),
               {cell->btnBuy,               "buy" },
               {cell->btnEquip,             "use" },
               {cell->periodText->object(), "time"}
      })
        if (part->activeSelf()) text += (text.empty() ? "" : " ") + std::string(word);
      return text;
    }
    return "none";
  }
};

}  // namespace

TEST_F(PackStore, whatTheCellsOffer) {
  using Rows = Storage<int16_t, ArtistStoreData>;
  auto now = TimeControl::CurrentTimeMs();
  Rows::Find(7)->timeStartAt = now + 120'000;
  Rows::Find(8)->timeEndAt = now + 300'000;
  struct Case {
    int16_t offer;
    const char* shows;
  } cases[] = {
      {1, "buy"        },
      {2, "buy"        },
      {4, "buy"        },
      {5, "buy caption"}, // comes for free
      {6, "caption"    }, // is only shown
      {7, "hidden"     }, // to come
      {8, "buy time"   },
      {9, "buy time"   },
  };
  auto look = [](int16_t offer) {
    auto& packs = ArtistPackAssist::SetParams(8000, {}, {}, {});
    auto& pack = **std::ranges::find(packs, offer, [](auto& each) { return each->code; });
    if (!pack.isShow) return std::string("hidden");
    std::string text;
    for (auto [isOn, word] : {
             std::pair(pack.isLock, "lock"),
             {pack.buyOn,    "buy"    },
             {pack.equipOn,  "use"    },
             {pack.renew,    "time"   },
             {pack.bottomOn, "caption"}
    })
      if (isOn) text += (text.empty() ? "" : " ") + std::string(word);
    return text;
  };
  for (auto& c : cases) EXPECT_EQ(look(c.offer), c.shows) << c.offer;
  Packs::ChangePurchased(2, true);
  EXPECT_EQ(look(2), "use");
  EXPECT_EQ(look(9), "use") << "sells the same pack";
  moveClock(game, std::chrono::minutes(3));
  EXPECT_EQ(look(7), "buy time");
  moveClock(game, std::chrono::minutes(3));
  EXPECT_EQ(look(8), "lock caption");
}

TEST_F(PackStore, listsAndFilters) {
  game.enter(Tab::ArtistPack);
  EXPECT_TRUE(listed().starts_with("1 2 3 4 "));
  auto view = findAll<ArtistPackView>().front();
  int rows = view->GetNumberOfCells(*view->list);
  EXPECT_EQ(rows, (view->Count() + 1) / 2);

  view->SortHaveItem(ArtistPackView::SORT_EVENT::Have);
  EXPECT_EQ(listed(), "");
  EXPECT_TRUE(view->empty->activeSelf());
  Packs::ChangePurchased(2, true);
  game.leave();
  game.enter(Tab::ArtistPack);
  view = findAll<ArtistPackView>().front();
  view->SortHaveItem(ArtistPackView::SORT_EVENT::Have);
  EXPECT_EQ(listed(), "2 9 ");
  view->SortHaveItem(ArtistPackView::SORT_EVENT::None);
  EXPECT_TRUE(listed().starts_with("1 3 4 5 "));
  view->selectGroupCode = 777;
  view->Refresh();
  EXPECT_EQ(listed(), "");
}

TEST_F(PackStore, aComingPackIsLockedWhetherItsSaleEndsOrNot) {
  using Rows = Storage<int16_t, ArtistStoreData>;
  auto now = TimeControl::CurrentTimeMs();
  for (int16_t offer : {2, 4}) Rows::Find(offer)->timeStartAt = now + 120'000;
  Rows::Find(2)->timeEndAt = std::nullopt;
  Rows::Find(4)->timeEndAt = now + 300'000;
  auto look = [&](ArtistPackView::SORT_EVENT sort) {
    game.enter(Tab::ArtistPack);
    findAll<ArtistPackView>().front()->SortHaveItem(sort);
    game.run(0.5);
    auto cells = cellOf(2) + ", " + cellOf(4);
    game.leave();
    return cells;
  };
  EXPECT_EQ(look(ArtistPackView::SORT_EVENT::Every), "none, none");
  EXPECT_EQ(look(ArtistPackView::SORT_EVENT::None), "lock, lock");
  game.enter(Tab::ArtistPack);
  findAll<ArtistPackView>().front()->SortHaveItem(ArtistPackView::SORT_EVENT::None);
  moveClock(game, std::chrono::minutes(3));
  game.run(0.5);
  EXPECT_EQ(cellOf(2) + ", " + cellOf(4), "buy, buy time") << "while the player looks";
  game.leave();
  EXPECT_EQ(look(ArtistPackView::SORT_EVENT::None), "buy, buy time");
}

TEST_F(PackStore, aPackIsSoldFromItsFirstMoment) {
  game.enter(Tab::ArtistPack);
  auto cell = findAll<ArtistPackItem>().front();
  auto pack = std::make_shared<ArtistPackItemParams>(*cell->GetParam());
  pack->startAt = TimeControl::CurrentTimeMs();
  pack->endAt = pack->startAt + 300'000;
  pack->renew = true;
  cell->Refresh(pack, ArtistPackItem::TYPE::StorePopup);
  game.run(0.5);
  EXPECT_TRUE(cell->btnBuy->activeSelf());
}

TEST_F(PackStore, allProductsOfABoughtPackSaySo) {
  using Rows = Storage<int16_t, ArtistStoreData>;
  Rows::Find(1)->artistPackID = Rows::Find(2)->artistPackID;
  Rows::Find(1)->timeStartAt = TimeControl::CurrentTimeMs() + 120'000;  // this one is to come
  game.enter(Tab::ArtistPack);
  findAll<ArtistPackView>().front()->SortHaveItem(ArtistPackView::SORT_EVENT::None);
  game.tapOn("Popup_Store/0/right/btnBuy");
  game.readAll();
  for (int16_t offer : {1, 2, 9}) {
    auto pack = ArtistPackAssist::GetParam(offer);
    EXPECT_TRUE(pack->equipOn && !pack->buyOn) << offer;
    EXPECT_FALSE(pack->renew || pack->isLock) << "it is his for good: " << offer;
  }
}

// The question before a purchase changes its own record: the list keeps the name.
TEST_F(PackStore, theListKeepsItsNames) {
  setMoney(0, 0);
  game.enter(Tab::ArtistPack);
  auto name = ArtistPackAssist::GetParam(2)->productName;
  game.tapOn("Popup_Store/0/right/btnBuy");
  EXPECT_EQ(game.readAll("btnX"), "Store_Buy ");
  EXPECT_FALSE(name.empty());
  EXPECT_EQ(ArtistPackAssist::GetParam(2)->productName, name);
}

TEST_F(PackStore, usingOneIsAnnounced) {
  using Bus = BroadcastTunnel<std::string, NoArgs>;
  std::string heard;  // by the screens whose buttons it signs
  Bus::Add(EventKeys::AutographLobby, [&] { heard += "lobby "; });
  Bus::Add(EventKeys::AutographSelectMusic, [&] { heard += "songs "; });
  Bus::Add(EventKeys::AutographResult, [&] { heard += "result "; });
  auto use = [&](int16_t code, bool isOn) {
    std::optional<bool> answer;
    StoreAssist::ProcessEquipArtistPack(code, isOn, [&](bool isOk) { answer = isOk; });
    game.runUntil([&] { return answer || Popup::Focused(); });
    if (!answer) game.tapOn("Popup_Notice_1Btn/btnOk");
    EXPECT_TRUE(game.runUntil([&] { return answer.has_value(); }));
    return answer == true;
  };
  game.player([](auto& each, auto&) {
    for (int16_t code : {both, voiceOnly})
      each.list("artistPacks", "owned")
          .push_back(Json::Object{
              {"artistPackCode", code}
      });
  });
  struct Case {
    int16_t pack;
    bool isOn, isOk;
    const char* heard;
    int16_t inUse;
  } cases[] = {
      {both,      true,  true,  "lobby songs result ", both     },
      {voiceOnly, true,  true,  "lobby songs result ", voiceOnly}, // nothing is signed any more
      {1,         true,  false, "",                    voiceOnly}, // isn't his
      {voiceOnly, false, true,  "",                    -1       },
      {both,      true,  true,  "lobby songs result ", both     },
      {both,      false, true,  "lobby songs result ", -1       },
  };
  for (auto& c : cases) {
    EXPECT_EQ(use(c.pack, c.isOn), c.isOk) << c.pack;
    EXPECT_EQ(std::exchange(heard, ""), c.heard) << c.pack;
    EXPECT_EQ(UserControl::ArtistPackCode(), c.inUse);
  }
  for (auto& key : {EventKeys::AutographLobby, EventKeys::AutographSelectMusic, EventKeys::AutographResult})
    Bus::RemoveAllByKey(key);
}
