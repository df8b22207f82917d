#include "tools/demo/song_contents.h"

#include "data/records/music.h"
#include "tools/demo/media.h"

namespace demo {

namespace {

class Contents {
 public:
  Contents(World& world, int16_t music) : world_(world), music_(music) {}

  void add(const std::string& korean, const std::string& english, int pictures, int videos) {
    auto& tab = world_.add<MusicContentsTabData>();
    tab.tabOrderIndex = int16_t(++tabs_);
    tab.tabName = world_.text(korean, english);
    tab.musicCode = music_;
    for (int i = 1; i <= pictures + videos; i++) addContent(tab.code, int16_t(i), i > pictures);
  }

 private:
  World& world_;
  const int16_t music_;
  int tabs_ = 0, contents_ = 0;

  void addContent(int16_t tab, int16_t place, bool isVideo) {
    int look = music_ * 16 + ++contents_;
    auto name = fmt::format("song/{}_extra_{}", music_, contents_);
    auto& content = world_.add<MusicContentsData>();
    content.contentsOrderIndex = place;
    content.tabCode = tab;
    content.previewImage = world_.image(name + "_small", {160, 160, colorOf(look), "", Figure::Person, look});
    if (isVideo) {
      content.type = MusicContentInfo::Type::Video;
      content.contentsName = world_.text(fmt::format("영상 {}", place), fmt::format("Video {}", place));
      content.contentsResource = loop(world_, name + ".mp4", 320, 180, look, true);
    } else {
      content.type = MusicContentInfo::Type::Picture;
      content.contentsName = world_.text(fmt::format("화보 {}", place), fmt::format("Photo {}", place));
      content.contentsResource = world_.image(name, {480, 640, colorOf(look), "", Figure::Person, look});
    }
    int plays = 1 + (contents_ - 1) % 5;
    content.descLocale = world_.text(fmt::format("이 곡을 {}번 클리어하세요.", plays),
                                     fmt::format("Clear this song {} time{}.", plays, plays == 1 ? "" : "s"));
    content.uri = fmt::format("zv://selectmusic?music={}", music_);
    content.conditionCode =
        missionCondition(world_, MissionType::MUSIC_CLEAR_NONE_DIFFICULT, fmt::format("{{\"music\":{}}}", music_));
    content.value = int16_t(plays);
  }
};

}  // namespace

void addSongContents(World& world) {
  Contents first(world, 1);
  first.add("화보", "Photos", 7, 0);
  first.add("영상", "Videos", 0, 2);
  first.add("곧 공개", "Coming soon", 0, 0);
  Contents(world, 2).add("화보", "Photos", 2, 1);
  Contents many(world, 3);  // more of both than fit
  many.add("화보", "Photos", 23, 0);
  for (int year = 2019; year <= 2025; year++) many.add(fmt::format("{}년", year), fmt::format("Tour {}", year), 1, 0);

  if (world.options.season) return;
  auto all = world.all<MusicContentsData>();  // they change while somebody looks on
  all[5]->timeStartAt = world.at(0.5);
  all[6]->timeEndAt = world.at(0.5);
}

}  // namespace demo
