#include "music/my_record_control.h"

#include "app/texts/date_text.h"
#include "app/texts/locale.h"
#include "content/extra_resources.h"
#include "content/pending.h"
#include "data/ports.h"
#include "foundation/time.h"
#include "net/time_control.h"

namespace {

constexpr int16_t unlimited = 9999;

using Tiers = std::vector<Shared<MyRecordControl::Data>>;
Tiers tiers;

const ContentControl control{"MyRecordControl", &MyRecordControl::Open, &MyRecordControl::Close};

std::string DayOf(const std::optional<int64_t>& ms) {
  return ms ? DateText(TimeExtension::MsToDateTime(*ms), T(100102005)) : "";
}

}  // namespace

std::vector<MyRecordControl::Reward> MyRecordControl::Data::Rewards() const {
  std::vector<Reward> rewards;
  for (size_t i = 0; i < model->icon.size(); i++)
    if (model->icon[i])
      rewards.push_back({ExtraResourceControl::FindPath(*model->icon[i]), model->quantity[i].value_or(0)});
  return rewards;
}
std::string MyRecordControl::Data::QualifyingText() const {
  auto most = model->clearMusicMax == unlimited ? "" : std::to_string(model->clearMusicMax);
  return Text::Format(T(100102003), model->clearMusicMin, most);
}
std::string MyRecordControl::Data::PeriodText() const {
  return Text::Format(T(100102004), DayOf(model->timeStartAt), DayOf(model->timeEndAt));
}

void MyRecordControl::Open() {
  Close();
  for (auto row : Storage<int16_t, MyRecordData>::Values()) tiers.push_back(std::make_shared<Data>(Data{row}));
}
void MyRecordControl::Close() { tiers.clear(); }

Shared<MyRecordControl::Data> MyRecordControl::Find(int16_t code) {
  auto found = std::ranges::find(tiers, code, [](auto& tier) { return tier->model->code; });
  return found == tiers.end() ? nullptr : *found;
}

Tiers MyRecordControl::CurrentRecordList() {
  Tiers shown;
  auto now = TimeControl::CurrentTime();
  std::ranges::copy_if(tiers, std::back_inserter(shown),
                       [&](auto& tier) { return TypeUtility::ToTerm(*tier->model, 0, 0).Contains(now); });
  return shown;
}
