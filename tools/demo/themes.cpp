#include "data/records/cards.h"
#include "data/records/theme.h"
#include "tools/demo/media.h"
#include "tools/demo/names.h"
#include "tools/demo/portraits.h"

// Live themes: photos, sounds and videos of a group's members.
namespace demo {

namespace {

struct Plan {
  int group;
  bool isMoving = false;  // a video behind the cards; the artists are cut out
  bool hasSounds = false, hasVideos = false;
  int aura = -1;
  const char* auraColor = "";
  bool hasSmallSigns = true;
  const char *korean = "", *english = "";  // else the name is invented
  const char* scene = "";                  // of a name that says none: what stands behind the cards
};
constexpr Plan plans[] = {
    {.group = 1, .isMoving = true, .hasSounds = true, .aura = 0},
    {.group = 1, .hasSounds = true, .hasVideos = true, .aura = 1, .auraColor = "FF9CD260"},
    {.group = 12,
     .hasSmallSigns = false,
     .korean = "별이 빛나는 밤의\n마지막 리허설",
     .english = "The last rehearsal\nunder the stars",
     .scene = "Moonlit Spark"},
    {.group = 7},
    {.group = 4, .isMoving = true, .hasSounds = true},
};

bool isShown(World& world, const ArtistData& artist) {
  return std::ranges::none_of(world.all<ArtistTypeData>(), [&](auto& type) {
    return type->code == artist.artistType && type->viewType == ArtistViewType::UNEXPOSE;
  });
}

const LiveThemeCardData& addCard(World& world, const LiveThemeData& theme, const ArtistData& artist, const Plan& plan) {
  auto& card = world.add<LiveThemeCardData>();
  auto photo = [&](const char* purpose, int width, int height, decltype(Portrait::look) look) {
    return portrait(world, fmt::format("live/{}_{}", card.code, purpose),
                    {.width = width,
                     .height = height,
                     .artist = artist.code32,
                     .look = look,
                     .scene = theme.analyticsData,
                     .isFramed = false});
  };
  card.liveThemeID = theme.code;
  card.artistID = artist.code32;
  card.emptyImageSmall = photo("empty_small", 132, 186, Portrait::Outline);
  card.emptyImageLarge = photo("empty_large", 314, 444, Portrait::Outline);
  card.liveThemeImageSmall = photo("small", 198, 280, Portrait::Painted);
  card.liveThemeImageLarge = photo("large", 480, 678, Portrait::Painted);
  if (plan.isMoving) card.removeBGImageLarge = photo("cut_out", 480, 678, Portrait::CutOut);
  card.artistBgImage =
      backdrop(world, fmt::format("live/{}_background", card.code), artist.code32, theme.analyticsData);
  Picture sign{320, 120, {}, artist.artistName, Figure::Autograph, 0, true};
  card.liveThemeSignLarge = world.image(fmt::format("live/{}_sign_large", card.code), sign);
  sign.width = 160, sign.height = 60;
  if (plan.hasSmallSigns) card.liveThemeSignSmall = world.image(fmt::format("live/{}_sign_small", card.code), sign);
  card.analyticsData = fmt::format("{} {}", theme.analyticsData, artist.artistName);

  if (plan.hasSounds) {
    auto& sound = world.add<LiveThemeSoundData>();
    sound.liveThemeSound = hum(world, fmt::format("live/{}_sound", card.code), artist.code32, "theme");
    sound.analyticsData = card.analyticsData;
    card.liveThemeSoundID = sound.code;
  }
  if (plan.hasVideos) {
    auto& video = world.add<LiveThemeGifData>();
    video.liveThemeGif = portraitFilm(
        world, fmt::format("live/{}_video.mp4", card.code),
        {.width = 360, .height = 508, .artist = artist.code32, .scene = theme.analyticsData, .isFramed = false});
    video.analyticsData = card.analyticsData;
    video.gifSound = artist.index == 0;
    card.liveThemeGifID = video.code;
  }
  return card;
}

}  // namespace

void addLiveThemes(World& world) {
  int code = 0;
  for (auto& plan : plans) {
    auto name = inventTitle(world);
    if (*plan.english) name = {plan.korean, plan.english};
    auto& theme = world.add<LiveThemeData>(++code);
    theme.localeName = textOf(world, name);
    theme.saleLocaleName = plan.hasVideos   ? world.text("카드, 사운드, 영상", "Cards, sounds and videos")
                           : plan.hasSounds ? world.text("카드와 사운드", "Cards and sounds")
                                            : world.text("카드", "Cards");
    theme.orderIndex = int16_t(code);
    theme.groupID = plan.group;
    if (plan.isMoving) theme.liveThemeEffect = loop(world, fmt::format("live/theme_{}.mp4", code), 320, 452, 90 + code);
    if (plan.aura >= 0) theme.liveThemeAuraPreset = int16_t(plan.aura);
    theme.liveThemeAuraColor = plan.auraColor;
    theme.analyticsData = *plan.scene ? plan.scene : name.english;

    std::vector<int16_t> cards, sounds, videos;
    for (auto& artist : world.all<ArtistData>()) {
      if (artist->group != theme.groupID) continue;
      auto& card = addCard(world, theme, *artist, plan);
      if (!isShown(world, *artist)) continue;  // nobody would see what he buys
      cards.push_back(card.code);
      if (card.liveThemeSoundID) sounds.push_back(*card.liveThemeSoundID);
      if (card.liveThemeGifID) videos.push_back(*card.liveThemeGifID);
    }
    auto& package = world.add<LiveThemePackageData>(code);
    package.liveThemeID = toText(cards);
    package.liveThemeSoundID = toText(sounds);
    package.liveThemeGifID = toText(videos);
  }
}

}  // namespace demo
