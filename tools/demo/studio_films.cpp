#include "content/extra_resources.h"
#include "tools/demo/cast.h"
#include "tools/demo/portraits.h"
#include "tools/demo/studio.h"

namespace demo {

namespace {

int memberOf(int code) {
  using namespace ExtraResourceCodes;
  auto at = std::ranges::find(KORRIMO_AR_VIDEO, code);
  if (at != KORRIMO_AR_VIDEO.end()) return int(at - KORRIMO_AR_VIDEO.begin());
  constexpr int16_t endings[members] = {MemberA, MemberB, MemberC, MemberD, MemberE, MemberF, MemberG};
  for (int member = 0; member < members; member++)
    if (code >= endings[member] && code < endings[member] + 3) return member;
  return code - KORRIMO_AR_VIDEOCALL.front();
}

}  // namespace

std::string studioFilm(World& world, int code) {
  using namespace ExtraResourceCodes;
  bool isCall = code >= KORRIMO_AR_VIDEOCALL.front(), isEnding = !isCall && code >= MemberF;
  bool isLast = isEnding && (code - MemberF) % 3 == 2;  // a signature comes late in it
  int turns = isCall ? 4 : isLast ? 5 : isEnding ? 2 : 3;
  int member = memberOf(code);
  return portraitFilm(world, fmt::format("video/{}.mp4", code),
                      {.width = 270,
                       .height = 480,
                       .artist = artistOf(member),
                       .scene = sceneOf(code),
                       .isFramed = false,
                       .above = isCall ? aboveCaller : 0},
                      turns, !isCall && !isEnding);
}

}  // namespace demo
