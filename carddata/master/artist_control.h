#pragma once
#include "data/records/cards.h"
#include "foundation/types.h"

// The artists on the cards.
class ArtistControl {
 public:
  struct Data {
    Shared<ArtistData> model;

    int32_t Code() const { return model->code32; }
    int16_t Index() const { return model->index; }  // within the group
    std::string Name() const;
    const std::string& ArtistName() const { return model->artistName; }  // for the reports of events
    int16_t ArtistType() const { return model->artistType.value_or(1); }

    bool BonusBirthdayUse() const { return model->bonusBirthdayUse; }  // songs give a bonus around that day
    DateTime BonusBirthday() const;
    DateTime BirthdayAnniversaryDate(DateTime now, DateTime birthday);  // the one in force; DateNone: none is
  };

  static Shared<Data> Find(int32_t code);  // null: there is no such artist
};
