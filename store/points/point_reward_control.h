#pragma once
#include "data/records/store.h"
#include "foundation/types.h"
#include "net/ports.h"

// Cards for points that purchases bring, and cards to choose from, for points or from a message of the mailbox. The
// server offers the choice with a reply.
class PointRewardControl {
 public:
  class Data {
   public:
    explicit Data(Shared<::PointRewardData> row);
    Shared<::PointRewardData> model;
    Color PointColor;

    int16_t Code() const { return model->code; }
    int32_t PointMaximum() const { return model->pointMaximum; }
    int32_t Description() const { return model->description; }  // code of its text
    int32_t Quantity() const { return model->quantity; }
    int32_t RewardName() const { return model->rewardName; }  // code of its text
    int64_t StartAt() const { return model->timeStartAt.value_or(0); }
    int64_t EndAt() const { return model->timeEndAt.value_or(0); }
    bool IsDisplayed(DateTime now) const;
    int32_t Index() const { return 0; }  // they keep the order of their table
  };
  using List = std::vector<Shared<Data>>;

  static void Open();
  static void Close();
  static Shared<Data> Find(int16_t code);  // null: there is none

  // --- Rewards whose time it is.
  static void UpdateDisplayList();
  static bool IsUpdateDisplayList();  // it has changed since
  static const List& DisplayList();
  static bool CheckDataCode(int16_t code);  // that one is among them
  static void UpdateDisplayList(int16_t menu);
  static const List& DisplayList_CurrentMenu();
  static Shared<Data> FindDisplayCode(int16_t code, int16_t menu);  // null: it isn't shown there
  static Shared<Data> FindDisplayIndex(int32_t index);              // in the current menu; null: none

  // --- The player's points, and the cards to choose from.
  static void SetPointRewardInfo(std::map<int16_t, int32_t> points, NetPorts::TextLists themes,
                                 std::vector<int32_t> grades);
  static const std::map<int16_t, int32_t>& CurrentPoint();  // by the reward's code
  static const NetPorts::TextLists& CurrentTheme();         // empty: there is nothing to choose
  static const std::vector<int32_t>& CardGrade();           // one for each of them
  static void ClearInfo();

  // --- The reward that is claimed next.
  static void SetPointRewardState(bool state, int32_t index, int32_t themeIndex, PaymentCategory, bool message);
  static int32_t rewardIndex();       // in DisplayList; -1: none
  static int32_t rewardThemeIndex();  // in CurrentTheme; -1: none
  static PaymentCategory rewardCategory();

  // --- The message that the choice comes from.
  static void SetPointRewardMessage(bool state, int64_t messageID, bool isLimited);
  static bool MessageState();
  static int64_t MessageID();
  static bool MessageLimited();
};
