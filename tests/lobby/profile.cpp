#include "app/players/profile.h"

#include "carddata/master/artist_control.h"
#include "carddata/master/artist_type_control.h"
#include "net/time_control.h"
#include "tests/support/log_lines.h"
#include "tests/support/signed_in_game.h"
#include "wallet/profile_control.h"
#include "wallet/special_user_control.h"

namespace {

template <class Row>
void OpenTable(std::vector<Shared<Row>> rows) {
  Storage<int32_t, Row>::Open(rows, [](auto& row) { return row.code32; });
}

Shared<ProfileData> picture(int32_t code, int32_t group, int32_t artist, int16_t index = 0) {
  auto row = std::make_shared<ProfileData>();
  row->code32 = code, row->groupCode = group, row->artistCode = artist, row->index = index;
  return row;
}

Shared<ArtistData> artist(int32_t code, int16_t index, int16_t type) {
  auto row = std::make_shared<ArtistData>();
  row->code32 = code, row->index = index, row->artistType = type;
  return row;
}

}  // namespace

TEST(ProfileControl, hiddenArtistsAreReplaced) {
  SignedInGame game;
  constexpr int16_t seen = 1, hidden = 2;
  auto hiddenType = std::make_shared<ArtistTypeData>();
  hiddenType->code = hidden, hiddenType->viewType = ArtistViewType::UNEXPOSE;
  Storage<int16_t, ArtistTypeData>::Open({hiddenType}, [](auto& row) { return row.code; });
  OpenTable<ArtistData>({artist(1, 3, seen), artist(2, 4, hidden)});
  OpenTable<ProfileData>({picture(10, 9999, 1), picture(11, 5, 2), picture(12, 5, 1, 7), picture(13, 6, 99, 8)});

  ArtistTypeControl::Open();
  ArtistControl::Open();

  ProfileControl::FixedReplaceProfileCode = 12;
  ProfileControl::Open();
  EXPECT_EQ(ProfileControl::Find(11)->Code(), 12);
  EXPECT_EQ(ProfileControl::FirstData()->Code(), 12) << "neither a group that is gone nor a hidden artist";
  EXPECT_EQ(ProfileControl::Find(12)->Index, 307);
  EXPECT_EQ(ProfileControl::Find(13)->Index, 8) << "of an unknown artist";
  EXPECT_EQ(ProfileControl::groupMap().at(5), 11);
  EXPECT_EQ(ProfileControl::Find(77), nullptr);

  ProfileControl::FixedReplaceProfileCode = 77;
  EXPECT_EQ(ProfileControl::Find(11)->Code(), 11) << "better than nobody";
  ProfileControl::FixedReplaceProfileCode = 1001;
}

// A row of a list shows one player after the other.
TEST(Profile, aLatePictureIsNotShownForTheNextPlayer) {
  SignedInGame game;
  auto profile = Object::findRoot("Game")->getInChildren<Profile>(true);
  ASSERT_TRUE(profile && profile->faceTexture);
  game.server.fault("/content", "delay 500", 0);
  profile->UpdateFace(ProfileControl::Map().back()->ProfileImagePath(), false);
  profile->UpdateFace(nullptr, false);
  for (int i = 0; i < 2; ++i) {
    EXPECT_TRUE(profile->face->enabled());
    EXPECT_EQ(profile->face->texture, profile->faceTexture);
    game.run(2);
  }
}

TEST(ProfileControl, soldForATime) {
  SignedInGame game;
  auto now = TimeControl::CurrentTimeMs();
  struct Case {
    std::optional<int64_t> start, end;
    bool isOpen;
  } cases[] = {
      {now + 5'000,  std::nullopt, true }, // no end: always
      {std::nullopt, now + 5'000,  true },
      {now - 5'000,  now + 5'000,  true },
      {now + 5'000,  now + 9'000,  false},
      {now - 5'000,  now - 1,      false},
  };
  for (auto& c : cases) {
    auto row = std::make_shared<ProfileData>();
    row->timeStartAt = c.start, row->timeEndAt = c.end;
    EXPECT_EQ(ProfileControl::Data(row).WithinPeriod(), c.isOpen);
  }
}

TEST(Profile, inTheTopBar) {
  SignedInGame game;
  auto profile = Object::findRoot("Game")->getInChildren<Profile>(true);
  ASSERT_TRUE(profile);
  auto nobody = profile->faceTexture;
  ASSERT_TRUE(nobody);
  auto any = ProfileControl::Map().front()->ProfileImagePath();
  profile->UpdateFace(any, false);
  EXPECT_TRUE(game.runUntil([&] { return profile->IsDone() && profile->face->texture != nobody; }));
  EXPECT_EQ(profile->face->object()->sizeDelta(), (Vec2{48, 48})) << "whatever the picture's size";
  profile->UpdateFace(nullptr, false);
  EXPECT_EQ(profile->face->texture, nobody);
}

TEST(NickName, ofSpecialPlayers) {
  SignedInGame game;
  auto name = Object::findRoot("Game")->getInChildren<NickName>(true);
  ASSERT_TRUE(name);
  auto& info = name->info;
  name->SetNickName(SpecialUserControl::GetNickNameParam("Mina", 0));
  EXPECT_TRUE(info.normal->activeSelf());
  EXPECT_FALSE(info.special->activeSelf());

  int16_t type = 0;
  for (auto row : Storage<int16_t, SpecialUserData>::Values()) type = row->code;
  auto params = SpecialUserControl::GetNickNameParam("Mina", type);
  EXPECT_TRUE(params.iconPath);
  params.nickNameColor = "ff00aa";
  for (auto [effect, shown] : {
           std::pair{1, 0},
           {2, 1},
           {0, 0},
           {3, 2}
  }) {
    params.effectCode = int16_t(effect);
    name->SetNickName(params);
    for (int i = 0; i < 3; i++) EXPECT_EQ(info.specialUser->fxList[size_t(i)]->activeSelf(), i == shown) << effect;
  }
  EXPECT_FALSE(info.normal->activeSelf());
  EXPECT_TRUE(info.special->activeSelf());
  EXPECT_EQ(info.nickname[0]->text, "Mina");
  EXPECT_EQ(info.nickname[1]->text, "<color=#ff00aa>Mina</color>");

  LogLines log;
  EXPECT_EQ(SpecialUserControl::GetNickNameParam("Mina", 99).nickName, "Mina");
  EXPECT_EQ(log.lines.size(), 1u) << "there is no such type";
}

TEST(NickName, longNamesShrink) {
  SignedInGame game;
  auto name = Object::findRoot("Game")->getInChildren<NickName>(true);
  for (auto& part : {name->object(), name->object()->parent()}) part->setActive(true);
  auto& label = name->info.nickname[1];
  auto usual = label->fontSize;
  name->SetNickName({.nickName = "a name that never fits at all"}, true, 5);
  game.run(1);
  EXPECT_EQ(label->fontSize, usual - 10);
  name->SetNickName({.nickName = "i"}, true, 100);
  game.run(1);
  EXPECT_EQ(label->fontSize, usual) << "the row shows another player now";
}
