#pragma once
#include "tools/demo/music/sound.h"
#include "tools/demo/world.h"

// Sounds and videos of the demo content.
namespace demo {

// Sounds of any name, as Ogg Vorbis. The same score gives the same bytes.
void writeSound(const std::filesystem::path&, const Sound&, int bitsPerSecond = 128'000);
File soundFile(Shared<const Score>);
File previewFile(Shared<const Score>);  // 15 s from its chorus on

// These give the address, as World::image.
// What an artist says at that moment: "clear", "miss".
std::string hum(World&, const std::string& name, int artist, std::string_view moment);

// A video that ends where it began: `turn` goes from 0 to 2 pi, once or several times 3 s. The name ends with .webm or
// .mp4. `artist`: he is heard. `hasBeat`: over a loud drum.
std::string film(World&, const std::string& name, const std::string& description, int width, int height,
                 std::optional<int> artist, std::function<void(double turn, std::span<Color32>)> paint, int turns = 1,
                 bool hasBeat = false);
// One of coloured lights.
std::string loop(World&, const std::string& name, int width, int height, int look, bool isHeard = false);

}  // namespace demo
