/*
 * Gives the chart library and its callers one set of numbers: result codes, cursor states, stream
 * kinds and flags, data layouts, limits, and units of musical and real time. The sign of a result
 * decides between success and error, and the hundreds of an error tell its group, such as -301 to
 * -318 for streams. These are plain numbers, so the compiler doesn't notice one taken from the
 * wrong group.
 */
#pragma once
#include <cstdint>

// The constants of the chart library. A result of 0 or more is an id or success, one of SEQ_WARNING or more a success
// with a remark, a negative one an error. Contexts and sequencers use the same numbers for errors of their own.

inline constexpr int32_t SEQ_VERSION = 100;

inline constexpr int32_t SEQ_OK = 0;
// A warning passes seq_is_ok too, which asks only for 0 or more, so code that cares about the
// remark asks seq_is_warning. An id of 100000 would already read as a warning.
inline constexpr int32_t SEQ_WARNING = 100000;
// Also stands for having no id: SeqContext and SeqSequencer start with it and return to it in
// Close, and being negative it makes their IsOpened false.
inline constexpr int32_t SEQ_INVALID = -1;
inline constexpr int32_t SEQ_FAILED = -1;

inline constexpr int32_t SEQ_ERROR_OPEN_NOT_OPENED = -101;
inline constexpr int32_t SEQ_ERROR_OPEN_ALREADY = -102;

inline constexpr int32_t SEQ_ERROR_CONTEXT_NOT_OPENED = -201;
inline constexpr int32_t SEQ_ERROR_CONTEXT_BAD_ID = -202;
inline constexpr int32_t SEQ_ERROR_CONTEXT_BAD_SUB_ID = -203;
inline constexpr int32_t SEQ_ERROR_CONTEXT_BAD_STREAM = -204;
inline constexpr int32_t SEQ_ERROR_CONTEXT_FULL = -205;
inline constexpr int32_t SEQ_ERROR_CONTEXT_TEMPO_NOT_FOUND = -206;
inline constexpr int32_t SEQ_ERROR_CONTEXT_INTERNAL_ERROR = -299;

// Which call answered decides the reading: -203 is a bad sub id from a context, but
// SEQ_ERROR_SEQUENCER_FULL from a sequencer.
inline constexpr int32_t SEQ_ERROR_SEQUENCER_NOT_OPENED = -201;
inline constexpr int32_t SEQ_ERROR_SEQUENCER_BAD_ID = -202;
inline constexpr int32_t SEQ_ERROR_SEQUENCER_FULL = -203;
inline constexpr int32_t SEQ_ERROR_SEQUENCER_NOT_PLAYING = -205;
inline constexpr int32_t SEQ_ERROR_SEQUENCER_PLAY_ALREADY = -206;
inline constexpr int32_t SEQ_ERROR_SEQUENCER_STOP_ALREADY = -207;
inline constexpr int32_t SEQ_ERROR_SEQUENCER_PAUSE_ALREADY = -208;
inline constexpr int32_t SEQ_ERROR_SEQUENCER_BAD_MAPPER = -209;
inline constexpr int32_t SEQ_ERROR_SEQUENCER_BAD_SUB_ID = -210;
inline constexpr int32_t SEQ_ERROR_SEQUENCER_NOT_SUPPORT_VIEW_EVENT = -211;

inline constexpr int32_t SEQ_ERROR_STREAM_NOT_OPENED = -301;
inline constexpr int32_t SEQ_ERROR_STREAM_BAD_ID = -302;
inline constexpr int32_t SEQ_ERROR_STREAM_FULL = -303;
inline constexpr int32_t SEQ_ERROR_STREAM_NOT_FOUND = -304;
inline constexpr int32_t SEQ_ERROR_STREAM_UNKNOWN_URI = -305;
inline constexpr int32_t SEQ_ERROR_STREAM_BAD_PATH = -306;
inline constexpr int32_t SEQ_ERROR_STREAM_BAD_FORMAT = -307;
inline constexpr int32_t SEQ_ERROR_STREAM_CANNOT_OPEN = -308;
inline constexpr int32_t SEQ_ERROR_STREAM_READ_FAILED = -309;
inline constexpr int32_t SEQ_ERROR_STREAM_WRITE_FAILED = -310;
inline constexpr int32_t SEQ_ERROR_STREAM_SEEK_FAILED = -311;
inline constexpr int32_t SEQ_ERROR_STREAM_TELL_FAILED = -312;
inline constexpr int32_t SEQ_ERROR_STREAM_SIZE_OVER = -313;
inline constexpr int32_t SEQ_ERROR_STREAM_SPEC_OVER = -314;
inline constexpr int32_t SEQ_ERROR_STREAM_BAD_START = -315;
inline constexpr int32_t SEQ_ERROR_STREAM_BAD_SIZE = -316;
inline constexpr int32_t SEQ_ERROR_STREAM_BAD_SEEK = -317;
inline constexpr int32_t SEQ_ERROR_STREAM_BAD_PTR = -318;

