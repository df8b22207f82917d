#pragma once
#include "carddata/master/card_control.h"

// Tickets for a card of one's choice.
class SelectCardControl {
 public:
  class Data {
   public:
    explicit Data(Shared<SelectCardData> row);
    Shared<SelectCardData> model;
    CardControl::DataList CardList;  // to choose from

    int32_t Code() const { return model->code32; }
    int16_t Grade() const { return model->grade; }
    int16_t Level() const { return model->level; }
    const std::string& CardData() const { return model->cardData; }  // the kind: "selectTicket", ...
    int64_t StartAt() const { return model->timeStartAt.value_or(0); }
    int64_t EndAt() const { return model->timeEndAt.value_or(0); }
    bool WithinPeriod() const;  // it can be used now
    const Shared<DownloadPath>& ProductImagePath() const;

   private:
    mutable Shared<DownloadPath> image_;
  };

  static void Open();
  static void Close();
  // `code`: of the item that a reward names, 0 for R down to 4 for C. Null: there is no such ticket.
  static Shared<Data> Find(PaymentCategory, int32_t code);
};
