#pragma once
#include "content/types.h"
#include "data/records/event.h"
#include "events/hub/rules/ticket_cards.h"
#include "net/ports.h"

// Tickets for one card out of those that the server names. Their kinds are open while the contents are.
class EventSelectCardControl {
 public:
  struct Data {
    explicit Data(Shared<EventSelectCardData>);
    Shared<EventSelectCardData> model;
    Shared<DownloadPath> ProductImagePath;

    int32_t Code() const { return model->code; }
    std::string Name() const, Description() const;
    bool IsOfType(const CardControl::Data&) const;  // some are for prisms only, some not for them
  };
  static void Open();
  static void Close();
  static Shared<Data> Find(int32_t code);  // null: there is no such ticket

  // --- The present ticket: what came with a reply, until a card is chosen.
  static void SetEventCardInfo(NetPorts::EventCards);
  static void ClearInfo();
  static bool IsOffered();                                            // there is something to choose from
  static int32_t ItemCode();                                          // of its kind
  static const std::vector<int32_t>& CardGrade();                     // of the card
  static int32_t RewardCurrentIndex();                                // of that grade there; -1: none
  static const std::map<int32_t, GroupViewCode>& DisplayGroupData();  // the groups it is for, by their codes
  static ColumnType InitType();
  static std::vector<CardControl::DataList> Cards();  // of the chosen group, by theme

  static int32_t RewardGroupIndex();  // the group's code
  static void SetSelectGroupIndex(int32_t groupCode);
  static bool IsBacktoGroupSelect();  // the player wants another one
  static void SetBacktoGroupSelect(bool);

  // --- The message that it comes from.
  static void SetMessage(bool state, int64_t messageID, bool isLimited);
  static bool MessageState();
  static int64_t MessageID();
  static bool MessageLimited();
};