inline constexpr int32_t SEQ_ERROR_DATA_BAD_FILE = -401;

inline constexpr int32_t SEQ_ERROR_BACKEND_INVALID_TYPE = -701;
inline constexpr int32_t SEQ_ERROR_BACKEND_FUNC_IS_0 = -702;

inline constexpr int32_t SEQ_ERROR_ARRAY_BAD_ARRAY = -801;
inline constexpr int32_t SEQ_ERROR_ARRAY_BAD_ELEMSIZE = -802;
inline constexpr int32_t SEQ_ERROR_ARRAY_BAD_CAPACITY = -803;
inline constexpr int32_t SEQ_ERROR_ARRAY_INDEX_NEGATIVE = -804;
inline constexpr int32_t SEQ_ERROR_ARRAY_INDEX_OVER = -804;
inline constexpr int32_t SEQ_ERROR_ARRAY_COUNT_OVER = -805;

// SeqSequencer::IsStopped doesn't compare with this value. It takes whatever is neither playing
// nor paused, so a negative answer to the state query counts as stopped too.
inline constexpr int32_t SEQ_STATE_STOP = 0;
inline constexpr int32_t SEQ_STATE_PLAYING = 1;
inline constexpr int32_t SEQ_STATE_PAUSED = 2;

inline constexpr int32_t SEQ_STREAM_TYPE_NONE = -1;
inline constexpr int32_t SEQ_STREAM_TYPE_FILE = 0;
inline constexpr int32_t SEQ_STREAM_TYPE_MEM = 1;
inline constexpr int32_t SEQ_STREAM_TYPE_AASSET = 2;  // a file inside an Android package
inline constexpr int32_t SEQ_STREAM_TYPE_RESERVED_03 = 3;
inline constexpr int32_t SEQ_STREAM_TYPE_MAXNUM = 8;

inline constexpr int32_t SEQ_STREAM_OPTION_NONE = 0;  // flags
// Each flag is a bit of its own, so they combine with |: SAVE and EXTERNAL together give 1 | 4096
// = 4097.
inline constexpr int32_t SEQ_STREAM_OPTION_SAVE = 1;
inline constexpr int32_t SEQ_STREAM_OPTION_WRITE_FREESIZE = 2;
inline constexpr int32_t SEQ_STREAM_OPTION_EXTERNAL = 4096;

inline constexpr int32_t SEQ_STREAM_ORIGIN_SET = 0;
inline constexpr int32_t SEQ_STREAM_ORIGIN_CUR = 1;
inline constexpr int32_t SEQ_STREAM_ORIGIN_END = 2;

// The hundreds hold the major version and the rest the minor one, so 201 is 02_01. The range from
// START to END has a hole from 102 to 199, which a test against its two ends alone lets through.
inline constexpr int32_t SEQ_DATA_LAYOUT_VER_01_00_SEQUENCIAL = 100;
inline constexpr int32_t SEQ_DATA_LAYOUT_VER_01_01_SEQUENCIAL = 101;
inline constexpr int32_t SEQ_DATA_LAYOUT_VER_LAST_SEQUENCIAL = 101;
inline constexpr int32_t SEQ_DATA_LAYOUT_VER_02_00_EDITABLE = 200;
inline constexpr int32_t SEQ_DATA_LAYOUT_VER_02_01_EDITABLE = 201;
inline constexpr int32_t SEQ_DATA_LAYOUT_VER_LAST_EDITABLE = 201;
inline constexpr int32_t SEQ_DATA_LAYOUT_RANGE_START = 100;
inline constexpr int32_t SEQ_DATA_LAYOUT_RANGE_END = 201;

