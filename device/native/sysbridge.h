#pragma once
#include <stdint.h>

// Facts about the device and this build, by number. Plain C. What isn't known here is asked of a provider: the callback
// registered for that type of value. Main thread; a provider runs on its caller's.
//
// 0 or more: it went well. Below 0: a code.

#ifdef __cplusplus
extern "C" {
#endif

#define SYSBRIDGE_VERSION "1.0.0"

enum {
  SYSBRIDGE_OK = 0,
  SYSBRIDGE_WARNING = 100000,
  SYSBRIDGE_INVALID = -1,
  SYSBRIDGE_FAILED = -1,
  SYSBRIDGE_ERROR_OPEN_NOT_OPENED = -101,
  SYSBRIDGE_ERROR_OPEN_ALREADY = -102,
  SYSBRIDGE_ERROR_GET_NOTFOUND = -201,
  SYSBRIDGE_ERROR_GET_INVALID_PARAM = -202
};

enum {
  SYSBRIDGE_KEY_MONOTONIC_TIME,     // unsigned 64-bit: milliseconds
  SYSBRIDGE_KEY_BUNDLE_IDENTIFIER,  // text
  SYSBRIDGE_KEY_BUNDLE_VERSION,     // text
  SYSBRIDGE_KEY_BUNDLE_VERSION_CODE
};

int32_t sysb_open(void);
void sysb_close(void);
uint8_t sysb_is_opened(void);
int32_t sysb_error(void);  // the last one
int32_t sysb_error_clear(void);

int32_t sysb_geti(int32_t key, int32_t* value);
int32_t sysb_getui(int32_t key, uint32_t* value);
int32_t sysb_getl(int32_t key, int64_t* value);
int32_t sysb_getul(int32_t key, uint64_t* value);
int32_t sysb_getf(int32_t key, float* value);
int32_t sysb_getd(int32_t key, double* value);
// The length of the text, which then ends with a zero byte. `bufferSize` itself: it didn't fit.
int32_t sysb_copys(int32_t key, char* buffer, int32_t bufferSize);

typedef int32_t (*SYSBRIDGEgeti)(int32_t key, int32_t* value);
typedef int32_t (*SYSBRIDGEgetui)(int32_t key, uint32_t* value);
typedef int32_t (*SYSBRIDGEgetl)(int32_t key, int64_t* value);
typedef int32_t (*SYSBRIDGEgetul)(int32_t key, uint64_t* value);
typedef int32_t (*SYSBRIDGEgetf)(int32_t key, float* value);
typedef int32_t (*SYSBRIDGEgetd)(int32_t key, double* value);
typedef int32_t (*SYSBRIDGEcopys)(int32_t key, char* buffer, int32_t bufferSize);

int32_t sysb_regist_geti(SYSBRIDGEgeti);
int32_t sysb_regist_getui(SYSBRIDGEgetui);
int32_t sysb_regist_getl(SYSBRIDGEgetl);
int32_t sysb_regist_getul(SYSBRIDGEgetul);
int32_t sysb_regist_getf(SYSBRIDGEgetf);
int32_t sysb_regist_getd(SYSBRIDGEgetd);
int32_t sysb_regist_copys(SYSBRIDGEcopys);

#ifdef __cplusplus
}
#endif
