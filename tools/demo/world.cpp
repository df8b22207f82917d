#include "tools/demo/world.h"

#include <fstream>

#include "data/records/core.h"
#include "engine/picture_files.h"
#include "tools/demo/ar.h"
#include "tools/demo/files.h"

namespace demo {

namespace {

constexpr int16_t firstOwnIcon = 301, lastOwnIcon = 752;  // those around have a meaning

File fileOf(const Picture& picture, std::string description) {
  return {std::move(description), [picture](const std::filesystem::path& path) {
            auto bytes = draw(picture);
            std::ofstream(path, std::ios::binary)
                .write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size()));
          }};
}

// What players pay with is drawn for the screens already, the others beside this file:
// rsvg-convert icons.svg -o icons.png
constexpr std::string_view currencies[] = {"Diamond", "Rhythm point", "Headphone", "Coin"};
constexpr std::pair<std::string_view, int> drawnHere[] = {
    // and its place there
    {"Card pack",    0},
    {"Card pack 10", 1},
    {"Card pack 30", 2},
    {"Mission",      3},
    {"Pass point",   4},
    {"Group",        5},
    {"Star",         6},
};

File iconOf(const std::string& caption) {
  constexpr int width = 96;
  if (auto currency = std::ranges::find(currencies, caption); currency != std::end(currencies))
    return cutOut("resources/textures/currency.png", int(currency - currencies), width);
  auto other = std::ranges::find(drawnHere, caption, &std::pair<std::string_view, int>::first);
  if (other == std::end(drawnHere)) throw WrongWorld("there is no icon " + caption);
  return cutOut("tools/demo/icons.png", other->second, width);
}

// What the server gives where a table names the icon alone.
constexpr std::pair<std::string_view, PaymentCategory> goods[] = {
    {"Diamond",      PaymentCategory::FREE_DIAMOND     },
    {"Rhythm point", PaymentCategory::FREE_RHYTHM_POINT},
    {"Headphone",    PaymentCategory::FREE_HEADPHONE   },
    {"Coin",         PaymentCategory::FREE_QUARVCOIN   },
    {"Pass point",   PaymentCategory::TIER_POINT       },
    {"Card pack",    PaymentCategory::CARD_PACK_NORMAL },
};

constexpr int64_t zone = 9 * hour;  // of the players' clock

}  // namespace

int16_t seasonAt(int64_t time) { return int16_t((time + zone) / day / daysOfSeason); }
int64_t beginOfSeason(int16_t season) { return season * daysOfSeason * day - zone; }

int64_t World::fixed(double days) const {
  constexpr int64_t newYear = 18'993 * day - zone;  // 2022
  return (options.season ? newYear : options.now) + int64_t(days * day);
}

File cutOut(const std::string& png, int place, int width) { return cutOut(png, place * width, 0, width, 0); }

File cutOut(const std::string& png, int x, int y, int width, int height) {  // without a height: down to the lower edge
  auto sheet = Paths::project() / png;
  auto description = fmt::format("{},{} {}x{} of {}", x, y, width, height, File{read(sheet), {}}.version());
  return {description, [=](const std::filesystem::path& path) {
            auto all = pixelsIn(sheet);
            std::vector<Color32> pixels;
            int rows = height ? height : all.height - y;
            for (int row = y; row < y + rows; row++)
              std::copy_n(all.colors.begin() + row * all.width + x, width, std::back_inserter(pixels));
            auto part = engine::writePng(width, rows, pixels);
            std::ofstream(path, std::ios::binary)
                .write(reinterpret_cast<const char*>(part.data()), std::streamsize(part.size()));
          }};
}

std::string File::version() const {
  uint32_t hash = 2166136261;
  for (char c : description) hash = (hash ^ uint8_t(c)) * 16777619;
  return fmt::format("v={:08x}", hash);
}

const RecordTable::Records& World::rows(std::string_view table) const {
  static const RecordTable::Records none;
  auto found = rows_.find(table);
  return found == rows_.end() ? none : found->second;
}

int32_t World::text(std::string_view korean, std::string_view english) {
  auto [known, isNew] = texts_.try_emplace({std::string(korean), std::string(english)});
  if (isNew) {
    known->second = firstOwnText + int32_t(texts_.size());
    auto& row = add<LocaleData>(known->second);
    row.koKR = korean;
    row.enUS = english;
  }
  return known->second;
}

std::string World::file(const std::string& name, File file) {
  std::string address = fmt::format("{}{}?{}", contentAddress, name, file.version());
  auto [former, isNew] = files.try_emplace(name, std::move(file));
  if (!isNew && !address.ends_with(former->second.version()))
    throw WrongWorld(fmt::format("two files are called {}", name));
  return address;
}

std::string World::image(const std::string& name, const Picture& picture) {
  return file(name + picture.ending(), fileOf(picture, picture.description()));
}

std::string World::images(const std::string& name, const Picture& picture, std::span<const std::string_view> endings) {
  return images(name, fileOf(picture, picture.description()), endings);
}

std::string World::images(const std::string& name, const File& picture, std::span<const std::string_view> endings) {
  for (auto ending : endings) {
    auto each = picture;
    each.variant = ending;
    file(fmt::format("{}{}.png", name, ending), each);
  }
  return fmt::format("{}{}.png?{}", contentAddress, name, picture.version());
}

std::string World::images(const std::string& name, const Picture& korean, const Picture& english) {
  auto both = korean.description() + english.description();  // they have one address, and so one version
  for (auto& [ending, picture] : {
           std::pair(languageEndings[0], &korean), {languageEndings[1], &english}
  }) {
    auto each = fileOf(*picture, both);
    each.variant = ending;
    file(fmt::format("{}{}.png", name, ending), each);
  }
  return fmt::format("{}{}.png?{}", contentAddress, name, File{both, {}}.version());
}

int16_t World::icon(const std::string& caption) {
  if (auto known = icons_.find(caption); known != icons_.end()) return known->second;
  Json::Object gift;
  if (auto given = std::ranges::find(goods, caption, &std::pair<std::string_view, PaymentCategory>::first);
      given != std::end(goods))
    gift.emplace_back("category", int(given->second));
  return icon(caption, file(fmt::format("icon/{}.png", firstOwnIcon + int(icons_.size())), iconOf(caption)), gift);
}

int16_t World::icon(const std::string& caption, std::string address, Json::Object gift) {
  auto [known, isNew] = icons_.try_emplace(caption);
  if (!isNew) return known->second;
  known->second = int16_t(firstOwnIcon + icons_.size() - 1);
  if (known->second > lastOwnIcon) throw WrongWorld("too many icons");
  add<ExtraResourceData>(known->second).url = std::move(address);
  if (gift.empty()) return known->second;
  gift.emplace_back("code", known->second);
  auto& gifts = others["Icons"];
  if (gifts.isNull()) gifts = Json::Array{};
  gifts.as<Json::Array>()->push_back(std::move(gift));
  return known->second;
}

World makeWorld(const Options& options, const Texts& texts) {
  World world(options);
  addTexts(world, texts);
  addConfiguration(world);
  addResources(world);
  addTitle(world);
  addObjectPacks(world);
  addArtists(world);
  addCards(world);
  addSongs(world);
  addLiveThemes(world);
  addStores(world);
  addEvents(world);
  addMissions(world);
  addAttendance(world);
  addCardTickets(world);
  addLeagues(world);
  addBattle(world);
  addHelp(world);
  addAR(world);
  addNews(world);
  addTestPlay(world);
  addShippedSounds(world);
  return world;
}

}  // namespace demo
