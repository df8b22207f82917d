// bench AREA: prints how long an area's work takes. It judges nothing.
#include "engine/drive.h"

int main(int count, char** words) try { Bench::run(count == 2 ? words[1] : ""); } catch (const std::exception& e) {
  fmt::print(stderr, "{}\n", e.what());
  return 1;
}
