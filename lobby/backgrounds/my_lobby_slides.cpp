#include "content/loading/www_file.h"
#include "foundation/array.h"
#include "lobby/backgrounds/my_lobby_control.h"
#include "wallet/user_control.h"

// The pictures that follow each other in the lobby.

namespace {

std::vector<Shared<Texture>> slides;

// Those that may no longer be shown go, here and at the server. Somebody who has none left gets the first usual one.
std::vector<Shared<LobbyBgDataControl::Data>> RepairedList() {
  auto& equipped = UserControl::MyLobbySlide();
  std::vector<Shared<LobbyBgDataControl::Data>> list;
  std::vector<int32_t> kept;
  for (int32_t code : equipped) {
    auto background = LobbyBgDataControl::Find(int16_t(code));
    if (background && background->IsAvailable()) {
      kept.push_back(code);
      list.push_back(background);
    } else {
      MyLobbyControl::changeLobbyBgList({}, code, false);
    }
  }
  if (list.empty() && !LobbyBgDataControl::DefaultBGData().empty()) {
    list.push_back(LobbyBgDataControl::DefaultBGData().front());
    kept.push_back(list.front()->Code());
    MyLobbyControl::changeLobbyBgList({}, kept.front(), true);
  }
  equipped = kept;
  return list;
}

}  // namespace

const std::vector<Shared<Texture>>& MyLobbyControl::MyEquipBGList() { return slides; }

Task MyLobbyControl::RefreshMyBG(std::function<void()> done) {
  if (std::exchange(UpdateMyEquipBG, false)) {
    slides.clear();
    for (auto& background : RepairedList()) {  // one after the other: they are large
      auto& path = background->BgImageLarge();
      if (!path) continue;
      auto picture = co_await answered<Shared<WWWFile::Result>>([&](auto loaded) {
        WWWFile::LoadFrom_File_or_Location(path->Type(), path->FilePath(), path->Version(), path->Locations(),
                                           WWWFile::OPTION_AUTO_DELETE, WWWFile::ORDER::Foremost, loaded);
      });
      if (picture->Value()->IsSucceed) slides.push_back(picture->Value()->Texture());
    }
    ArrayExtension::Shuffle(slides);
  }
  if (done) done();
}
