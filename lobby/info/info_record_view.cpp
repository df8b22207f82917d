#include "lobby/info/info_record_view.h"

#include "app/overlays/loading_indicator.h"
#include "content/managed.h"
#include "foundation/format.h"
#include "foundation/string.h"
#include "foundation/task_manager.h"

COMPONENT(InfoRecordView)
COMPONENT(InfoMyMemberView)

namespace {

void SetText(const Ref<Label>& label, const std::string& text) {
  if (label) label->text = text;
}

Task WaitFor(Ref<Animation> animation) {
  LoadingIndicator::Active();
  co_await until([animation] { return !animation || !animation->isPlaying(); });
  LoadingIndicator::Complete();
}

}  // namespace

// --- InfoRecordView

Shared<InfoRecordView::Params> InfoRecordView::GetParam() {
  if (!param_) param_ = std::make_shared<Params>();
  bool isLobbyModeArena = param_->isLobbyModeArena;
  *param_ = {};
  param_->isLobbyModeArena = isLobbyModeArena;
  return param_;
}

void InfoRecordView::Refresh(const Shared<Params>& p) {
  if (!p) return;
  SetText(header, p->header);
  SetText(totalScoreHeader, p->totalScoreHeader);
  SetText(totalScore, Grouped(p->totalScore));
  ShowSlots(slots, recordButtons, p->slotParams);
  SetText(arenaHeader, p->arenaHeader);
  SetText(arenaTotalScoreHeader, p->arenaTotalScoreHeader);
  SetText(arenaTotalScore, Grouped(p->arenaTotalScore));
  ShowSlots(arenaSlots, arenaRecordButtons, p->arenaSlotParams);
}

void InfoRecordView::ShowSlots(std::vector<Slot>& views, const std::vector<Ref<Button>>& buttons,
                               const std::vector<Record>& records) {
  for (size_t i = 0; i < std::min(views.size(), records.size()); ++i) {
    auto& [album, name, score, arrow, objsEnable] = views[i];
    auto& record = records[i];
    bool isFilled = record.albumPath != nullptr;
    for (size_t state = 0; state < objsEnable.size(); ++state) objsEnable[state]->setActive((state == 1) == isFilled);
    if (album && isFilled) WWWManaged::SetCdnTexture(album, record.albumPath, albumTexture);
    if (album && !isFilled) {
      album->texture = albumTexture;
      album->setNativeSize();
    }
    SetText(name, record.name);
    SetText(score, isFilled ? Grouped(record.score) : "-");
    if (arrow) arrow->setActive(isFilled);
    if (i < buttons.size() && buttons[i]) buttons[i]->setInteractable(isFilled);
  }
}

void InfoRecordView::OnClickRecord(Ref<Object> button) {
  auto tell = [&](EVENT event, const std::vector<Ref<Button>>& buttons) {
    for (size_t i = 0; i < buttons.size(); ++i)
      if (buttons[i] && buttons[i]->object() == button) DoEvent(event, int64_t(i));
  };
  tell(EVENT::MusicRecord, recordButtons);
  tell(EVENT::ArenaMusicRecord, arenaRecordButtons);
}

void InfoRecordView::OnClickRecordMove(Ref<Object> arrow) {
  if (!rankingAnimation) return;
  if (arrow->name == "Button_Right") rankingAnimation->play("InfoRankingSlotMoveRight");
  if (arrow->name == "Button_Left") rankingAnimation->play("InfoRankingSlotMoveLeft");
  CoroutineTaskManager::AddTask(WaitFor(rankingAnimation));
}

void InfoRecordView::whenDestroyed() {
  for (auto list : {&slots, &arenaSlots})
    for (auto& slot : *list)
      if (slot.album) slot.album->texture = nullptr;
  Super::whenDestroyed();
}

// --- InfoMyMemberView

Shared<InfoMyMemberView::Params> InfoMyMemberView::GetParam() {
  if (!param_) param_ = std::make_shared<Params>();
  *param_ = {};
  return param_;
}

void InfoMyMemberView::Refresh(const Shared<Params>& p) {
  if (!p) return;
  SetText(memberHeader, p->memberHeader);
  SetText(buttonText, p->buttonText);
  SetText(memberName, p->memberName);
  if (background) WWWManaged::SetCdnTexture(background, p->background, nullptr, {}, false);
}
