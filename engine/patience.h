#pragma once
#include <chrono>

namespace engine {

// How long a frame may wait for a job of another thread: not at all. But headless frames pass in no time, and would
// leave every job far behind; there it is long enough for most of them.
std::chrono::milliseconds framePatience();

}  // namespace engine
