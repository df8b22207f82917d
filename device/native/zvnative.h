#pragma once
#include <stdint.h>

// The game's keys, by number. They stand in Data/keys.json, never in code. Plain C.

#ifdef __cplusplus
extern "C" {
#endif

#define ZVNATIVE_VERSION "1.0.1"

enum { ZVNATIVE_KEY_TEXT = 3549345 };  // of the server's cipher and the web pages: 32 characters

int32_t zvnative_copys(int32_t key, char* buffer, int32_t bufferSize);  // answers as sysb_copys

#ifdef __cplusplus
}
#endif
