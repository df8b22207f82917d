#pragma once
#include <unistd.h>

#include <cassert>

// For classes that only the main thread may use: stops the checked build where another one does.
inline void AssertMainThread() {
#ifndef __OPTIMIZE__
  static thread_local const bool isMain = getpid() == gettid();
  assert(isMain);
#endif
}
