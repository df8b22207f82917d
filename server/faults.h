#pragma once
#include "foundation/json.h"
#include "server/http.h"

// What goes wrong on purpose.
namespace standin {

// lost       carried out, but the connection closes without an answer
// refused    closes before anything is carried out
// hang       no answer
// delay N    a late one, after N ms of the engine's clock
// code N     this result code; then perhaps {"result":..., "invoke":[...]}
// http N     this error status; then perhaps its body
// garble W   a spoilt reply: base64, key, json, null or empty
// cut N      closes after N bytes of the body
// norange    the whole file, whatever range is asked for
// slow N     N bytes a second
// wrong      some bytes are others
// expire     the tokens of the player who asks end before that; with a number, those of that player
struct Fault {
  std::string match;  // "Store.buyCardPack", or how a path begins: "/content/packs", "/api"
  std::string kind, detail;
  int64_t number = 0;
  int times = 1;  // 0: always

  bool isCarriedOut() const { return kind != "refused" && kind != "http"; }
  void spoil(HttpReply&) const;  // the ways of the transport
};

class Faults {
 public:
  // The kind with its detail, "code -6004". Throws std::invalid_argument for one that doesn't exist.
  void add(std::string match, std::string_view kind, int times);
  void clear() { all_.clear(); }
  // The first that fits; one that was the last of its times is forgotten.
  std::optional<Fault> next(std::string_view path, std::string_view command = "");

 private:
  std::deque<Fault> all_;
};

}  // namespace standin
