/*
 * Keeps a list of the quiz records, filled when the tables open, and picks out a group by scanning
 * it. The entries handed out share their records with the list, so they stay usable after the next
 * Open.
 */
#include "ar/ar_quiz_control.h"

#include "app/texts/locale.h"
#include "data/ports.h"

namespace {

std::vector<ARQuizControl::Data> questions;

const ContentControl control{"ARQuizControl", &ARQuizControl::Open, [] {}};

}  // namespace

std::string ARQuizControl::Data::Context() const { return LocaleControl::GetString(Question()); }

void ARQuizControl::Open() {
  questions.clear();
  for (auto row : Storage<int16_t, ARQuizData>::Values()) questions.push_back({row});
}

std::vector<ARQuizControl::Data> ARQuizControl::GetARQuizData(int32_t groupCode) {
  std::vector<Data> group;
  std::ranges::copy_if(questions, std::back_inserter(group), [=](auto& each) { return each.GroupCode() == groupCode; });
  return group;
}
