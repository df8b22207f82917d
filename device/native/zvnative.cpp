/*
 * Looks up a text by number through NetPorts and copies it out; an empty one counts as not found.
 */
#include "device/native/zvnative.h"

#include "device/native/copy_text.h"
#include "net/ports.h"

int32_t zvnative_copys(int32_t key, char* buffer, int32_t bufferSize) {
  auto text = NetPorts::KeyFromFile(key, bufferSize);
  return text.empty() ? SYSBRIDGE_ERROR_GET_NOTFOUND : CopyText(text, buffer, bufferSize);
}
