#include "engine/audio.h"

namespace engine {

bool Audio::open(const std::string&) { return false; }
void Audio::close() {}
std::vector<std::string> Audio::devices() { return {}; }
std::vector<int16_t> Audio::rendered() { return {}; }
std::unique_ptr<AudioStream> AudioStream::open(int, int) { return nullptr; }

}  // namespace engine
