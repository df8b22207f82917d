/*
 * Open turns the table rows into steps and files each under one of two ladders, sorted by level.
 * SetAchievement then places the player on both ladders by step code, and SetNextLevel moves one
 * of them up. The getters read that shared position, so it has meaning only after both Open and
 * SetAchievement have run.
 */
#include "carddata/master/collection_achievement_control.h"

#include "app/texts/locale.h"
#include "carddata/master/table_rows.h"
#include "cards/book/card_book_control.h"
#include "foundation/event_bus.h"
#include "foundation/log.h"

using Achievement = CollectionAchievementDataControl::Data;

namespace {

TableRows<int16_t, CollectionAchievementData, Achievement> rows;

struct Ladder {
  std::vector<Shared<Achievement>> steps;
  size_t current = 0;
  bool isAllClear = false;

  void Find(int16_t code) {
    auto found = std::ranges::find(steps, code, [](auto& step) { return step->Code(); });
    isAllClear = found == steps.end();
    // A code that no step has counts as all claimed, and the position rests on the last step:
    // index 4 of 5 steps. For an empty ladder the max makes this 1 - 1 = 0 instead of wrapping
    // below zero.
    current = isAllClear ? std::max<size_t>(steps.size(), 1) - 1 : size_t(found - steps.begin());
  }
  void Next() {
    // With 3 steps, index 1 moves to 2; the next call leaves it at 2 and sets only the flag.
    if (current + 1 < steps.size())
      ++current;
    else
      isAllClear = true;
  }
};
std::array<Ladder, 2> ladders;
int32_t buffBonus = 0;

ContentControl control{"CollectionAchievementDataControl", &CollectionAchievementDataControl::Open,
                       &CollectionAchievementDataControl::Close};

Ladder* LadderOf(int16_t type) { return type == 0 || type == 1 ? &ladders[size_t(type)] : nullptr; }

}  // namespace

std::string CollectionAchievementDataControl::Data::MissionLocale() const {
  return LocaleControl::GetString(model->missionLocale);
}

void CollectionAchievementDataControl::Open() {
  Close();
  rows.Open([](auto& row) {
    auto step = std::make_shared<Data>(row);
    if (auto ladder = LadderOf(step->CollectionPointType()))
      ladder->steps.push_back(step);
    else
      DebugX::LogError("collection TYPE ERROR");
    // A step of an unknown type is still returned to the table, though it stands on no ladder.
    return step;
  });
  // The getters index by position, so the order must follow the level; steps of equal level keep
  // the order in which they were added.
  for (auto& ladder : ladders) std::ranges::stable_sort(ladder.steps, {}, [](auto& step) { return step->Level(); });
}
void CollectionAchievementDataControl::Close() {
  rows.Close();
  for (auto& ladder : ladders) ladder.steps.clear(), ladder.isAllClear = false;
}

Shared<Achievement> CollectionAchievementDataControl::Find(int16_t code) { return rows.Find(code); }
const std::vector<Shared<Achievement>>& CollectionAchievementDataControl::Ladder(TYPE type) {
  // Gives an unknown type something lasting to refer to, as the result is a reference.
  static const std::vector<Shared<Achievement>> none;
  auto ladder = LadderOf(int16_t(type));
  return ladder ? ladder->steps : none;
}

Shared<Achievement> CollectionAchievementDataControl::CurrentLevel(TYPE type) {
  auto ladder = LadderOf(int16_t(type));
  // The bound matters for an empty ladder, where the position is 0 but there is no step.
  return ladder && ladder->current < ladder->steps.size() ? ladder->steps[ladder->current] : nullptr;
}
int32_t CollectionAchievementDataControl::CurrentIndex(TYPE type) {
  auto ladder = LadderOf(int16_t(type));
  return ladder ? int32_t(ladder->current) : 0;
}
bool CollectionAchievementDataControl::AllClear(TYPE type) {
  auto ladder = LadderOf(int16_t(type));
  return ladder && ladder->isAllClear;
}

// Needs the steps of Open: on an empty ladder no code is found, and the ladder would count as all
// clear.
void CollectionAchievementDataControl::SetAchievement(int16_t cardCode, int16_t themeCode, int32_t userBuff) {
  ladders[size_t(TYPE::CARD)].Find(cardCode);
  ladders[size_t(TYPE::THEME)].Find(themeCode);
  buffBonus = userBuff;
}
void CollectionAchievementDataControl::SetNextLevel(TYPE type) {
  if (auto ladder = LadderOf(int16_t(type))) ladder->Next();
  // The ladder has moved by now, so the mark check and the listeners run with the new position in
  // place.
  CardBookControl::CheckCollectionNewMark();
  BroadcastTunnel<std::string, bool>::Notify(EventKeys::CardBookCollection, true);
}
int32_t CollectionAchievementDataControl::CardBookThemeBuffBonusScore() { return buffBonus; }
