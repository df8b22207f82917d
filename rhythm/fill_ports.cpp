#include "app/ports/rhythm.h"
#include "rhythm/seq/seq_context.h"

static const bool isFilled = [] {
  Ports::seq_open = &::seq_open;
  Ports::seq_close = &::seq_close;
  Ports::SeqContext_OpenJni = &SeqContext::OpenJni;
  Ports::SeqContext_CloseJni = &SeqContext::CloseJni;
  return true;
}();
