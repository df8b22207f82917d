#pragma once
#include <stdint.h>

// The sound engine: decodes Ogg Vorbis, whole or piece by piece, and plays it on the program's output. Plain C, so that
// its callers need nothing else of it. Any thread.
//
// What is loaded is a buffer, what sounds is a play; a stream is both. Both have an id and a key, and neither comes
// again while the program runs. A result below 0 is one of the codes; functions that return a float give it as one.
// Texts come with their length, counting the zero byte. A sound is named by its path, by a "file:" address or, when it
// came with the game, by "jar:" and its path there. Volumes go from 0 to 1, times are seconds.

#ifdef __cplusplus
extern "C" {
#endif

enum {
  MINA_OK = 0,
  MINA_INVALID_ID = -1,
  MINA_FINISHED = -2,
  MINA_STREAMING_WAIT = -11,

  MINA_ERR_INIT_ALREADY = -10001,
  MINA_ERR_INIT_INVALID_DEVICE_ID = -10002,
  MINA_ERR_INIT_EMPTY = -10004,
  MINA_ERR_INIT_FAILED_ALC_OPEN_DEVICE = -10005,
  MINA_ERR_INIT_FAILED_ALC_CREATE_CONTEXT = -10006,

  MINA_ERR_LOAD_BUFFER_FULL = -10101,
  MINA_ERR_LOAD_INVALID_BUFFER = -10102,
  MINA_ERR_LOAD_ALREADY_RELEASED = -10103,
  MINA_ERR_LOAD_AL_NOT_INIT = -10104,

  MINA_ERR_PLAY_FULL = -10201,
  MINA_ERR_PLAY_INVALID_BUFFER = -10202,
  MINA_ERR_PLAY_INVALID_PLAY = -10203,
  MINA_ERR_PLAY_BAD_BUFFER = -10204,
  MINA_ERR_PLAY_NOT_PLAYING = -10205,
  MINA_ERR_PLAY_ALREADY_STOPPED = -10206,
  MINA_ERR_PLAY_TYPE_MISSMATCH = -10207,
  MINA_ERR_PLAY_BAD_CONTEXT = -10208,

  MINA_ERR_STREAMING_NO_SUPPORTED_TELL_CALLBACK = -10302,
  MINA_ERR_STREAMING_NO_SUPPORTED_SEEK_CALLBACK = -10303,
  MINA_ERR_STREAMING_NOT_FOUND_BUFFER = -10304,
  MINA_ERR_STREAMING_INVALID_CALLBACK = -10305,
  MINA_ERR_STREAMING_INVALID_COUNT = -10306,
  MINA_ERR_STREAMING_TOO_MANY_COUNT = -10307,
  MINA_ERR_STREAMING_NOT_STREAMING = -10308,
  MINA_ERR_STREAMING_ALREADY_PLAY = -10309,
  MINA_ERR_STREAMING_NOT_PLAYING = -10310,
  MINA_ERR_STREAMING_LOAD_FAILED = -10311,

  MINA_ERR_IO_ALREADY_INIT = -10601,
  MINA_ERR_IO_NO_INIT = -10602,
  MINA_ERR_IO_TOO_MANY_BUFFERS = -10603,
  MINA_ERR_IO_BUFFER_IS_NULL = -10604,
  MINA_ERR_IO_BUFFER_ALREADY_DESTROYED = -10605,
  MINA_ERR_IO_NOT_FOUND = -10606,
  MINA_ERR_IO_BAD_LOCATION = -10608,
  MINA_ERR_IO_INTERNAL_ERROR = -10609,
  MINA_ERR_IO_NOT_SUPPORT = -10610,
  MINA_ERR_IO_OS_FAILED_START = -10650,

  MINA_ERR_ANDROID_FILE_JNI_IS_NULL = -10650,
  MINA_ERR_ANDROID_FILE_JNI_IS_BAD = -10651,
  MINA_ERR_ANDROID_FILE_CLASS_IS_NULL = -10652,
  MINA_ERR_ANDROID_FILE_METHOD_IS_NULL = -10653,
  MINA_ERR_ANDROID_FILE_AMOBJ_IS_NULL = -10654,
  MINA_ERR_ANDROID_FILE_AM_IS_NULL = -10655,
  MINA_ERR_ANDROID_FILE_FAILED_CONVERT_STR = -10656,
  MINA_ERR_ANDROID_FILE_FAILED_GETLENGTH = -10657,
  MINA_ERR_ANDROID_FILE_FAILED_READ = -10658,

  MINA_ERR_OV_FAIL = -10701
};

enum { MINA_TYPE_NONE, MINA_TYPE_PLAY, MINA_TYPE_STREAMING };

// Streams are decoded in pieces of so many seconds; so many wait at once, and so many are there before it starts.
#define MINA_STREAMING_UNIT_TIME 0.25f
enum { MINA_STREAMING_BUFFER_COUNT = 4, MINA_STREAMING_BUFFER_FORCE_LOAD_COUNT = 2, MINA_STREAMING_MAX_NUM = 32 };

enum {
  MINA_STATE_PLAYING = 101,
  MINA_STATE_PAUSED = 102,
  MINA_STATE_STOPPED = 103,                 // the output was lost; the play keeps its position
  MINA_STATE_STREAMING_BUFFER_EMPTY = 104,  // waits for data
  MINA_STATE_STREAMING_PREPARE = 105
};

typedef struct {
  int32_t pcmSize;  // decoded bytes
  int32_t frequency;
  int32_t channelCount;
  int32_t bitrate;
  float secTimeLength;
  int32_t pcmSizePerSec;
} MINAUDIO_BUFFER_INFO;

typedef struct {
  int32_t streamingBuffers[MINA_STREAMING_MAX_NUM];  // those that wait to be heard, as OpenAL names them
  int8_t streamingBufferCountFixed;                  // as asked for when it was loaded
  int8_t streamingBufferCount;                       // waiting now
  int8_t streamingBufferForceLoadCount;              // before it starts
  int8_t streamingBufferNeedFillCount;               // for the next update
  int8_t streamingBufferLimit;
  int8_t streamingBufferCountDebug;  // entries of streamingBuffers
} MINAUDIO_STREAMING_ADVANCED_INFO;

// The bytes of this stream aren't needed any more. Comes from an update or from mina_terminate.
typedef void (*MINAUDIO_OV_STREAMING_RELEASE_OVBUFFER_CALLBACK)(int32_t playId, void* tag);

// --- The engine. `bufferMax` and `playMax` are how many there can be at once, `frameRate` the seconds between updates.
int32_t mina_init(int32_t bufferMax, int32_t playMax, float frameRate);
int32_t mina_init_advanced(int32_t deviceIdx, int32_t bufferMax, int32_t playMax, float frameRate);
uint8_t mina_is_activated(void);
int32_t mina_terminate(void);  // every buffer and play is gone
int32_t mina_reset(void);      // every play is gone
int32_t mina_restore(void);    // opens the output again after it was taken away

// Streams are refilled and plays that have ended released by each update: of the caller, or of a thread of its own.
// Without a display, sound passes with the steps of the program: there is no such thread then.
int32_t mina_update(float deltaTime);
int32_t mina_update_async(float frameRate);
int32_t mina_update_async_stop(void);
uint8_t mina_is_updating_async(void);
int32_t mina_update_async_start_waiting(void);  // until the thread has begun; MINA_INVALID_ID: there is none
uint8_t mina_is_updating(void);                 // at this very moment
int32_t mina_set_framerate(float frameRate);
float mina_get_async_framerate(void);
int32_t mina_update_lock(uint8_t isLocked);

uint64_t mina_time_ms(void);
void mina_sleep(uint32_t ms);

// --- Output devices, for the main thread. The first one is the system's choice.
int32_t mina_device_info_load(void);
int32_t mina_device_info_close(void);  // forgets the list
int32_t mina_device_get_count(void);
const char* mina_device_get_name(int32_t deviceIdx);  // null: there is none
int32_t mina_device_get_default(void);
const char* mina_device_selected_name(void);  // null: the engine is down
int32_t mina_device_selected_play_limit_mono(void);
int32_t mina_device_selected_play_limit_stereo(void);
int32_t mina_device_get_alc_error(void);
int32_t mina_get_al_error(void);

// --- Loading. The first gives a buffer, which any number of plays can use; the second a play that waits for its start.
int32_t mina_buffer_load_from_ov_oneshot_from_uri(const char* uri, int32_t uriLen);
int32_t mina_buffer_load_from_ov_streaming_from_uri(const char* uri, int32_t uriLen, int32_t streamingBufferCount,
                                                    int32_t streamingBufferForceLoadCount, float streamingSecUnitTime);
// The same from memory. The first two copy what they need; the third reads on until `release`, unless it fails.
int32_t mina_buffer_load(const void* pcm, int32_t size, int32_t format, int32_t frequency);  // AL_FORMAT_...8 or 16
int32_t mina_buffer_load_from_ov_oneshot(const void* ov, int32_t size);
int32_t mina_buffer_load_from_ov_streaming(const void* ov, int32_t size,
                                           MINAUDIO_OV_STREAMING_RELEASE_OVBUFFER_CALLBACK release, void* tag,
                                           int32_t streamingBufferCount, int32_t streamingBufferForceLoadCount,
                                           float streamingSecUnitTime);
int32_t mina_buffer_unique_key(int32_t bufferId);
int32_t mina_get_unique_key(int32_t playId);
const MINAUDIO_BUFFER_INFO* mina_buffer_info(int32_t bufferId);   // null: there is none. Until the next call of this
const MINAUDIO_BUFFER_INFO* mina_streaming_info(int32_t playId);  // thread
int32_t mina_buffer_is_valid(int32_t bufferId, int32_t key);
int32_t mina_is_valid(int32_t playId, int32_t key);
int32_t mina_buffer_release(int32_t bufferId);  // with its plays
int32_t mina_buffer_release_all(void);

// --- Plays.
int32_t mina_play(int32_t bufferId, uint8_t loop, float volume);
int32_t mina_play_advanced(int32_t bufferId, uint8_t loop, float volume, float secOffset, float left_right);
int32_t mina_streaming_play(int32_t playId, uint8_t loop, float volume, float secOffset);
int32_t mina_get_state(int32_t playId);
int32_t mina_stop(int32_t playId);  // and releases it
int32_t mina_pause(int32_t playId);
int32_t mina_resume(int32_t playId);
int32_t mina_volume(int32_t playId, float volume);
float mina_get_volume(int32_t playId);
int32_t mina_set_sec_time(int32_t playId, float sec);
float mina_get_sec_time(int32_t playId);
float mina_get_sec_time_total(int32_t playId);
int32_t mina_set_normalized_time(int32_t playId, float fraction);
float mina_get_normalized_time(int32_t playId);
int32_t mina_set_loop(int32_t playId, uint8_t loop);
int32_t mina_is_loop(int32_t playId);                    // MINA_OK: it does
int32_t mina_panning(int32_t playId, float left_right);  // of mono sounds; 0.5 is the centre
float mina_get_panning(int32_t playId);
int32_t mina_get_play_type(int32_t playId);
int32_t mina_pcm_playid_to_bufferid(int32_t playId);
int32_t mina_set_tag(int32_t playId, const char* tag, int32_t tagLen);
const char* mina_get_tag(int32_t playId);
int32_t mina_get_tag_size(int32_t playId);
int32_t mina_streaming_debug_dump(int32_t playId, MINAUDIO_STREAMING_ADVANCED_INFO*);

int32_t mina_volume_master(float volume);  // of all plays, also of those to come
int32_t mina_get_play_count(void);
int32_t mina_get_play_max(void);
int32_t mina_query_idle_count(void);
int32_t mina_stop_all(void);
int32_t mina_stop_pcm_all(void);
int32_t mina_pause_all(uint8_t isPaused);

#ifdef __cplusplus
}
#endif
