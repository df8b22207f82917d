#include "music/music_anniversary_assist.h"

#include "app/popups/view_control.h"
#include "app/texts/date_text.h"
#include "app/texts/locale.h"
#include "carddata/master/artist_control.h"
#include "foundation/time.h"
#include "music/music_control.h"
#include "music/screens/music_anniversary_popup.h"
#include "stage/game_control.h"

namespace {

// The bonus is on the score or on the rhythm points, as the configuration says.
struct Bonus {
  int32_t popup, line;
  double all, release, birthday;  // in percent, or in points
};
Bonus BonusOf(const Anniversary& day) {
  using namespace GameControl;
  if (AnniversaryType == ANNIVERSARY_BONUS_TYPE::Score)
    return {68, 120806003, day.BonusValue(), day.ReleaseBonus, double(BirthdayBonusValue)};
  return {107, 120807153, double(day.RhythmPointBonusValue()), double(day.ReleaseRhythmPoint),
          double(BirthdayBonusRhythmPoint)};
}

std::string NameOf(const ArtistControl::Data& artist, bool hasPosition) {
  auto position = hasPosition ? PositionName(artist.Position()) : "";
  return position.empty() ? artist.Name() : fmt::format("{} ({})", artist.Name(), position);
}

}  // namespace

void MusicAnniversaryAssist::Open(int16_t musicCode, std::function<void()> closed) {
  auto song = MusicControl::GetData(musicCode);
  auto& day = song->CheckAnniversary();
  auto bonus = BonusOf(day);
  auto texts = LocalePopupControl::Find(bonus.popup);
  if (!texts) return closed ? closed() : void();

  auto params = std::make_shared<MusicAnniversaryPopup::Params>();
  params->title = texts->Title();
  int32_t birthdayDays = GameControl::BirthdayBonusDays, releaseDays = GameControl::ReleaseBonusDays;
  params->messageList = {
      Text::Format(texts->GetMessage(0), bonus.all),
      Text::Format(texts->GetMessage(1), birthdayDays, birthdayDays * 2 + 1, releaseDays, releaseDays * 2 + 1)};
  params->btnOkText = texts->GetButton(0);
  auto& release = params->release;
  release.isRelease = day.IsReleaseBonus();
  release.title = T(120806004);
  release.nothingText = T(120806009);
  if (release.isRelease) {
    release.releaseTitle = T(120806005);
    release.releaseDate = DateText(TimeExtension::MsToDateTime(song->ReleaseDate()), T(120806006));
    release.bonusText = Text::Format(T(bonus.line), bonus.release);
    release.bonusPeriod = song->AnniversaryPeriod();
  }
  for (auto& artist : day.Birthdays)
    params->birthdays.push_back({.artistPath = artist->ProfileImagePath(),
                                 .name = NameOf(*artist, day.IsSuffixPosition),
                                 .birthday = artist->Birthday(),
                                 .bonus = Text::Format(T(bonus.line), bonus.birthday),
                                 .period = artist->AnniversaryPeriod()});
  ViewControl::OpenPopup("Custom/Popup_Anniversary", params, ViewControl::Telling(closed));
}
