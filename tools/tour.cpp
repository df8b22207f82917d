// tour AREA: walks an area's screens without a window and leaves a picture and a text of each stop in
// build/tours/AREA/.
#include "engine/drive.h"

int main(int count, char** words) try { Tour::run(count == 2 ? words[1] : ""); } catch (const std::exception& e) {
  fmt::print(stderr, "{}\n", e.what());
  return 1;
}
