#pragma once
#include "content/types.h"
#include "data/records/cards.h"

// The badges of prism cards.
class PrismControl {
 public:
  class Data {
   public:
    explicit Data(Shared<PrismData> row);
    Shared<PrismData> data;

    int16_t Code() const { return data->code; }
    const std::string& Locale() const { return data->prismLocale; }
    bool ServerDataUse() const { return data->serverDataUse; }  // its pictures, not those that came with the game
    const Shared<DownloadPath>& PrismImageSmallPath() const;
    const Shared<DownloadPath>& PrismImageLargePath() const;
    int32_t CompareTo(const Data* other) const { return other ? Code() - other->Code() : 1; }

   private:
    mutable Shared<DownloadPath> small_, large_;
  };

  static void Open();
  static void Close();
  static Shared<Data> Find(int16_t code);  // null: there is no such prism
  static Shared<Data> GetData(int16_t code) { return Find(code); }
};
