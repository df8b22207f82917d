#include "themes/live_theme_data.h"

#include "app/texts/locale.h"
#include "carddata/master/table_rows.h"
#include "content/local_paths.h"
#include "content/paths.h"
#include "content/pending.h"
#include "content/stored/version_index.h"
#include "foundation/log.h"
#include "foundation/uri.h"
#include "ui/readable_color.h"

using namespace AssetPathControl;

namespace {

template <class Control, class Row>
using Rows = TableRows<int16_t, Row, typename Control::Data>;

Rows<LiveThemeDataControl, LiveThemeData> themes;
Rows<LiveThemeCardDataControl, LiveThemeCardData> cards;
Rows<LiveThemeSoundDataControl, LiveThemeSoundData> sounds;
Rows<LiveThemeGifDataControl, LiveThemeGifData> videos;
Rows<LiveThemePackageDataControl, LiveThemePackageData> packages;

using CardsByMedium = std::map<int16_t, Shared<LiveThemeCardDataControl::Data>>;
CardsByMedium cardsBySound, cardsByVideo;

const ContentControl controls[] = {
    {"LiveThemeDataControl",        &LiveThemeDataControl::Open,        &LiveThemeDataControl::Close       },
    {"LiveThemeGifDataControl",     &LiveThemeGifDataControl::Open,     &LiveThemeGifDataControl::Close    },
    {"LiveThemeCardDataControl",    &LiveThemeCardDataControl::Open,    &LiveThemeCardDataControl::Close   },
    {"LiveThemeSoundDataControl",   &LiveThemeSoundDataControl::Open,   &LiveThemeSoundDataControl::Close  },
    {"LiveThemePackageDataControl", &LiveThemePackageDataControl::Open, &LiveThemePackageDataControl::Close},
};

Shared<LiveThemeCardDataControl::Data> CardIn(const CardsByMedium& map, int16_t code) {
  auto found = map.find(code);
  return found == map.end() ? nullptr : found->second;
}

}  // namespace

// --- Themes

LiveThemeDataControl::Data::Data(Shared<LiveThemeData> row)
    : model(std::move(row)), Group(GroupControl::Find(model->groupID)) {
  if (model->liveThemeEffect.empty()) return;
  VideoDownloadPath =
      ToVideoPath(model->liveThemeEffect, PATH_FOLDER_LIVETHEME_BACKGROUND_VIDEO, std::to_string(Code()));
  AssetControl::AddDownloadPath(VideoDownloadPath);
}

std::string LiveThemeDataControl::Data::LocaleName() const { return LocaleControl::GetString(model->localeName); }
std::string LiveThemeDataControl::Data::SaleLocaleName() const {
  return LocaleControl::GetString(model->saleLocaleName);
}

Color32 LiveThemeDataControl::Data::LiveThemeAuraColor() const {
  constexpr Color32 usual{0xB8, 0xFF, 0xF1, 0x2C};
  return ReadableColor(model->liveThemeAuraColor, usual, "live theme", Code());
}

void LiveThemeDataControl::Open() { themes.Open(); }
void LiveThemeDataControl::Close() { themes.Close(); }
Shared<LiveThemeDataControl::Data> LiveThemeDataControl::Find(int16_t code) { return themes.Find(code); }
const OrderedMap<int16_t, Shared<LiveThemeDataControl::Data>>& LiveThemeDataControl::Map() { return themes.All(); }

// --- Cards

LiveThemeCardDataControl::Data::Data(Shared<LiveThemeCardData> row)
    : model(std::move(row)),
      LiveTheme(LiveThemeDataControl::Find(model->liveThemeID)),
      ArtistData(ArtistControl::Find(model->artistID)) {
  constexpr struct {
    std::string LiveThemeCardData::* url;
    std::string_view suffix;
    bool mayBeMissing = false;
  } kinds[] = {
      {&LiveThemeCardData::emptyImageSmall, "_es"},
      {&LiveThemeCardData::emptyImageLarge, "_el"},
      {&LiveThemeCardData::liveThemeImageSmall, "_s"},
      {&LiveThemeCardData::liveThemeImageLarge, "_l"},
      {&LiveThemeCardData::artistBgImage, "_bg"},
      {&LiveThemeCardData::removeBGImageLarge, "_rl", true},
      {&LiveThemeCardData::liveThemeSignLarge, "_sign_l", true},
      {&LiveThemeCardData::liveThemeSignSmall, "_sign_s", true},
  };
  static_assert(std::size(kinds) == std::tuple_size_v<decltype(pictures_)>);
  for (size_t i = 0; i < pictures_.size(); ++i) {
    auto& url = (*model).*kinds[i].url;
    if (kinds[i].mayBeMissing && url.empty()) continue;
    pictures_[i] = ToImageReversePath(url, PATH_FOLDER_IMAGE_LIVETHEME_CARD, std::to_string(Code()), kinds[i].suffix);
    AssetControl::AddDownloadPath(pictures_[i]);
  }
}

