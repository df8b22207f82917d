#pragma once
#include "device/native/sysbridge.h"
#include "engine/std.h"

// As sysb_copys answers.
inline int32_t CopyText(std::string_view text, char* buffer, int32_t bufferSize) {
  if (!buffer || bufferSize <= 0) return SYSBRIDGE_ERROR_GET_INVALID_PARAM;
  if (text.size() >= size_t(bufferSize)) return bufferSize;
  std::ranges::copy(text, buffer);
  buffer[text.size()] = 0;
  return int32_t(text.size());
}
