#include "device/kits/share_kit.h"

#include <fstream>

#include "device/kits/stand_ins.h"

namespace {

// Writes picture and text into the folder "shared" of the player's data.
class FolderShareKit : public IShareKit {
 public:
  void Share(Target target, const Shared<Texture>& picture, const std::string& text, Callback callback) override {
    StandIns::Note("share", std::string(NameOf(target)));
    ShareResult result;
    if (auto error = StandIns::Argument("share", "error"))
      result.error = {-1, *error};
    else
      result.error = Write(target, picture->png(), text);
    App::runOnMain([callback = std::move(callback), result] { callback(result); });
  }

 private:
  static std::string_view NameOf(Target target) {
    constexpr std::string_view names[] = {"sheet", "facebook", "twitter", "instagram", "gallery"};
    return names[size_t(target)];
  }

  static std::optional<ShareResult::Error> Write(Target target, const std::vector<std::byte>& png,
                                                 const std::string& text) {
    namespace fs = std::filesystem;
    auto folder = Paths::persistent() / "shared";
    std::error_code none;
    fs::create_directories(folder, none);
    fs::path path;
    for (int number = 1; path.empty() || fs::exists(path); ++number)
      path = folder / fmt::format("{}_{}.png", NameOf(target), number);
    std::ofstream file(path, std::ios::binary);
    file.write(reinterpret_cast<const char*>(png.data()), std::streamsize(png.size()));
    if (!text.empty()) std::ofstream(fs::path(path).replace_extension("txt")) << text;
    if (file.flush()) return std::nullopt;
    fs::remove(path, none);
    return ShareResult::Error{-1, fmt::format("{} can't be written", path.string())};
  }
};

}  // namespace

IShareKit& ShareKit() {
  static FolderShareKit kit;
  return kit;
}
