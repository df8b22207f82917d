#include "music/screens/rehearsal_popups.h"

#include "app/texts/locale.h"
#include "device/audio/bgm_player.h"
#include "music/select_music_control.h"
#include "stage/game_control.h"

COMPONENT(RehearsalOptionView)
COMPONENT(RehearsalConfigPopup)
COMPONENT(RehearsalCautionPopup)
COMPONENT(RehearsalToggle)

namespace {

const Layouts::For<RehearsalConfigPopup> options{"Prefabs/Popup/Custom/Popup_Rehearsal"};
const Layouts::For<RehearsalCautionPopup> caution{"Prefabs/Popup/Custom/Popup_Rehearsal_Caution"};

}  // namespace

void RehearsalOptionView::Refresh(const Params& p) {
  chosen_ = p.index;
  header->text = p.header;
  names.at(0)->text = p.first;
  names.at(1)->text = p.second;
  for (size_t i = 0; i < toggles.size(); i++) toggles[i]->set(int32_t(i) == p.index, false);
}
void RehearsalOptionView::OnValueChanged(int32_t index) {  // both toggles tell of a change
  if (chosen_ == -1 || chosen_ == index || !toggles.at(size_t(index))->isOn()) return;
  chosen_ = index;
  DoEvent(EVENT::Chosen, int64_t(index));
}

void RehearsalConfigPopup::OnAwake() {
  Super::OnAwake();
  auto bind = [this](auto& view, Handler Params::* handler) {
    view->BindEvent(RehearsalOptionView::EVENT::Chosen, [this, handler](int32_t, const Value& value) {
      auto params = GetParam<Params>();
      if (params && (*params).*handler) ((*params).*handler)(this, int32_t(std::get<int64_t>(value)));
    });
  };
  bind(DeckView, &Params::onEventDeck);
  bind(ReleaseView, &Params::onEventRelease);
  bind(BirthdayView, &Params::onEventBirthday);
  bind(SEView, &Params::onEventSoundEffect);
  bind(HUDView, &Params::onEventHUD);
}

void RehearsalConfigPopup::OnRefresh() {
  Super::OnRefresh();
  using namespace GameControl;
  auto on = T(52015016), off = T(52015017);
  DeckView->Refresh({T(52015003), T(52015004), T(52015005), int32_t(SelectedRehearsalDeck())});
  ReleaseView->Refresh({T(52015007), on, off, SelectedRehearsalRelease()});
  BirthdayView->Refresh({T(52015008), on, off, SelectedRehearsalBirthday()});
  SEView->Refresh({T(52015009), on, off, BgmPlayer::IsEffectSound ? 0 : 1});
  HUDView->Refresh({T(52015010), on, off, SelectedRehearsalHUD()});
}

void RehearsalCautionPopup::OnBuild() {
  Super::OnBuild();
  auto& params = GetParam();
  if (params && params->messageList.size() > 1) DayCheckText->text = params->messageList[1];
}
bool RehearsalCautionPopup::OnClickOverride(Ref<Object>) {
  if (dayCheck->isOn()) SelectMusicControl::RehearsalCautionTodayCheckSave();
  return true;
}

void RehearsalToggle::OnClick(bool on) {
  if (!onValueChangedStart) return Super::OnClick(on);
  onValueChangedStart(on, [self = Ref(this), on](bool goesOn) {
    if (self && goesOn) self->ButtonToggle::OnClick(on);
  });
}
