#include "cards/tickets/screens/select_card_popup.h"

#include "foundation/format.h"
#include "foundation/log.h"
#include "foundation/string.h"
#include "net/time_control.h"
#include "ui/ports.h"

COMPONENT(SelectCardPopup)
COMPONENT(SelectCardItem)

static const Layouts::For<SelectCardPopup> popup{"Prefabs/Popup/Custom/Popup_SelectCard_Artist"};

void SelectCardPopup::Show() { EngineExtension::ShowTransform(popupBase); }
void SelectCardPopup::Hide() { EngineExtension::HideTransform(popupBase); }

void SelectCardPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params || !params->createItemCallback) return;
  items_.Fill({.base = itemBase,
               .itemType = itemType,
               .contents = contents,
               .eachArtist = eachArtist,
               .columns = itemColumnCount,
               .interval = itemInterval,
               .artistInterval = artistIntervalY,
               .firstItem = defaultItemBasePosY,
               .firstArtist = defaultArtistBasePosY},
              {.count = params->itemCount,
               .continuesArtist = params->continuesArtist,
               .made = [=, this](int32_t i, Ref<Object> item) { params->createItemCallback(this, i, item); },
               .named =
                   [=, this](int32_t i, Ref<EachArtist> artist) {
                     if (params->createArtistCallback) params->createArtistCallback(this, i, artist);
                   }});
  double freeRow = items_.IsLastRowFull() ? itemInterval.y : 0;  // follows a full one
  contents->setSizeDelta({contents->sizeDelta().x, defaultContentsHeight + items_.MoreHeight() + freeRow});
}

void SelectCardPopup::OnClose() {
  Super::OnClose();
  items_.Clear();
}

void SelectCardPopup::OnClickItem(Ref<Object> item) {
  UIPorts::PlaySound(UIPorts::selectSound);
  auto params = GetParam<Params>();
  auto index = StringExtension::TryParse<int32_t>(item->name);
  if (!index) return DebugX::LogError("\"{0}\" is no place of a card", item->name);
  if (params && params->profileClickedCallback) params->profileClickedCallback(this, *index, item);
}

void SelectCardItem::UpdateCard(const CardSmallViewParams& card) {
  if (cardView) cardView->Refresh(card);
}

void SelectCardItem::UpdateLock(DateTime openingDate, const std::string& localeRemain) {
  openingDate_ = openingDate;
  localeRemain_ = localeRemain;
  shownSeconds_ = -1;
  Refresh();
}

void SelectCardItem::eachFrame() {
  if (openingDate_) Refresh();
}

void SelectCardItem::Refresh() {
  if (!openingDate_) return;
  auto left = std::chrono::floor<std::chrono::seconds>(*openingDate_ - TimeControl::CurrentTime());
  bool isLocked = *openingDate_ > TimeControl::CurrentTime();
  baseButton->setInteractable(!isLocked);
  lockObject->setActive(isLocked);
  if (!isLocked) return openingDate_.reset();
  if (std::exchange(shownSeconds_, left.count()) == left.count()) return;
  auto days = std::chrono::floor<std::chrono::days>(left);
  auto rest = std::chrono::hh_mm_ss(left - days);
  remainText->text = Text::Format(
      localeRemain_, days.count(),
      fmt::format("{:02}:{:02}:{:02}", rest.hours().count(), rest.minutes().count(), rest.seconds().count()));
}
