#include "data/records/cards.h"
#include "data/records/theme.h"
#include "tools/demo/media.h"
#include "tools/demo/names.h"

// Live themes: photos, sounds and videos of a group's members.
namespace demo {

namespace {

void addCard(World& world, const LiveThemeData& theme, const ArtistData& artist) {
  auto& card = world.add<LiveThemeCardData>();
  auto image = [&](const char* purpose, int width, int height, Figure figure, bool isCutOut = false) {
    return world.image(fmt::format("live/{}_{}", card.code, purpose),
                       {width, height, colorOf(80 + theme.code), "", figure, artist.code32, isCutOut});
  };
  card.liveThemeID = theme.code;
  card.artistID = artist.code32;
  card.emptyImageSmall = image("empty_small", 92, 130, Figure::Frame);
  card.emptyImageLarge = image("empty_large", 226, 318, Figure::Frame);
  card.liveThemeImageSmall = image("small", 92, 130, Figure::Person);
  card.liveThemeImageLarge = image("large", 360, 506, Figure::Person);
  card.removeBGImageLarge = image("cut_out", 360, 506, Figure::Person, true);
  card.artistBgImage = image("background", 640, 360, Figure::None);
  Picture sign{320, 120, colorOf(artist.code32), artist.artistName, Figure::None, 0, true};
  card.liveThemeSignLarge = world.image(fmt::format("live/{}_sign_large", card.code), sign);
  sign.width = 160, sign.height = 60;
  card.liveThemeSignSmall = world.image(fmt::format("live/{}_sign_small", card.code), sign);
  card.analyticsData = fmt::format("{} {}", theme.analyticsData, artist.artistName);

  if (artist.index == 0) {
    auto& sound = world.add<LiveThemeSoundData>();
    sound.liveThemeSound = hum(world, fmt::format("live/{}_sound", card.code), artist.code32, "theme");
    sound.analyticsData = card.analyticsData;
    card.liveThemeSoundID = sound.code;
    auto& video = world.add<LiveThemeGifData>();
    video.liveThemeGif = loop(world, fmt::format("live/{}_video.mp4", card.code), 180, 254, 80 + theme.code);
    video.analyticsData = card.analyticsData;
    card.liveThemeGifID = video.code;
  }
}

}  // namespace

void addLiveThemes(World& world) {
  for (int code = 1; code <= 5; code++) {
    auto name = inventTitle(world);
    auto& theme = world.add<LiveThemeData>(code);
    theme.localeName = theme.saleLocaleName = textOf(world, name);
    theme.orderIndex = int16_t(code);
    theme.groupID = code;
    if (code % 2) theme.liveThemeEffect = loop(world, fmt::format("live/theme_{}.mp4", code), 320, 180, 90 + code);
    if (code == 2) theme.liveThemeAuraPreset = int16_t(1);
    theme.liveThemeAuraColor = "B8FFF12C";
    theme.analyticsData = name.english;

    std::vector<int16_t> cards, sounds, videos;
    for (auto& artist : world.all<ArtistData>())
      if (artist->group == theme.groupID) addCard(world, theme, *artist);
    for (auto& card : world.all<LiveThemeCardData>())
      if (card->liveThemeID == code) {
        cards.push_back(card->code);
        if (card->liveThemeSoundID) sounds.push_back(*card->liveThemeSoundID);
        if (card->liveThemeGifID) videos.push_back(*card->liveThemeGifID);
      }
    auto& package = world.add<LiveThemePackageData>(code);
    package.liveThemeID = toText(cards);
    package.liveThemeSoundID = toText(sounds);
    package.liveThemeGifID = toText(videos);
  }
}

}  // namespace demo
