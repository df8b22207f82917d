/*
 * Ties the JSON keys of a space's plan to struct members, one table for each level: the plan lists
 * variants, a variant its pictures, a picture its middle.
 */
#include "data/records/space.h"

const JsonFields& SpacePlan::Place::Fields() {
  static const JsonFields list = jsonFields<Place>({
      {"x", &Place::x},
      {"y", &Place::y},
      {"z", &Place::z}
  });
  return list;
}
const JsonFields& SpacePlan::Picture::Fields() {
  static const JsonFields list = jsonFields<Picture>({
      {"file",   &Picture::file  },
      {"middle", &Picture::middle},
      {"width",  &Picture::width },
      {"height", &Picture::height}
  });
  return list;
}
const JsonFields& SpacePlan::Variant::Fields() {
  static const JsonFields list = jsonFields<Variant>({
      {"from",     &Variant::from    },
      {"pictures", &Variant::pictures}
  });
  return list;
}
// artist is a Place just like a picture's middle, so both take the keys x, y and z.
const JsonFields& SpacePlan::Fields() {
  static const JsonFields list = jsonFields<SpacePlan>({
      {"variants", &SpacePlan::variants},
      {"artist",   &SpacePlan::artist  }
  });
  return list;
}
