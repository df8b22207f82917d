/*
 * Ties the JSON names of ADInfo to its members; code is listed too, as no base brings it.
 */
#include "data/records/advertising.h"

#include "data/marks.h"

const JsonFields& ADInfo::Fields() {
  static const JsonFields list = jsonFields<ADInfo>({
      {"code",         &ADInfo::code        },
      {"isEnable",     &ADInfo::isEnable    },
      {"dateTime",     &ADInfo::dateTime    },
      {"coolTimeHour", &ADInfo::coolTimeHour}
  });
  return list;
}
