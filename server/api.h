#pragma once
#include "server/catalogue.h"
#include "server/cipher.h"
#include "server/faults.h"
#include "server/world.h"

// The encrypted commands.
namespace standin {

struct Seen {             // a request; never its values
  std::string what;       // "Store.buyCardPack", or a path
  bool overlaps = false;  // another command was still being answered
  bool resent = false;    // got the stored reply
};

class Api {
 public:
  Api(World& world, Faults& faults, std::vector<Seen>& log, std::string key)
      : world_(world), faults_(faults), log_(log), cipher_{std::move(key)} {}
  HttpReply answer(const HttpRequest&);

 private:
  struct Call {
    std::string command;  // "Store.buyCardPack"
    Json::Array params;
    const HttpRequest& request;
    const std::vector<Form>& forms;  // none when there is no such command
    bool needsToken() const { return !forms.empty() && forms.front().namesPlayer() && params.size() > 1; }
  };
  std::optional<Call> read(const HttpRequest&) const;
  std::string replyTo(const Call&, const std::optional<Fault>&);
  Player* whoAsks(const Call&);  // null for nobody
  int refusal(const Call&, const Player* asks);
  Answer carryOut(const Call&, Player* asks);
  std::string encrypted(const Call&, std::string text, const std::optional<Fault>&) const;

  World& world_;
  Faults& faults_;
  std::vector<Seen>& log_;
  const Cipher cipher_;
  const Catalogue catalogue_ = readCatalogue();
  std::unordered_map<std::string, std::string> replies_;          // by the request's vector and body
  std::map<int64_t, std::deque<std::string>> kept_;               // whose they are, oldest first; 0: nobody's
  const std::shared_ptr<int> running_ = std::make_shared<int>();  // every command holds it until it is answered
};

}  // namespace standin
