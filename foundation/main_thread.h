#pragma once
#include <unistd.h>

#include <cassert>

inline bool IsMainThread() {
  static thread_local const bool isMain = getpid() == gettid();
  return isMain;
}

// For classes that only the main thread may use: stops the checked build where another one does.
inline void AssertMainThread() {
#ifndef __OPTIMIZE__
  assert(IsMainThread());
#endif
}
