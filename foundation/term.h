#pragma once
#include "foundation/format.h"
#include "foundation/types.h"

// When something is for sale, on show or open to play. Both bounds are inside.
class Term {
 public:
  Term() = default;  // the whole of time
  // DateNone: no such bound. The offsets, in seconds, move the bounds that there are.
  Term(DateTime start, DateTime end, int32_t startOffset, int32_t endOffset);
  // Milliseconds of the server's clock; nothing: no such bound. 0 is one.
  Term(std::optional<int64_t> startMs, std::optional<int64_t> endMs, int32_t startOffset, int32_t endOffset);
  void Set(auto start, auto end, int32_t startOffset, int32_t endOffset) {
    *this = {start, end, startOffset, endOffset};
  }

  DateTime StartAt() const { return startAt_; }
  DateTime EndAt() const { return endAt_; }
  int32_t ClientStartOffsetMinute() const { return clientStartOffsetSeconds_; }  // in seconds, whatever the name says
  int32_t ClientEndOffsetMinute() const { return clientEndOffsetSeconds_; }

  bool IsFuture(DateTime now) const { return now < startAt_; }
  bool IsOld(DateTime now) const { return endAt_ < now; }
  bool Contains(DateTime now) const { return !IsFuture(now) && !IsOld(now); }
  bool IsValid() const { return startAt_ != DateNone || endAt_ != DateLast; }  // has a bound
  std::string ToString() const { return Text::Format("{{startAt:{0}, endAt:{1}}}", startAt_, endAt_); }

 private:
  DateTime startAt_ = DateNone, endAt_ = DateLast;
  int32_t clientStartOffsetSeconds_ = 0, clientEndOffsetSeconds_ = 0;
};

struct ITiming {                                  // base of the records that have such a time
  std::optional<int64_t> timeStartAt, timeEndAt;  // milliseconds of the server's clock
};

namespace TypeUtility {
inline Term ToTerm(const ITiming& record, int32_t startOffset, int32_t endOffset) {
  return {record.timeStartAt, record.timeEndAt, startOffset, endOffset};
}
}  // namespace TypeUtility
