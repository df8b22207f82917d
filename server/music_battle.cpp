#include "server/cipher.h"
#include "server/manifest.h"

namespace standin {

static Handlers musicBattle{[](World& world) {
  world.on("MusicBattle", "startSearch", [](Player&, const Arguments&, Answer& answer) {
    answer.result = Json::Object{
        {"token",       randomText(16)},
        {"matchServer", homeAddress   }
    };
  });
}};

}  // namespace standin
