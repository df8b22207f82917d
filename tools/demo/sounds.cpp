#include "content/local_paths.h"
#include "tools/demo/charts.h"
#include "tools/demo/media.h"
#include "tools/demo/music/effects.h"

// The sounds that ship with the game.
namespace demo {

namespace {

using namespace AssetControl;

constexpr std::pair<const char*, const char*> loops[] = {
    {BGM_MAIN,              "screen_lobby"   },
    {BGM_RESULT,            "screen_result"  },
    {BGM_SHOP,              "screen_store"   },
    {BGM_INVENTORY,         "screen_cards"   },
    {BGM_LIVETHEME,         "screen_themes"  },
    {SOUND_AR_MINIGAME_BGM, "screen_minigame"},
};

}  // namespace

void addShippedSounds(World& world) {
  for (auto& [name, score] : effects().sounds)
    if (name.ends_with(".bytes")) world.file("shipped/soundfx/" + name, soundFile(score));
  for (auto [name, score] : loops) {
    auto file = soundFile(scoreOf(score));
    world.file(fmt::format("shipped/bgm/{}", name), file);
    if (name == SOUND_AR_MINIGAME_BGM) world.file(fmt::format("shipped/soundfx/{}", name), file);
  }
  world.file("shipped/sync/sync.a.bytes", soundFile(scoreOf("timing")));
  world.file("shipped/tutorial/tutorial.a.bytes", soundFile(scoreOf("lesson")));
  chart(world, "shipped/sync/sync", syncChart(), "sync.a.bytes");
  chart(world, "shipped/tutorial/tutorial", lessonChart(), "tutorial.a.bytes");
}

}  // namespace demo
