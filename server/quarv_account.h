#pragma once
#include "net/key_vault.h"
#include "server/http.h"
#include "server/words.h"

namespace standin {

class World;

// An account with the maker of the game: a way to sign in that all of its games share. Of secrets only digests are
// kept.
struct QuarvAccount {
  struct Token {
    std::string digest;
    bool renews = false;  // a refresh token, else an access token
    int64_t endsAt = 0;   // Unix milliseconds
    int64_t signIn = 0;   // one number for all tokens that follow from a sign-in: those of a device
    static const JsonFields& Fields();
  };

  bool isDev = false;  // of the developers' address, which has accounts of its own
  std::string id, password;
  int32_t step = 0;   // 0: there is no address yet; 1: it isn't confirmed; 2: complete
  std::string email;  // in small letters
  std::string code;   // that confirms it
  int64_t codeEndsAt = 0;
  std::string resetCode;  // gives it a new password, once
  std::string birthYear;
  int32_t gender = 0;
  bool mailing = false;
  std::vector<Token> tokens;  // the newest is the last
  static const JsonFields& Fields();
};

// Who is there from the start, all with the password "stage2024": "stage0", "stage1" and "stage2" at these steps, and
// the player "Old fan", a member of the game server as "member@example.com".
void addFirstAccounts(World&);

// The service at /account and, for developers, at /account-dev, with the mail that it would send.
class QuarvService {
 public:
  struct Mail {
    std::string to;
    Words subject, text;  // both languages: who asks for a mail doesn't say which one he reads
    std::string code;     // what the player types, or an address
  };

  HttpReply answer(World&, const HttpRequest&);
  void endTokens(World&, const HttpRequest&);  // where tokens are renewed, those that renew; elsewhere the others
  std::string mailPage(Language) const;
  const std::deque<Mail>& mails() const { return mails_; }  // the newest first

 private:
  const std::string authorization_ =
      KeyVault::QuarvAccountAPIInfo().apiHeader;  // read before the server's thread begins
  std::deque<Mail> mails_;
};

}  // namespace standin
