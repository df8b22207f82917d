/*
 * Holds the rows of the world record table in memory and answers which season runs, which have run
 * lately and what a row rewards. Open fills one shared list from the table and Close empties it,
 * so before Open and after Close the lookups find nothing. Several rows can share a season code,
 * so the lookups walk the list from its front and let the first match stand for the season.
 */
#include "music/world_record_control.h"

#include "app/texts/date_text.h"
#include "app/texts/locale.h"
#include "content/extra_resources.h"
#include "data/ports.h"
#include "foundation/time.h"
#include "net/time_control.h"

namespace {

std::vector<Shared<WorldRecordControl::Data>> rows;  // in the order of the table, which decides between two seasons

DateTime ToDate(std::optional<int64_t> ms) { return ms ? TimeExtension::MsToDateTime(*ms) : DateNone; }

// Moves a date back by whole calendar years. 29 February 2024 less one year isn't a valid day, so
// it becomes 28 February 2023.
DateTime YearsBefore(DateTime date, int years) {
  using namespace std::chrono;
  year_month_day day{year(date.Year() - years), month(unsigned(date.Month())), std::chrono::day(unsigned(date.Day()))};
  if (!day.ok()) day = day.year() / day.month() / last;  // 29 February
  // What the date has beyond its midnight is added again, so the time of day survives.
  return DateTime(int(day.year()), int(unsigned(day.month())), int(unsigned(day.day()))) + (date - date.Date());
}

const ContentControl control{"WorldRecordControl", &WorldRecordControl::Open, &WorldRecordControl::Close};

}  // namespace

// A place beyond the end throws, since at() checks it; only a place without an icon gives null.
Shared<DownloadPath> WorldRecordControl::Data::Icon(size_t place) const {
  auto icon = model->icon.at(place);
  return icon ? ExtraResourceControl::FindPath(*icon) : nullptr;
}
int32_t WorldRecordControl::Data::RewardCount() const {
  return int32_t(std::ranges::count_if(model->icon, [](auto& icon) { return icon.has_value(); }));
}
DateTime WorldRecordControl::Data::StartAt() const { return ToDate(model->timeStartAt); }
DateTime WorldRecordControl::Data::EndAt() const { return ToDate(model->timeEndAt); }

std::string WorldRecordControl::Data::PeriodText() const {
  auto pattern = LocaleControl::GetString(100102005);
  auto text = [&](DateTime date) { return date == DateNone ? "" : DateText(date, pattern); };
  return Text::Format(LocaleControl::GetString(100102004), text(StartAt()), text(EndAt()));
}

void WorldRecordControl::Open() {
  // Without this a second Open would append every row again.
  Close();
  for (auto row : Storage<int16_t, WorldRecordData>::Values()) rows.push_back(std::make_shared<Data>(row));
}
void WorldRecordControl::Close() { rows.clear(); }

Shared<WorldRecordControl::Data> WorldRecordControl::Find(int16_t code) {
  auto found = std::ranges::find(rows, code, &Data::Code);
  return found == rows.end() ? nullptr : *found;
}
Shared<WorldRecordControl::Data> WorldRecordControl::FindSeasonData(int16_t seasonCode) {
  // Codes of 0 and below aren't looked up, so the -1 of GetCurrentWorldRecordSeasonCode can be
  // passed on and gives null.
  auto season = seasonCode > 0 ? FindSaesonDataList(seasonCode) : std::vector<Shared<Data>>();
  return season.empty() ? nullptr : season.front();
}
std::vector<Shared<WorldRecordControl::Data>> WorldRecordControl::FindSaesonDataList(int16_t seasonCode) {
  std::vector<Shared<Data>> season;
  std::ranges::copy_if(rows, std::back_inserter(season), [&](auto& row) { return row->SeasonCode() == seasonCode; });
  return season;
}

int16_t WorldRecordControl::GetCurrentWorldRecordSeasonCode() {
  return GetCurrentWorldRecordSeasonCode(TimeControl::CurrentTime());
}
int16_t WorldRecordControl::GetCurrentWorldRecordSeasonCode(DateTime date) {
  auto found = std::ranges::find_if(rows, [date](auto& row) { return row->IsDisplayed(date); });
  return found == rows.end() ? int16_t(-1) : (*found)->SeasonCode();
}

std::vector<int16_t> WorldRecordControl::GetWorldRecordCodes(int16_t years) {
  std::vector<int16_t> seasons;
  auto now = TimeControl::CurrentTime();
  if (now.Year() <= years) return seasons;  // the clock isn't known yet
  // The running year counts as the first: with 2 years on 10 May 2024 the limit is 10 May 2023,
  // with 1 year it is this very moment.
  auto limit = YearsBefore(now, years - 1);
  int16_t last = 0;
  for (auto& row : rows) {
    // Comparing with the last code only merges neighbours: rows of seasons 7, 7, 8 give 7, 8. It
    // needs the rows of a season to stand together in the table.
    if (row->EndAt() < limit || now < row->StartAt() || row->SeasonCode() == last) continue;
    seasons.push_back(last = row->SeasonCode());
  }
  return seasons;
}
