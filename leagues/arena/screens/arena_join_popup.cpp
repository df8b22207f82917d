#include "leagues/arena/screens/arena_join_popup.h"

#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "device/audio/sound_fx.h"
#include "foundation/format.h"
#include "foundation/string.h"
#include "leagues/arena/arena_assists.h"
#include "leagues/arena/arena_control.h"
#include "leagues/arena/arena_tables.h"
#include "net/time_control.h"

COMPONENT(ArenaJoinMyResultView)
COMPONENT(ArenaJoinConditionView)
COMPONENT(ArenaJoinPopup)
static const Layouts::For<ArenaJoinPopup> popup{"Prefabs/Popup/Custom/Popup_Arena_Join"};

namespace {

bool SetItemObject(const Ref<SymbolLabelItem>& item, const Shared<DownloadPath>& icon, int32_t value) {
  item->object()->setActive(icon != nullptr);
  if (icon) item->SetData(icon.get(), Grouped(value), false);
  return icon != nullptr;
}

}  // namespace

void ArenaJoinMyResultView::SetMyResult(LeagueWeeklyClass leagueClass, int32_t rank, int64_t score) {
  constexpr int32_t ofFirst = 43003035, others = 43003038;
  titleText->text = T(43003015);
  leagueTrophy->SetData(leagueClassSprites->GetSprite(int(leagueClass)), ArenaControl::GetLeagueClassName(leagueClass));
  rankText->text = rank >= 1 && rank <= 3 ? T(ofFirst + rank - 1) : Text::Format(T(others), rank);
  scoreText->text = Text::Format(T(43003039), Grouped(score));
}

void ArenaJoinConditionView::SetJoinCondition(LeagueWeeklyClass myClass) {
  auto name = ArenaControl::GetArenaName(myClass);
  auto arenaClass = ArenaControl::GetArenaLeagueClass(myClass);
  titleText->text = name;
  if (auto sprite = arenaClass ? arenaClassSprites->GetSprite(int(*arenaClass)) : nullptr)
    trophy->SetData(sprite, name);
  infoTitleText->text = Text::Format(T(43003016), ArenaControl::GetArenaClassName(arenaClass));
  infoConditionText->text = Text::Format(T(43003017), ArenaControl::GetLeagueClassName(myClass));
  auto arena = ArenaInfoControl::FindArenaDataOpen(myClass, TimeControl::CurrentTime());
  if (!arena) return;
  joinCostTitleText->text = T(43003018);
  SetItemObject(joinCostItem1, arena->EntryFeeIcon(0), arena->EntryFeeValue(0));
  joinCostPlusObj->setActive(SetItemObject(joinCostItem2, arena->EntryFeeIcon(1), arena->EntryFeeValue(1)));
  joinGiftTitleText->text = T(43003019);
  SetItemObject(joinGiftItem1, arena->EntryRewardIcon(0), arena->EntryRewardValue(0));
  joinGiftPlusObj->setActive(SetItemObject(joinGifttem2, arena->EntryRewardIcon(1), arena->EntryRewardValue(1)));
}

void ArenaJoinPopup::OnBuild() {
  auto params = GetParam<Params>();
  if (params) {
    params->title = ArenaControl::GetArenaName(params->myClass);
    params->icon = T(43003040);
  }
  Super::OnBuild();
  if (!params) return;
  myResultView->SetMyResult(params->lastClass, params->myRankNum, params->myScore);
  arenaJoinConditionView->SetJoinCondition(params->myClass);
  explanationMessage->text = Text::Format(T(43003022), params->title);
}

void ArenaJoinPopup::OnHelp() {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  Hide();
  ArenaRewardInfoAssist::Open([self = Ref<ArenaJoinPopup>(this)] {
    if (self) self->Show();
  });
}
