#pragma once
#include "data/records/lobby.h"

// News that come again each year. Nobody opens them yet: their table isn't among those that are loaded.
class ExtraNewsControl {
 public:
  class Data {
   public:
    explicit Data(Shared<ExtraNewsData> row);

    int16_t Code() const { return model_->code; }
    Language TargetLanguage() const { return model_->targetLanguage; }
    const std::string& ImageUrl() const { return model_->image; }
    const std::string& Uri() const { return uri_; }
    void SetUri(std::string uri) { uri_ = std::move(uri); }

    const Term& DisplayTerm() const { return displayTerm_; }
    void SetYear(DateTime now);  // moves its time into the present year; throws for a day that this year lacks
    bool IsDisplayed(DateTime now) const { return displayTerm_.Contains(now); }

   private:
    Shared<ExtraNewsData> model_;
    std::string uri_;
    Term displayTerm_;
  };

  static void Open();
  static void Close();
  static Shared<Data> Find(int16_t code);  // null: unknown
  static Shared<Data> GetExtraNews();      // for the player's language, now; null: none
};
