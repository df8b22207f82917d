/*
 * Opens charts from a stream id, a file, a URI or memory, and looks up events by lane. Each opener
 * closes the former chart, makes one library call and hands the answer to Opened, together with
 * the call as text for the error message. So a failed opening doesn't bring the former chart back.
 */
#include "rhythm/seq/seq_context.h"

#include "foundation/native_string.h"

namespace SEQ {

namespace {

struct NativeText {
  explicit NativeText(const std::string& text) : bytes(NativeStringConverter::ToNativeMBCS(text, length)) {}
  NativeText(const NativeText&) = delete;
  ~NativeText() { NativeStringConverter::FreeNativeStr(bytes); }

  // Has to stay declared before bytes: members are initialised in this order, and the other way
  // round the = 0 would overwrite the length that ToNativeMBCS stores here.
  int32_t length = 0;
  char* bytes;
};

}  // namespace

Shared<SeqContext> SeqContext::Link(int32_t contextId) {
  if (contextId < 0) return {};
  auto context = std::make_shared<SeqContext>();
  context->ContextId = contextId;
  return context;
}

void SeqContext::Open(int32_t streamId) {
  Close();
  Opened(seq_context_open_from_stream(streamId), fmt::format("seq.seq_context_open({})", streamId));
}

void SeqContext::Open(const std::string& path) {
  Close();
  NativeText native(path);
  Opened(seq_context_open_from_file(native.length, native.bytes),
         fmt::format("seq.seq_context_open_from_file({}, {})", native.length, path));
}

void SeqContext::OpenFromUri(const std::string& uri) {
  Close();
  NativeText native(uri);
  Opened(seq_context_open_from_uri(native.length, native.bytes),
         fmt::format("seq.seq_context_open_from_uri({}, {})", native.length, uri));
}

void SeqContext::OpenFromMemory(std::span<const uint8_t> bytes) {
  Close();
  const void* address = bytes.empty() ? nullptr : bytes.data();
  constexpr int32_t type = SEQ_STREAM_TYPE_MEM, option = SEQ_STREAM_OPTION_EXTERNAL;
  auto size = int32_t(bytes.size());
  // The message shows only the low 32 bits of the address; the library gets the whole pointer.
  Opened(seq_context_open_advanced(type, option, 0, size, 0, address),
         fmt::format("seq.seq_context_open_advanced({}, {}, 0, {}, {})", type, option, size,
                     int32_t(reinterpret_cast<intptr_t>(address))));
}

void SeqContext::Opened(int32_t contextId, const std::string& call) {
  // Stored before the check, so after a throw the error code can still be read here, and Close,
  // seeing a negative id, leaves the library alone.
  ContextId = contextId;
  if (!IsOpened()) throw std::runtime_error(fmt::format("{} = {}", call, contextId));
}

void SeqContext::Close() {
  if (IsOpened()) seq_context_close(ContextId);
  ContextId = SEQ_INVALID;
}

const SEQEvent* SeqContext::GetEventFromChannel(int32_t channelId, int32_t indexInChannel) const {
  if (indexInChannel < 0) return nullptr;
  auto* channel = GetChannel(channelId);
  return channel && indexInChannel < channel->eventCount ? channel->events[indexInChannel] : nullptr;
}

}  // namespace SEQ
