/*
 * Picks loading tips from shuffled orders of indices. Each Tips object keeps an order and its
 * place in it, and the functions below give it the code of the first text and the number of tips.
 * The ConfiguredSetting objects tie the counts and terms to named settings.
 */
#include "app/texts/loading_tips.h"

#include "app/texts/locale.h"
#include "data/ports.h"
#include "foundation/array.h"
#include "net/ports.h"

namespace {

class Tips {
 public:
  std::string Next(int32_t firstText, int32_t count) {
    // A new order is made when the old one is used up or the count differs. League and general
    // tips share one object, so going from 16 to 5 starts afresh.
    if (next_ >= order_.size() || int32_t(order_.size()) != count) {
      order_ = ArrayExtension::ToIndexArrayWithRandom(count);
      next_ = 0;
    }
    // Index 4 after 170103001 asks for text 170103005. With no tips the order is empty and so is
    // the text.
    return order_.empty() ? "" : LocaleControl::GetString(firstText + order_[next_++]);
  }

 private:
  std::vector<int32_t> order_;
  size_t next_ = 0;
};
Tips general, musicBattle, selectMember;

constexpr int32_t generalTips = 170103001, leagueTips = 171103017;

void Keep(std::string_view key, float seconds) {
  preferences().setFloat(key, seconds);
  preferences().save();
}

using namespace ViewControl;
const ConfiguredSetting tips{"ViewControl.LoadingTipCount", &LoadingTipCount};
const ConfiguredSetting leagueTipCount{"ViewControl.LoadingTipStarCount", &LoadingTipStarCount};
const ConfiguredSetting battleTips{"ViewControl.LoadingTipMusicBattleCount", &LoadingTipMusicBattleCount};
const ConfiguredSetting memberTips{"ViewControl.SelectMemberLoadingTipCount", &SelectMemberLoadingTipCount};
// The terms are given as a pair of functions, not by address like the counts, because their values
// live in the preferences.
const ConfiguredSetting term{"ViewControl.LoadingTipTerm", LoadingTipTerm, SetLoadingTipTerm};
const ConfiguredSetting memberTerm{"ViewControl.SelectMemberLoadingTipTerm", SelectMemberLoadingTipTerm,
                                   SetSelectMemberLoadingTipTerm};

}  // namespace

std::string ViewControl::GetLoadingTip() {
  return NetPorts::IsVimbrelLeague() ? general.Next(leagueTips, LoadingTipStarCount)
                                     : general.Next(generalTips, LoadingTipCount);
}

std::string ViewControl::GetLoadingTip(int32_t count) {
  // A count above LoadingTipCount is cut down to it, so no code beyond the configured tips is
  // asked for.
  return general.Next(generalTips, std::min(count, LoadingTipCount));
}

std::string ViewControl::GetMusicBattleLoadingTip() { return musicBattle.Next(170200001, LoadingTipMusicBattleCount); }

std::string ViewControl::GetSelectMemberLoadingTip() {
  return selectMember.Next(20906201, SelectMemberLoadingTipCount);
}

float ViewControl::LoadingTipTerm() { return preferences().getFloat("tip_Term", 5); }
void ViewControl::SetLoadingTipTerm(float seconds) { Keep("tip_Term", seconds); }
float ViewControl::SelectMemberLoadingTipTerm() { return preferences().getFloat("select_member_tip_Term", 3); }
void ViewControl::SetSelectMemberLoadingTipTerm(float seconds) { Keep("select_member_tip_Term", seconds); }