void LiveThemeCardDataControl::Open() {
  cardsBySound.clear();
  cardsByVideo.clear();
  cards.Open([](auto& row) {
    auto card = std::make_shared<Data>(row);
    auto know = [&](CardsByMedium& map, bool hasMedium, int16_t code, std::string_view medium) {
      if (hasMedium && !map.emplace(code, card).second)
        throw std::runtime_error(fmt::format("another card has the {} {}, too", medium, code));
    };
    know(cardsBySound, card->IsLiveThemeSound(), card->LiveThemeSoundID(), "sound");
    know(cardsByVideo, card->IsLiveThemeGif(), card->LiveThemeGifID(), "video");
    return card;
  });
}
void LiveThemeCardDataControl::Close() {
  cards.Close();
  cardsBySound.clear();
  cardsByVideo.clear();
}
Shared<LiveThemeCardDataControl::Data> LiveThemeCardDataControl::Find(int16_t code) { return cards.Find(code); }
Shared<LiveThemeCardDataControl::Data> LiveThemeCardDataControl::FindAsSoundID(int16_t sound) {
  return CardIn(cardsBySound, sound);
}
Shared<LiveThemeCardDataControl::Data> LiveThemeCardDataControl::FindAsVideoID(int16_t video) {
  return CardIn(cardsByVideo, video);
}
const OrderedMap<int16_t, Shared<LiveThemeCardDataControl::Data>>& LiveThemeCardDataControl::Map() {
  return cards.All();
}

// --- Sounds and videos. They are fetched when the player first opens the viewer.

LiveThemeSoundDataControl::Data::Data(Shared<LiveThemeSoundData> row)
    : model(std::move(row)),
      SoundPreviewDownloadPath(std::make_shared<DownloadPath>(
          WWWFile::TYPE::Bytes, model->liveThemeSound, AssetControl::MakeLiveThemeSoundFilePath(model->code),
          UriQuery::ExtractQueryText(model->liveThemeSound), true)) {}
bool LiveThemeSoundDataControl::Data::IsExistSoundFile() const {
  return WWWFile::DownloadPathExists(SoundPreviewDownloadPath);
}
void LiveThemeSoundDataControl::Open() { sounds.Open(); }
void LiveThemeSoundDataControl::Close() { sounds.Close(); }
Shared<LiveThemeSoundDataControl::Data> LiveThemeSoundDataControl::Find(int16_t code) { return sounds.Find(code); }

LiveThemeGifDataControl::Data::Data(Shared<LiveThemeGifData> row)
    : model(std::move(row)),
      VideoDownloadPath(
          ToVideoReversePath(model->liveThemeGif, PATH_FOLDER_LIVETHEME_VIDEO, std::to_string(model->code))) {}
bool LiveThemeGifDataControl::Data::IsExistVideoFile() const { return WWWFile::DownloadPathExists(VideoDownloadPath); }
void LiveThemeGifDataControl::Open() { videos.Open(); }
void LiveThemeGifDataControl::Close() { videos.Close(); }
Shared<LiveThemeGifDataControl::Data> LiveThemeGifDataControl::Find(int16_t code) { return videos.Find(code); }

// --- Packages

LiveThemePackageDataControl::Data::Data(Shared<LiveThemePackageData> row) : model(std::move(row)) {
  auto codesIn = [this](const std::string& text) {
    try {
      return text.empty() ? std::vector<int16_t>() : fromText<std::vector<int16_t>>(text);
    } catch (const std::exception& error) {
      DebugX::LogWarning("LiveThemePackageData {0}: {1}", model->code, error);
      return std::vector<int16_t>();
    }
  };
  LiveThemeCardList = codesIn(model->liveThemeID);
  LiveThemeSoundList = codesIn(model->liveThemeSoundID);
  LiveThemeLivePhotoList = codesIn(model->liveThemeGifID);
}
void LiveThemePackageDataControl::Open() { packages.Open(); }
void LiveThemePackageDataControl::Close() { packages.Close(); }
Shared<LiveThemePackageDataControl::Data> LiveThemePackageDataControl::Find(int16_t code) {
  return packages.Find(code);
}
