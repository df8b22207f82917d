#include "lobby/news/extra_news_control.h"

#include "app/texts/locale.h"
#include "data/ports.h"
#include "foundation/log.h"
#include "net/time_control.h"

namespace {

struct State {
  bool isOpened = false;
  std::vector<Shared<ExtraNewsControl::Data>> list;
} state;

const ContentControl control{"ExtraNewsControl", &ExtraNewsControl::Open, &ExtraNewsControl::Close};

}  // namespace

// The margins spare the player a banner whose link is no longer open.
ExtraNewsControl::Data::Data(Shared<ExtraNewsData> row)
    : model_(std::move(row)), uri_(model_->uri), displayTerm_(TypeUtility::ToTerm(*model_, 5, -5)) {}

void ExtraNewsControl::Data::SetYear(DateTime now) {
  auto moved = [&](DateTime t) { return DateTime(now.Year(), t.Month(), t.Day(), t.Hour(), t.Minute(), t.Second()); };
  displayTerm_ = Term(moved(displayTerm_.StartAt()), moved(displayTerm_.EndAt()), 0, 0);
}

void ExtraNewsControl::Open() {
  Close();
  state.isOpened = true;
  for (auto row : Storage<int16_t, ExtraNewsData>::Values()) state.list.push_back(std::make_shared<Data>(row));
}
void ExtraNewsControl::Close() { state = {}; }

Shared<ExtraNewsControl::Data> ExtraNewsControl::Find(int16_t code) {
  auto found = std::ranges::find(state.list, code, [](auto& news) { return news->Code(); });
  return found == state.list.end() ? nullptr : *found;
}

Shared<ExtraNewsControl::Data> ExtraNewsControl::GetExtraNews() {
  auto now = TimeControl::CurrentTime();
  for (auto& news : state.list) {
    if (news->TargetLanguage() != LocaleControl::LanguageBuiltInType()) continue;
    try {
      news->SetYear(now);
    } catch (const std::out_of_range& wrong) {
      DebugX::LogWarning("Extra news {0}: {1}", news->Code(), wrong.what());
      continue;
    }
    if (news->IsDisplayed(now)) return news;
  }
  return nullptr;
}
