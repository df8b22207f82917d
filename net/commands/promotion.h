#pragma once
#include "net/commands/command.h"
#include "net/ports.h"
#include "net/records.h"

// News, events with boxes, rewards for watching advertisements, notices.
class Promotion : public ICommand {
 public:
  template <class Info = News>
  static Handle getNewsData(LateReply<std::vector<Info>> callback) {
    return send("Promotion", "getNewsData", user(), callback);
  }
  template <class Info = ADInfo>
  static Handle getAdminInfo(LateReply<std::vector<Info>> callback) {  // where advertisements are shown
    return send("Promotion", "getAdminInfo", user(), callback);
  }
  static Handle provideAdminReward(Reply<std::vector<RecentProvide>> callback, ADType type) {
    return send("Promotion", "provideAdminReward", user(type), callback);
  }

  template <class Info = CollectEventInfo>
  static Handle getCollectEventInfo(LateReply<std::optional<Info>> callback, int16_t code) {
    return send("Promotion", "getCollectEventInfo", user(code), callback);
  }
  template <class Info = PlayGotcha>
  static Handle playGotcha(LateReply<std::optional<Info>> callback, int32_t code, CollectEventBoxOpenType type) {
    return send("Promotion", "playGotcha", user(code, type), callback);
  }

  // These two say nothing about the player.
  template <class Info = GameEventInfo>
  static Handle getGMEvent(LateReply<std::optional<Info>> callback) {
    return send("Promotion", "getGMEventInfo", params(NetPorts::ServerNoticeVersion()), callback);
  }
  template <class Notice = UpdateNotice, class Info = UpdateNoticeInfo>
  static Handle getUpdateNoticeData(LateReply<std::optional<Notice>> callback) {  // without a version
    return request("Promotion", "getNoticePopupData", params(), [callback](const Handle& reply) {
      std::optional<Notice> notice;
      if (auto list = read<std::optional<std::vector<Info>>>(reply)) notice.emplace().noticeInfo = *list;
      callback(reply, notice);
    });
  }
};
