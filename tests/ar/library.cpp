/*
 * Checks which pictures the tracker's library holds when some downloads are late, missing or
 * damaged. Each case sets its faults on the server, enters the scene until it is done, and
 * compares the codes found in the library.
 */
#include "tests/ar/ar_game.h"

namespace {

// The codes whose pictures are looked for, each with its own picture.
std::string Known() {
  // Reads the codes in the library's own order and, on the way, checks each picture's pixels
  // against its source file and its way back to the code.
  std::string known;
  for (auto& entry : findFirst<PictureTracker>()->library->Entries()) {
    auto& [name, picture, width] = entry->reference;
    if (!std::isdigit(name[0])) continue;  // one of the outside studio
    std::ifstream file(Paths::build() / "demo/ar" / (name + ".png"), std::ios::binary);
    std::string bytes(std::istreambuf_iterator<char>(file), {});
    EXPECT_EQ(Texture::decode(std::as_bytes(std::span(bytes)))->pixels(), picture->pixels()) << name;
    EXPECT_EQ(std::to_string(ARControl::GetTrackedImageCode(picture)), name);
    known += name + " ";
  }
  return known;
}

}  // namespace

TEST(ARLibrary, hasWhatCanBeHad) {
  using Faults = std::vector<std::pair<const char*, const char*>>;
  // In the first case picture 1 is held back longer than picture 2, yet the codes are still
  // expected from 1 to 6. In the last one the scene must finish loading with no such picture at
  // all.
  struct Case {
    const char* what;
    Faults faults;
    const char* known;
  } cases[] = {
      {"in another order",  {{"/content/ar/1.png", "delay 1500"}, {"/content/ar/2.png", "delay 1000"}}, "1 2 3 4 5 6 "},
      {"without the first", {{"/content/ar/1.png", "http 404"}},                                        "2 3 4 5 6 "  },
      {"one is no picture", {{"/content/ar/4.png", "wrong"}},                                           "1 2 3 5 6 "  },
      {"none at all",       {{"/content/ar/", "http 404"}},                                             ""            },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    ARGame game;
    for (auto& [file, fault] : c.faults) game.server.fault(file, fault, 0);
    game.enterWhole();
    EXPECT_EQ(Known(), c.known);
  }
}
