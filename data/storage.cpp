/*
 * Gives the four key bases their JSON field: the three integer widths share the name "code"
 * although their members differ, while a text key goes by "codeStr".
 */
#include "data/storage.h"

const JsonFields& IAsset::Fields() {
  static const JsonFields list = jsonFields<IAsset>({
      {"code", &IAsset::code}
  });
  return list;
}
const JsonFields& IAsset32::Fields() {
  static const JsonFields list = jsonFields<IAsset32>({
      {"code", &IAsset32::code32}
  });
  return list;
}
const JsonFields& IAsset64::Fields() {
  static const JsonFields list = jsonFields<IAsset64>({
      {"code", &IAsset64::code64}
  });
  return list;
}
const JsonFields& IAssetStr::Fields() {
  static const JsonFields list = jsonFields<IAssetStr>({
      {"codeStr", &IAssetStr::codeStr}
  });
  return list;
}
