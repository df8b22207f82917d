#pragma once
#include "foundation/types.h"
#include "net/response_code.h"
#include "store/store_control.h"

// What the files of StoreControl share.
struct StoreState {
  bool isOpened = false;
  StoreControl::Counts special, cardPack, diamond, rhythmPoint, headphone, recommended, limited;
  DateTime limitedCame = DateNone;  // outlives a sign-out

  struct ApiInfo {
    int16_t code;
    StoreControl::Begin begin;
    StoreControl::Check check;
  };
  std::map<std::string, ApiInfo> apiInfo;  // by SKU

  // Tickets that the sign-in settled. The title's reward popup adds them, so the first count from the server, which
  // has them already, goes without.
  std::vector<ConsumableItemCount> settledTickets;

  void Forget() {
    auto came = limitedCame;
    *this = {};
    limitedCame = came;
  }
};
extern StoreState storeState;

inline int32_t ResultOf(const Handle& reply) { return reply->isSucceed() ? ResponseCode::OK : reply->code(); }
void HandOver(ProvideList rewards, const StoreControl::Bought& done);  // registers their cards first
