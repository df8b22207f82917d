#pragma once
#include "device/native/plays.h"

// Streams: their decoder fills the queue of their source. They take the engine's lock when they need it.
namespace Mina {

struct StreamPlan {
  int32_t pieces = 0, piecesToStart = 0;
  float secondsOfPiece = 0;
};
int32_t AddStream(VorbisFile::Opened, const StreamPlan&, Lent lent = {});  // its id, or a code
void ReturnLent();                                                         // what no stream reads any more

std::shared_ptr<Decoder> DecoderOf(int32_t id);  // null: it is no stream
void Refill(int32_t id);

// Goes there and then on as before, or plays when `isStart`. Its decoder's lock is taken.
int32_t MoveStream(int32_t id, Decoder&, double seconds, bool isStart);

void DropAll(Play&);  // that waits in its queue; under the engine's lock

}  // namespace Mina
