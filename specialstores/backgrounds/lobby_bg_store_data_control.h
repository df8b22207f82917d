#pragma once
#include "content/types.h"
#include "data/records/store.h"
#include "foundation/term.h"
#include "net/enums.h"

// Offers of backgrounds for the lobby.
class LobbyBgStoreDataControl {
 public:
  static constexpr std::string_view CLASSNAME = "LobbyBgStoreDataControl";

  struct Data {
    Shared<LobbyBgStoreData> model;

    int16_t Code() const { return model->code; }
    int16_t LobbyBgID() const { return model->lobbyBgID; }
    int16_t SellType() const { return model->sellType; }
    std::string SellName() const, Description() const;
    const std::string& Sku() const { return model->sku; }  // empty: not sold for real money
    double Price() const { return model->price.value_or(0); }
    ::PaymentCategory PaymentCategory() const;  // that pays for it
    int16_t StoreMenuID() const { return model->StoreMenuID; }
    bool IsLink() const { return model->isLink.value_or(false); }                       // it leads to its event,
    int16_t EventManagementID() const { return model->eventManagementID.value_or(0); }  // this one
    bool IsNonPurchasable() const { return model->isNonPurchasable.value_or(false); }   // it comes with an event alone
    const std::string& AnalyticsData() const { return model->analyticsData; }

    int64_t StartAt() const { return std::max<int64_t>(model->timeStartAt.value_or(0), 0); }
    int64_t EndAt() const { return model->timeEndAt.value_or(0); }
    Term DisplayTerm() const { return TypeUtility::ToTerm(*model, 0, 0); }
    bool InvalidTime(DateTime now) const { return EndAt() != 0 && DisplayTerm().IsOld(now); }  // the sale is over
  };
  using List = std::vector<Shared<Data>>;

  static void Open();
  static void Close();
  static void UpdateDisplay();                       // for the present time
  static const List& DisplayList();                  // those whose sale has begun, in their order
  static bool IsUpdateDisplayList();                 // the sale of another one has begun since
  static const std::vector<int32_t>& GroupIdList();  // the groups whose artists they show
  static Shared<Data> Find(int16_t code);            // null: there is no such offer
  static Shared<Data> GetStoreData(int32_t bgCode);  // the first offer of that background; null: it isn't sold
  static bool HasNewItem(std::string_view checktime, int16_t menu);  // of that page, since the time of its mark
};