// The largest int32_t, so a size up to it fits the signed streamSize of seq_context_open_advanced.
// The next constant needs all 32 bits and would turn into -1 there.
inline constexpr uint32_t SEQ_STREAM_SIZE_MAX = 2147483647;
inline constexpr uint32_t SEQ_STREAM_SEPC_MAX = 4294967295;
inline constexpr int32_t SEQ_STREAM_PATH_MAXLEN = 256;  // longer paths open too
inline constexpr int32_t SEQ_ARRAY_MINIMUM_CAPACITY = 8;

inline constexpr int32_t SEQ_ERROR_TICK_LENGTH = 384;

// What charts and times are counted in, each as a whole number, a double and a float.

inline constexpr int32_t SEQ_DEFAULT_TICK_PER_BEAT = 48;
inline constexpr double SEQ_DEFAULT_TICK_PER_BEAT_REAL = 48;
inline constexpr float SEQ_DEFAULT_TICK_PER_BEAT_REAL_F = 48;
// Ticks per beat times beats per measure, 48 * 4, so the three change together. At the default 120
// beats a minute a beat lasts 60 / 120 = 0.5 seconds, a measure 2 seconds and a tick 0.5 / 48,
// about 0.0104 seconds. An open chart brings its own figures in SEQInfo and SEQTempo.
inline constexpr int32_t SEQ_DEFAULT_TICK_PER_MEASURE = 192;
inline constexpr double SEQ_DEFAULT_TICK_PER_MEASURE_REAL = 192;
inline constexpr float SEQ_DEFAULT_TICK_PER_MEASURE_REAL_F = 192;
inline constexpr int32_t SEQ_DEFAULT_BEAT_PER_MINUTE = 120;
inline constexpr double SEQ_DEFAULT_BEAT_PER_MINUTE_REAL = 120;
inline constexpr float SEQ_DEFAULT_BEAT_PER_MINUTE_REAL_F = 120;
inline constexpr int32_t SEQ_DEFAULT_BEAT_PER_MEASURE = 4;
inline constexpr double SEQ_DEFAULT_BEAT_PER_MEASURE_REAL = 4;
inline constexpr float SEQ_DEFAULT_BEAT_PER_MEASURE_REAL_F = 4;

inline constexpr int32_t SEQ_TIME_SEC_PER_MINUTE = 60;
inline constexpr double SEQ_TIME_SEC_PER_MINUTE_REAL = 60;
inline constexpr float SEQ_TIME_SEC_PER_MINUTE_REAL_F = 60;
inline constexpr int32_t SEQ_TIME_MS_PER_MINUTE = 60000;
inline constexpr double SEQ_TIME_MS_PER_MINUTE_REAL = 60000;
inline constexpr float SEQ_TIME_MS_PER_MINUTE_REAL_F = 60000;
inline constexpr int32_t SEQ_TIME_MS_PER_SEC = 1000;
inline constexpr double SEQ_TIME_MS_PER_SEC_REAL = 1000;
inline constexpr float SEQ_TIME_MS_PER_SEC_REAL_F = 1000;
// Seconds as whole ten-thousandths: 1.5 becomes 15000. An int32_t reaches about 214748 seconds
// this way, close to 60 hours.
inline constexpr int32_t SEQ_TIME_SEC_TO_INT = 10000;
inline constexpr double SEQ_TIME_SEC_TO_INT_REAL = 10000;
inline constexpr float SEQ_TIME_SEC_TO_INT_REAL_F = 10000;

// The point after the 1 matters: 1 / 60 in whole numbers is 0. The quotient isn't exact in binary,
// so multiplying by it can differ from a division in the last digits.
inline constexpr double SEQ_TIME_MINUTE_PER_SEC_REAL = 1. / 60;
inline constexpr float SEQ_TIME_MINUTE_PER_SEC_REAL_F = 1.f / 60;
inline constexpr double SEQ_TIME_MINUTE_PER_MS_REAL = 1. / 60000;
inline constexpr float SEQ_TIME_MINUTE_PER_MS_REAL_F = 1.f / 60000;
inline constexpr double SEQ_TIME_SEC_PER_MS_REAL = 0.001;
inline constexpr float SEQ_TIME_SEC_PER_MS_REAL_F = 0.001f;
inline constexpr double SEQ_TIME_INT_TO_SEC_REAL = 0.0001;
inline constexpr float SEQ_TIME_INT_TO_SEC_REAL_F = 0.0001f;
