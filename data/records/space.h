#pragma once
#include "foundation/record.h"

// What "park.json" in a space's bundle says: where its pictures stand. They lie beside it.
struct SpacePlan {
  struct Place {
    float x = 0, y = 0, z = 0;
    static const JsonFields& Fields();
  };
  struct Picture {
    std::string file;
    Place middle;
    float width = 0, height = 0;
    static const JsonFields& Fields();
  };
  struct Variant {
    int32_t from = 0;  // the hour
    std::vector<Picture> pictures;
    static const JsonFields& Fields();
  };
  std::vector<Variant> variants;
  Place artist;
  static const JsonFields& Fields();
};
