#include "tools/demo/names.h"

namespace demo {

namespace {

constexpr std::pair<const char*, const char*> syllables[] = {
    {"라", "ra" },
    {"비", "bi" },
    {"노", "no" },
    {"세", "se" },
    {"루", "ru" },
    {"미", "mi" },
    {"타", "ta" },
    {"오", "o"  },
    {"카", "ka" },
    {"린", "rin"},
    {"벨", "bel"},
    {"도", "do" },
    {"유", "yu" },
    {"하", "ha" },
    {"준", "jun"},
    {"솔", "sol"},
    {"디", "di" },
    {"엘", "el" },
    {"바", "ba" },
    {"넬", "nel"},
    {"모", "mo" },
    {"리", "ri" },
    {"제", "je" },
    {"온", "on" },
};

constexpr std::pair<const char*, const char*> firstWords[] = {
    {"푸른",   "Blue"    },
    {"새벽",   "Dawn"    },
    {"유리",   "Glass"   },
    {"달빛",   "Moonlit" },
    {"종이",   "Paper"   },
    {"여름",   "Summer"  },
    {"네온",   "Neon"    },
    {"조용한", "Quiet"   },
    {"빨간",   "Red"     },
    {"마지막", "Last"    },
    {"하얀",   "White"   },
    {"거꾸로", "Backward"},
};
constexpr std::pair<const char*, const char*> secondWords[] = {
    {"우산",   "Umbrella"},
    {"정거장", "Station" },
    {"파도",   "Waves"   },
    {"편지",   "Letter"  },
    {"고래",   "Whale"   },
    {"지도",   "Map"     },
    {"계단",   "Stairs"  },
    {"불꽃",   "Spark"   },
    {"정원",   "Garden"  },
    {"신호",   "Signal"  },
    {"그림자", "Shadow"  },
};

template <class List>
auto& oneOf(World& world, const List& list) {
  return list[size_t(world.between(0, int(std::size(list)) - 1))];
}

}  // namespace

Name inventName(World& world, int count) {
  Name name;
  for (int i = 0; i < count; i++) {
    auto& [korean, english] = oneOf(world, syllables);
    name.korean += korean;
    name.english += english;
  }
  name.english[0] = char(std::toupper(name.english[0]));
  return name;
}

Name inventTitle(World& world) {
  auto& first = oneOf(world, firstWords);
  auto& second = oneOf(world, secondWords);
  return {fmt::format("{} {}", first.first, second.first), fmt::format("{} {}", first.second, second.second)};
}

int32_t textOf(World& world, const Name& name) { return world.text(name.korean, name.english); }

}  // namespace demo
