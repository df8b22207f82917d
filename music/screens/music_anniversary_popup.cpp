#include "music/screens/music_anniversary_popup.h"

#include "content/managed.h"

COMPONENT(MusicAnniversaryPopup)

namespace {

const Layouts::For<MusicAnniversaryPopup> popup{"Prefabs/Popup/Custom/Popup_Anniversary"};

void Show(const MusicAnniversaryPopup::Row& row, const MusicAnniversaryPopup::Birthday& birthday) {
  WWWManaged::SetCdnTexture(row.picture, birthday.artistPath, nullptr, {}, false);
  row.name->text = birthday.name;
  row.birthday->text = birthday.birthday;
  row.bonus->text = birthday.bonus;
  row.period->text = birthday.period;
}

}  // namespace

void MusicAnniversaryPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  releaseView->Refresh(params->release);

  auto& birthdays = params->birthdays;
  noBirthday->setActive(birthdays.empty());
  for (size_t i = 0; i < rows.size(); i++) {
    rows[i].base->setActive(i < birthdays.size());
    if (i < birthdays.size()) ::Show(rows[i], birthdays[i]);
  }
}
