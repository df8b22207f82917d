#include "carddata/card_info_popup.h"

#include "app/texts/locale.h"

COMPONENT(CardInfoPopup)
static const Layouts::For<CardInfoPopup> popup{"Prefabs/Popup/Custom/Popup_Card_Info"};

Shared<CardInfoPopup::Params> CardInfoPopup::NewParams(const Shared<CardControl::Data>& card,
                                                       CardLargeViewParams large) {
  auto text = [](int32_t code) { return LocaleControl::GetString(code); };
  auto params = std::make_shared<Params>();
  params->icon = text(50403010);
  params->title = text(50403011);
  params->btnOkText = text(50403012);
  params->artistHeader = text(50403013);
  params->birthdayHeader = text(50403014);
  params->debutDayHeader = text(50403015);
  params->debutWorkHeader = text(50403016);
  params->cardLargeParam = std::move(large);
  if (!card) return params;
  if (auto& artist = card->Artist) {
    params->artist = artist->Name();
    params->birthday = artist->Birthday();
    params->debutDay = artist->Debut();
    params->debutWork = artist->DebutAlbum();
  }
  params->videoOn = card->ZoomUpVideoOn();
  params->card3DOn = card->Theme && card->Theme->IsSpecialType();
  return params;
}

Ref<Popup> CardInfoPopup::Open(Shared<Params> params, std::function<void(Ref<Popup>)> clicked,
                               ViewControl::Done closed) {
  auto loaded = [clicked](const Ref<Popup>& popup) {
    popup->BindEvent(EVENT::ClickCard, [clicked, popup](auto&&...) { clicked(popup); });
  };
  return ViewControl::OpenPopup("Custom/Popup_Card_Info", params, ViewControl::Telling(closed), loaded);
}

void CardInfoPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  card->Refresh(params->cardLargeParam);
  const std::pair<Ref<Label>, const std::string&> texts[] = {
      {artistHeader,    params->artistHeader   },
      {artist,          params->artist         },
      {birthdayHeader,  params->birthdayHeader },
      {birthday,        params->birthday       },
      {debutDayHeader,  params->debutDayHeader },
      {debutDay,        params->debutDay       },
      {debutWorkHeader, params->debutWorkHeader},
      {debutWork,       params->debutWork      },
  };
  for (auto& [label, text] : texts) label->text = text;
  videoIcon->setActive(params->videoOn);
  if (card3DIcon) card3DIcon->setActive(params->card3DOn);
}
