#include "leagues/arena/screens/arena_ranking_popups.h"

#include "app/overlays/wait.h"
#include "content/local_paths.h"
#include "device/audio/sound_fx.h"
#include "leagues/arena/arena_control.h"
#include "stage/game_control.h"

COMPONENT(ArenaRankingPopup)
COMPONENT(ArenaRankingReversalPopup)
COMPONENT(ArenaSelectMusicPopup)

static const Layouts::For<ArenaRankingPopup> ranking{"Prefabs/Popup/Custom/Popup_Arena_League_Ranking"};
static const Layouts::For<ArenaRankingReversalPopup> reversal{"Prefabs/Popup/Custom/Popup_Arena_Ranking_Reversal"};
static const Layouts::For<ArenaSelectMusicPopup> choice{"Prefabs/Popup/Custom/Popup_Arena_SelectMusic"};

// --- The final ranking

void ArenaRankingPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  trophy->SetData(trophySprits->GetSprite(int(params->arenaType)), ArenaControl::GetArenaClassName(params->arenaType));
  auto show = [](const std::vector<Ref<RankingItem>>& items, const std::vector<RankingItemParams>& rows) {
    for (size_t i = 0; i < items.size(); i++) {
      items[i]->object()->setActive(i < rows.size());
      if (i < rows.size()) items[i]->Refresh(rows[i]);
    }
  };
  for (auto& row : params->topRankingParams)
    if (row.type != RankingType::My) row.type = RankingType::Promote;
  show(topRankingItems, params->topRankingParams);
  show(rankingItems, params->rankingItemParams);
  TouchLock(false);
  JumpToDataIndex(params->slotIndex);
  rankedTopEffect->setActive(params->myRank == 0);
  if (params->myRank == 0) CelebrateFirstPlace();
}

// The player's row stands at the top, as far as the rows behind it reach.
void ArenaRankingPopup::JumpToDataIndex(int32_t dataIndex) {
  if (!scroller || dataIndex < 0) return;
  auto list = scroller->content;
  rebuildLayout(list);
  double row = topRankingItems.at(0)->object()->rect().height + list->get<LayoutGroup>()->spacing.y;
  double hidden = list->rect().height - scroller->viewport->rect().height;
  scroller->setNormalized({0, hidden > 0 ? 1 - std::min(row * dataIndex / hidden, 1.) : 1});
}

void ArenaRankingPopup::CelebrateFirstPlace() {
  constexpr double seconds = 5;
  SetBtnXVisible(false);
  SoundFx::Play(AssetControl::SOUND_WEEKLY_LEAGUE_TOP);
  Wait::Active(seconds, true, [self = Ref<ArenaRankingPopup>(this)] {
    if (self) self->SetBtnXVisible(true);
  });
}

void ArenaRankingPopup::TouchLock(bool isLocked) {
  btnOk.SetInteractable(!isLocked);
  touchLock->setActive(isLocked);
}
bool ArenaRankingPopup::OnClickOverride(Ref<Object> what) {
  if (auto params = GetParam<Params>(); params && params->onClickedItemHandler) params->onClickedItemHandler(this);
  return Super::OnClickOverride(what);
}
void ArenaRankingPopup::OnBack() {
  if (btnX.gameObject && btnX.gameObject->activeSelf()) OnClick(btnX.gameObject);
}

// --- Somebody was overtaken

void ArenaRankingReversalPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  highItem->Refresh(params->highItemParams);
  lowItem->Refresh(params->lowItemParams);
  detail->text = params->detail;
  upArrowObj->setActive(false);
  Play(0);
  LockWhilePlaying();
}

// --- The choice

void ArenaSelectMusicPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  btnOk.SetInteractable(false);
  GameControl::LeagueMode = GameControl::LEAGUE_TYPE::Weekly;
  for (size_t i = 0; i < selectButton.size(); i++) {
    for (auto& title : selectButton[i].title) title->text = params->buttonNames.at(i);
    selectButton[i].normal->setActive(true);
    selectButton[i].selected->setActive(false);
  }
}
void ArenaSelectMusicPopup::OnSelect(Ref<Object> button) {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  btnOk.SetInteractable(true);
  bool isArena = button->name == "ArenaSelect";
  GameControl::LeagueMode = isArena ? GameControl::LEAGUE_TYPE::Arena : GameControl::LEAGUE_TYPE::Weekly;
  for (size_t i = 0; i < selectButton.size(); i++) {
    bool isChosen = (i == 0) == isArena;
    selectButton[i].normal->setActive(!isChosen);
    selectButton[i].selected->setActive(isChosen);
  }
}
// Only OK takes the choice along.
bool ArenaSelectMusicPopup::OnClickOverride(Ref<Object> what) {
  if (what != btnOk.gameObject) GameControl::LeagueMode = GameControl::LEAGUE_TYPE::Weekly;
  return Super::OnClickOverride(what);
}
void ArenaSelectMusicPopup::OnBack() {
  GameControl::LeagueMode = GameControl::LEAGUE_TYPE::Weekly;
  Super::OnBack();
}
