#include "data/records/cards.h"
#include "data/records/mission.h"
#include "data/records/music.h"
#include "tools/demo/charts.h"
#include "tools/demo/media.h"
#include "tools/demo/names.h"

// The songs, and the rewards for playing many of them.
namespace demo {

namespace {

constexpr int count = 16, firstOfBattle = 13;  // songs of the battle stay out of the usual choice
constexpr int lockedSong = 5, linkedSong = 6, hiddenSong = 7, newSong = 8, quickeningSong = 9;

void addCharts(World& world, MusicData& music, int drawn, const Tune& tune) {
  auto add = [&](Level level, const char* ending, std::string& address, int16_t& count) {
    auto plan = composeChart(tune, level);
    address = chart(world, fmt::format("song/{}{}", drawn, ending), plan, fmt::format("{}.ogg", drawn));
    count = int16_t(playNotes(plan));
  };
  add(Level::Easy, "_easy", music.seqEasy, music.easyPatternCount);
  add(Level::Normal, "_normal", music.seqNormal, music.normalPatternCount);
  add(Level::Hard, "_hard", music.seqHard, music.hardPatternCount);
  add(Level::Battle, "_battle", music.seqMusicBattle, music.musicBattlePatternCount);
}

void addSong(World& world, int code) {
  auto groups = world.all<GroupData>();
  auto& group = *groups[size_t(code - 1) % groups.size()];
  auto title = inventTitle(world), album = inventTitle(world);
  int drawn = (code - 1) % count + 1;
  auto& music = world.add<MusicData>(code);
  music.localeName = textOf(world, title);
  music.localeDisplayGroupName = group.localeName;
  music.group = group.code32;
  music.composer = inventName(world, 2).english;
  music.albumName = textOf(world, album);
  music.analyticsData = title.english;

  Picture cover{256, 256, colorOf(60 + drawn), title.english, Figure::Disc, drawn};
  music.album = world.image(fmt::format("song/{}_album", code), cover);
  cover.width = 512, cover.height = 288, cover.figure = Figure::None;
  music.image = world.image(fmt::format("song/{}_image", code), cover);
  music.albumBgColor = fmt::format("{:02X}{:02X}{:02X}FF", cover.color.r / 2, cover.color.g / 2, cover.color.b / 2);
  music.albumFontColor = "FFFFFFFF";

  Tune tune{drawn, 92. + 6 * drawn};
  music.isMultiTempo = drawn == quickeningSong;
  if (music.isMultiTempo) tune.turn = 64, tune.beatsPerMinuteAfter = tune.beatsPerMinute + 20;
  music.sound = song(world, fmt::format("song/{}", drawn), tune);
  addCharts(world, music, drawn, tune);
  tune.from = 16 * 60 / tune.beatsPerMinute;
  tune.seconds = 15;
  music.previewSound = song(world, fmt::format("song/{}_preview", drawn), tune);

  music.isMusicBattle = drawn >= firstOfBattle;
  music.challengable = !music.isMusicBattle;
  music.index = music.index2 = int16_t(code);
  music.indexAlphabet = int16_t(code);
  music.timeStartAt = music.releaseDate = code == newSong ? world.options.now : world.at(-30 * code);
  music.oneStarMaxMiss = 30;
  music.twoStarMaxMiss = 15;
  music.threeStarMaxMiss = 5;
  music.trackNumber = int16_t(1 + code % 5);
  music.musicType = std::to_string(1 + code % 4);
  std::vector<int32_t> singers;
  for (auto& artist : world.all<ArtistData>())
    if (artist->group == group.code32) singers.push_back(artist->code32);
  music.artistCode = toText(singers);
  music.myrecordQualifyingScore = 100'000;
  music.worldrecordQualifyingScore = 300'000;
}

void addRecordRewards(World& world) {
  int16_t diamond = world.icon("Diamond"), points = world.icon("Rhythm point");
  constexpr int steps[] = {1, 5, 10, 20, 40};
  for (size_t i = 0; i < std::size(steps); i++) {
    auto& month = world.add<MyRecordData>();
    month.clearMusicMin = int16_t(steps[i]);
    month.clearMusicMax = int16_t(i + 1 < std::size(steps) ? steps[i + 1] - 1 : 9999);
    month.icon = {points, diamond};
    month.quantity = {500 * steps[i], 2 * steps[i]};
  }
  for (int season = 1; season <= 3; season++)  // over, running, to come
    for (int rank = 1; rank <= 3; rank++) {
      auto& record = world.add<WorldRecordData>();
      record.version = true;
      record.rank = rank;
      record.rewardAchieveCount = rank;
      record.seasonCode = int16_t(season);
      record.icon = {diamond};
      record.quantity = {100 / rank};
      record.timeStartAt = world.at(30 * (season - 2) - 15);
      record.timeEndAt = *record.timeStartAt + 30 * day - 1;
    }
}

void addExtras(World& world) {  // two pictures and a video, each behind a mission
  for (int music = 1; music <= 3; music++) {
    auto& tab = world.add<MusicContentsTabData>();
    tab.tabOrderIndex = int16_t(music);
    tab.tabName = world.text("화보", "Photos");
    tab.musicCode = int16_t(music);
    for (int i = 1; i <= 3; i++) {
      auto& content = world.add<MusicContentsData>();
      auto name = fmt::format("song/{}_extra_{}", music, i);
      content.contentsOrderIndex = int16_t(i);
      content.previewImage = world.image(name + "_small", {160, 160, colorOf(i), "", Figure::Person, music * 4 + i});
      content.tabCode = tab.code;
      if (i == 3) {
        content.type = MusicContentInfo::Type::Video;
        content.contentsName = world.text("영상", "Video");
        content.contentsResource = loop(world, name + ".mp4", 320, 180, music * 4 + i, true);
      } else {
        content.type = MusicContentInfo::Type::Picture;
        content.contentsName = world.text(fmt::format("화보 {}", i), fmt::format("Photo {}", i));
        content.contentsResource = world.image(name, {480, 640, colorOf(i), "", Figure::Person, music * 4 + i});
      }
      content.descLocale = world.text("이 곡을 3번 클리어하세요.", "Clear this song 3 times.");
      content.uri = fmt::format("zv://selectmusic?music={}", music);
      content.conditionCode =
          missionCondition(world, MissionType::MUSIC_CLEAR_NONE_DIFFICULT, fmt::format("{{\"music\":{}}}", music));
      content.value = int16_t(3);
    }
  }
  auto& hidden = world.add<HiddenGameData>();
  hidden.musicCode = hiddenSong;
  hidden.loadingImage = world.image("song/hidden_loading", {640, 360, colorOf(77), "?", Figure::Disc});
  hidden.rate = 0.05f;
}

}  // namespace

void addSongs(World& world) {
  for (int code = 1; code <= count * world.options.scale; code++) addSong(world, code);
  auto all = world.all<MusicData>();
  auto& locked = *all[lockedSong - 1];
  locked.isLocked = true;
  locked.priorMusic = int16_t(lockedSong - 1);
  all[linkedSong - 1]->linkedMusic = int16_t(1);
  all[hiddenSong - 1]->isHidden = true;
  addRecordRewards(world);
  addExtras(world);
}

}  // namespace demo
