#pragma once
#include "data/records/event.h"
#include "net/ports.h"

// Tickets for a card out of a set that the server names with a reply.
class EventSelectCardControl {
 public:
  static void SetEventCardInfo(NetPorts::EventCards);
  static const NetPorts::TextLists& CurrentTheme();  // empty: there is nothing to choose
  static const NetPorts::TextLists& CurrentGroup();
  static const std::vector<int32_t>& CardGrade();
  static int32_t RewardCurrentIndex();  // of the present ticket's grade there; -1: none
  static void ClearInfo();

  // The message that the choice comes from.
  static void SetMessage(bool state, int64_t messageID, bool isLimited);
  static bool MessageState();

  // --- What the present ticket allows.
  enum class ColumnType : int32_t {  // what has to be listed for a card
    Default,
    Group,
    Card,
    Theme,
    Artist,
    CardTheme,
    CardArtist,
    ThemeArtist,
    CardThemeArtist,
    Max
  };
  struct GroupViewCode {  // of one group
    std::vector<int32_t> ArtistCode, ThemeCode, CardCode;
    bool IsArtistCode() const { return !ArtistCode.empty(); }
    bool IsThemeCode() const { return !ThemeCode.empty(); }
    bool IsCardCode() const { return !CardCode.empty(); }
  };
  static inline std::map<int32_t, GroupViewCode> DisplayGroupData;  // by the group's code
  static inline ColumnType InitType = ColumnType::Default;
  static inline int32_t ItemCode = -1;             // of that ticket
  static inline int32_t SelectGroupIndex = -1;     // code of the group that the player has chosen
  static inline bool IsBacktoGroupSelect = false;  // he wants another one

  struct Data {
    Shared<EventSelectCardData> model;
    std::string Name() const, Description() const;
  };
  static Shared<Data> Find(int32_t code);  // null: there is no such ticket
};
