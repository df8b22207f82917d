/*
 * Builds both bounds from dates or milliseconds; a missing one keeps its default, DateNone or
 * DateLast.
 */
#include "foundation/term.h"

#include "foundation/time.h"

Term::Term(DateTime start, DateTime end, int32_t startOffset, int32_t endOffset)
    : clientStartOffsetSeconds_(startOffset), clientEndOffsetSeconds_(endOffset) {
  // A missing bound must not be shifted: DateNone plus 60 seconds would count as a real start in
  // IsValid.
  if (start != DateNone) startAt_ = start + std::chrono::seconds(startOffset);
  if (end != DateNone) endAt_ = end + std::chrono::seconds(endOffset);
}

Term::Term(std::optional<int64_t> startMs, std::optional<int64_t> endMs, int32_t startOffset, int32_t endOffset)
    : clientStartOffsetSeconds_(startOffset), clientEndOffsetSeconds_(endOffset) {
  if (startMs) startAt_ = TimeExtension::MsToDateTime(*startMs) + std::chrono::seconds(startOffset);
  if (endMs) endAt_ = TimeExtension::MsToDateTime(*endMs) + std::chrono::seconds(endOffset);
}
