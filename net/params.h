#pragma once
#include "foundation/record.h"

// A command's arguments as they travel in "params".

template <class T>
Json ParamOf(const T& value) {
  if constexpr (std::is_enum_v<T>)
    return std::underlying_type_t<T>(value);
  else
    return value;
}
template <class T>
Json ParamOf(const std::vector<T>& list) {  // one text: "[1,2]"
  return toText(list);
}
template <class T>
Json ParamOf(const std::optional<T>& value) {
  return value ? ParamOf(*value) : Json();
}
