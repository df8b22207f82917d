/*
 * Turns the stored rows of background offers into a catalogue and keeps it split by whether each
 * sale has begun. Open collects the offers and the groups of their backgrounds, and UpdateDisplay
 * then parts the offers into displayed and hidden for the present time. The split does not renew
 * itself: IsUpdateDisplayList tells that a hidden offer has begun since, and stays true until
 * UpdateDisplay runs again. Find and GetStoreData search all offers, the hidden ones too.
 */
#include "specialstores/backgrounds/lobby_bg_store_data_control.h"

#include "app/texts/locale.h"
#include "data/ports.h"
#include "data/storage.h"
#include "foundation/log.h"
#include "lobby/backgrounds/lobby_bg_data_control.h"
#include "lobby/backgrounds/my_lobby_control.h"
#include "net/payment_category.h"
#include "net/time_control.h"
#include "stage/game_control.h"
#include "store/products/product_table.h"

namespace {

using Data = LobbyBgStoreDataControl::Data;
using List = LobbyBgStoreDataControl::List;

struct State {
  List offers, displayed, hidden;  // hidden: their sale is still to begin
  std::vector<int32_t> groups;
} state;

const ContentControl control{"LobbyBgStoreDataControl", &LobbyBgStoreDataControl::Open,
                             &LobbyBgStoreDataControl::Close};

bool HasBegun(const Data& offer) { return offer.StartAt() <= TimeControl::CurrentTimeMs(); }

// Takes the first match in the order of the stored rows, not in the order of display.
Shared<Data> First(auto isMeant) {
  auto found = std::ranges::find_if(state.offers, isMeant);
  return found == state.offers.end() ? nullptr : *found;
}

}  // namespace

std::string Data::SellName() const { return model->sellName ? LocaleControl::GetString(*model->sellName) : ""; }
std::string Data::Description() const { return LocaleControl::GetString(model->description); }
::PaymentCategory Data::PaymentCategory() const {
  using enum ::PaymentCategory;
  // A row without a category counts as -1, and a number outside the ranges below falls back to
  // RHYTHM_POINT.
  auto category = ::PaymentCategory(model->paymentCategory.value_or(-1));
  bool isKnown = IsOneOf(category, {
                                       {NONE,                            CARD_PACK_YEAR_2018},
                                       {JUMPUP_TICKET,                   SELECT_GROUP       },
                                       {CARD_PACK_YEAR_2019,             CARD_PACK_YEAR_2030},
                                       {SELECT_ARTIST_CARD_SELECTED,     TIER_POINT         },
                                       {LIMITED_CARD_SELECT,             EVENT_SELECT_CARD  },
                                       {LIMITED_PRISM_CARD_PACK_PREMIUM, MAX                }
  });
  return isKnown ? category : RHYTHM_POINT;
}

void LobbyBgStoreDataControl::Open() {
  // Starting from an empty state keeps a second Open from doubling the offers.
  Close();
  for (auto row : Storage<int16_t, LobbyBgStoreData>::Values()) {
    if (!IsForThisDevice(*row)) continue;
    auto background = LobbyBgDataControl::Find(row->lobbyBgID);
    if (!background) {
      DebugX::LogWarning("offer {0} is left out: there is no background {1}", row->code, row->lobbyBgID);
      continue;
    }
    state.offers.push_back(std::make_shared<Data>(row));
    if (!std::ranges::count(state.groups, background->GroupID())) state.groups.push_back(background->GroupID());
  }
  // This only raises the mark, for a begun offer that is reported as new; nothing here lowers it.
  if (std::ranges::any_of(state.offers,
                          [](auto& offer) { return HasBegun(*offer) && MyLobbyControl::GetNewItem(offer->Code()); }))
    GameControl::MyLobbyNewMark = true;
  UpdateDisplay();
}
void LobbyBgStoreDataControl::Close() { state = {}; }

void LobbyBgStoreDataControl::UpdateDisplay() {
  state.displayed.clear(), state.hidden.clear();
  // Only the start counts, so an offer whose sale has ended stays displayed. A missing start reads
  // as 0 and has begun at once.
  for (auto& offer : state.offers) (HasBegun(*offer) ? state.displayed : state.hidden).push_back(offer);
  // Equal indexes keep the order of the rows: A, B, C with 2, 1, 2 are shown as B, A, C.
  std::ranges::stable_sort(state.displayed, {}, [](auto& offer) { return offer->model->orderIndex; });
}
const List& LobbyBgStoreDataControl::DisplayList() { return state.displayed; }
bool LobbyBgStoreDataControl::IsUpdateDisplayList() {
  return std::ranges::any_of(state.hidden, [](auto& offer) { return HasBegun(*offer); });
}
const std::vector<int32_t>& LobbyBgStoreDataControl::GroupIdList() { return state.groups; }

Shared<Data> LobbyBgStoreDataControl::Find(int16_t code) {
  return First([code](auto& offer) { return offer->Code() == code; });
}
Shared<Data> LobbyBgStoreDataControl::GetStoreData(int32_t background) {
  return First([background](auto& offer) { return offer->LobbyBgID() == background; });
}
bool LobbyBgStoreDataControl::HasNewItem(std::string_view checktime, int16_t menu) {
  auto since = ParseStamp(checktime), now = TimeControl::CurrentTime();
  return std::ranges::any_of(state.displayed, [&](auto& offer) {
    auto start = offer->DisplayTerm().StartAt();
    // With a mark of 12:00, a start at 12:00 is old, and one at 12:01 is new as soon as that time
    // has come.
    return offer->StoreMenuID() == menu && start <= now && start > since;
  });
}
