#pragma once
#include "net/handler.h"
#include "net/observer.h"

// The one road to the game server: requests wait in a queue and are sent one at a time. The commands in net/commands/
// use it; a screen calls those.
class Client {
 public:
  using NetworkHandler = ::NetworkHandler;

  static Handle request(NetworkHandler::Request);
  static Handle requestFront(NetworkHandler::Request);  // ahead of all that wait
  static Handle requestRetry(const Handle&);            // ahead, too; gives the handle that goes out
  static void stopAll();                                // drops every request: none of their callbacks is called
  static void pause(bool paused);                       // holds the queue; what is in flight still ends
  static bool isPaused();
  static bool isIdle();  // nothing is in flight and nothing waits

  // What each request carries.
  static inline std::string endpoint;      // from the manifest; "error" or "except" when there is none
  static inline bool isEncrypted = true;   // requests
  static inline bool isDecrypted = false;  // replies; from the manifest
  static constexpr int32_t apiVersion = 8;
  static int32_t assetVersion();  // of the content; kept on the device
  static void setAssetVersion(int32_t);

  // Who plays. The token in force is replaced only when the server has been told so (Account::ApplyAccessToken).
  static int64_t userObjectID();  // 0: nobody; kept on the device
  static void setUserObjectID(int64_t);
  static bool IsExistUserObjectID() { return userObjectID() > 0; }
  static inline std::string accessToken, accessTokenNext;
  static inline bool isRefreshAccessToken = false;  // a replacement is owed

  // What the server told along the way.
  static inline int32_t sessionID = 0;  // number of the stage being played
  static inline int16_t starNoteCount = 0;
  static inline bool isNewMessage = false, exceedMaxCardInventory = false, isComebackAttendance = false;
  static inline int32_t diamondPaid = 0, diamondFree = 0;
  static inline int32_t selectCardCode = -1;

  static inline ClientObserver<std::string, Json::Array> invokeListener;  // pushes, by name
  static inline ClientObserverSimple<Handle> exceptionHandler;            // requests that failed

  // How a request leaves the program. Tests put a server of their own in its place.
  static inline Delegate<std::shared_ptr<WebRequest>(WebRequest::Ask)> transfer = &WebRequest::send;

  static std::string randomString(int size);  // A to Z

 private:
  static void Work();
  static Task TransactionPoll(int generation);
  static Task Transact(Handle);
  static bool Send(NetworkHandler&);
};
