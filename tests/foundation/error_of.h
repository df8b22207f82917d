#pragma once
#include "foundation/types.h"

// The kind and text of what `action` throws, "overflow: ERROR: ...", or "" when all goes well.
template <class Action>
std::string ErrorOf(Action&& action) {
  try {
    action();
    return "";
  } catch (const std::overflow_error& e) {
    return std::string("overflow: ") + e.what();
  } catch (const std::out_of_range& e) {
    return std::string("out of range: ") + e.what();
  } catch (const NullArgument& e) {
    return std::string("null argument: ") + e.what();
  } catch (const std::invalid_argument& e) {
    return std::string("invalid argument: ") + e.what();
  } catch (const InvalidOperation& e) {
    return std::string("invalid operation: ") + e.what();
  } catch (const std::exception& e) {
    return std::string("other: ") + e.what();
  }
}
