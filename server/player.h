#pragma once
#include "server/quarv_account.h"

// Who plays on this server.
namespace standin {

using Pushes = std::vector<std::pair<std::string, Json::Array>>;  // names and parameters

// A way into an account: a name with a password, or somebody's account at another service. Of the secrets only digests
// are kept.
struct SignIn {
  static constexpr int64_t password = -1;  // else the other service's channel
  int64_t channel = password;
  std::string name{}, secret{};  // with a password; of other services the secret tells the account
  static const JsonFields& Fields();
};

struct Player {
  int64_t objectID = 0;
  std::string nickname;  // empty until the account is made
  int64_t createdAt = 0;
  std::vector<SignIn> signIns;  // the newest is the last; its first use ends the others
  Json user = Json::Object{};   // the player's record as the client reads it: currencies, language and the rest
  Json state = Json::Object{};  // one object for each area of the game: state["cards"]
  static const JsonFields& Fields();

  Json::Array& list(std::string_view area, std::string_view name);  // state[area][name]; empty at first
  void give(int64_t paymentCategory, int64_t quantity);             // currencies; others are their handler's

  // Not kept over a restart: each start signs in anew.
  std::optional<std::pair<std::string, std::string>> nextSignIn;  // name and password that begin when confirmed
  struct Token {
    std::string text;
    bool ended = false;
    bool isReplaced = false;  // another device has signed in
  };
  std::deque<Token> tokens;  // the newest is the last
  Pushes pushes;             // for the next reply
  std::string newToken();
  void endTokens();
  void endOldTokens();
  void replaceTokens();
};

int64_t numberOf(const Json&, int64_t otherwise = 0);
double realOf(const Json&);  // of any number

// The element with that "objectID"; null when absent.
Json* withID(Json::Array&, int64_t objectID);

class Players {
 public:
  explicit Players(std::filesystem::path);  // without a file they live in memory

  Player& add(int64_t objectID = 0);  // 0: a new number
  void remove(int64_t objectID) { all_.erase(objectID); }
  Player* find(int64_t objectID);  // null when absent, as below
  Player* find(const std::function<bool(const Player&)>&);
  Player* named(std::string_view nickname);
  std::vector<Player*> all();
  Player* holderOf(std::string_view token);  // ended or not

  int64_t nextNumber() { return ++lastNumber_; }  // for plays, purchases, cards, ...
  void save();                                    // when something has changed

  std::vector<QuarvAccount> quarvAccounts;

 private:
  std::shared_ptr<std::FILE> lock() const;

  const std::filesystem::path file_;
  std::shared_ptr<std::FILE> lock_;  // on the file; only its holder writes it
  std::map<int64_t, Player> all_;
  int64_t lastNumber_ = 1000;
  std::string saved_;
};

}  // namespace standin
