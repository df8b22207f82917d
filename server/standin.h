#pragma once
#include "server/api.h"
#include "server/login_queue.h"
#include "server/manifest.h"
#include "server/quarv_account.h"

// The stand-in for the game server: manifest, commands and files, on this machine alone. Tests start one each:
//
//   standin::Server server;
//   mapAddress(standin::homeAddress, server.address());
//   server.fault("Store.buyCardPack", "lost");
namespace standin {

struct Options {
  int port = 0;                     // 0: any free one
  std::filesystem::path content{};  // the folder of what is downloaded; without one there is nothing
  std::filesystem::path players{};  // the file that keeps them; without one they live in memory
};

class Server {
 public:
  explicit Server(const Options& = {});
  std::string address() const;  // "http://127.0.0.1:40001"

  void fault(const std::string& match, std::string_view kind, int times = 1);  // see faults.h
  void mend();                                                                 // no fault is left
  void on(const std::string& group, const std::string& method, World::Handler);
  std::vector<Seen> log();

  // Players, settings and all else belong to the server's thread: this runs there, and waits.
  void run(const std::function<void(World&)>&);
  std::string mailedCode();  // of the newest mail

 private:
  HttpReply answer(const HttpRequest&);
  HttpReply file(const HttpRequest&, bool takesRanges);
  HttpReply control(const HttpRequest&);

  World world_;
  Faults faults_;
  std::vector<Seen> log_;
  LoginQueue loginQueue_;
  QuarvService quarvService_;
  Api api_;
  Http http_;
};

}  // namespace standin
