/*
 * Finds the chance and price of an enhancement in the row of the card's code and the column of the
 * material's code.
 */
#include "cards/card_intensify_control.h"

#include "cards/rules/enhancement.h"
#include "data/ports.h"

namespace {

// Until Open has run, and again after Close, Find gives none for every pair.
bool isOpened = false;
ContentControl control{"CardIntensifyControl", &CardIntensifyControl::Open, &CardIntensifyControl::Close};

}  // namespace

void CardIntensifyControl::Open() { isOpened = true; }  // the rows serve as they are
void CardIntensifyControl::Close() { isOpened = false; }

int16_t CardIntensifyControl::GetCode(CardGrade grade, int32_t level) { return EnhancementCode(grade, level); }

std::optional<CardIntensifyControl::Item> CardIntensifyControl::Find(int16_t code, int16_t materialCode) {
  using Rows = Storage<int16_t, CardIntensifyData>;
  auto row = isOpened && Rows::IsOpened() ? Rows::Find(code) : nullptr;
  auto column = size_t(materialCode);
  // GetCode gives -1 for an unknown level, so a negative column is turned away here before it is
  // used as an index.
  if (!row || materialCode < 0 || column >= row->price.size()) return std::nullopt;
  return Item{row->chance[column], row->price[column]};
}
