#pragma once
#include "net/records.h"

// What the game server tells of a battle. SetData reads all fields of a received object, and gives a line for each one
// that is bad; an empty text: all is well.

struct PVPCardInfo {
  int64_t objectID = 0;
  int32_t cardID = 0, grade = 0, level = 0, score = 0;
  std::string SetData(const Json&);
};

struct PVPItemInfo {
  int32_t index = 0;
  int32_t code = 0;  // the server's: 100 to 104
  int32_t level = 0;
  float gauge = 0;
  int32_t status = 0;
  std::string SetData(const Json&);
};

struct PVPPlayerInfo {
  int64_t owner = 0;  // the player's identifier
  std::string nickName;
  int32_t profileImage = 0;
  int32_t special = 0;  // how the name looks
  int32_t win = 0, draw = 0, lose = 0, disconnected = 0;
  int32_t rank = 0;
  float rate = 0;  // 0 to 1
  std::vector<PVPCardInfo> cards;
  std::vector<PVPItemInfo> items;  // the server may leave them out
  std::string SetData(const Json&);
};

struct PVPResultInfo {
  int64_t owner = 0;
  int32_t miss = 0, good = 0, perfect = 0, sperfect = 0;
  int32_t score = 0, bonusScore = 0;
  int64_t time = 0;  // milliseconds
  std::string SetData(const Json&);
};

struct PVPShortUserInfo {  // a place in the season's ranking
  int64_t owner = 0;
  std::string nickName;
  int32_t profileImage = 0, win = 0, draw = 0, lose = 0, rank = 0;
  std::string SetData(const Json&);
};

struct PVPRewardInfo : RecentProvide {
  std::string SetData(const Json&);
};

// A judged note on its way to the server.
struct PVPNoteInfo {
  int32_t no = 0;
  int64_t cardIndex = 0;
  int32_t score = 0;
  float posX = 0, posY = 0, distance = 0;
  int32_t status = 0;  // Note::JUDGEMENT
  int32_t touchID = 0;
  int64_t time = 0;  // of the server, milliseconds
};
