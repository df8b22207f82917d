#include "cards/tickets/screens/select_card_popup.h"

#include "carddata/rules/profile_places.h"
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
  Clear();
  itemType->setActive(false);
  eachArtist->object()->setActive(false);
  itemBase->setAnchoredPosition({itemBase->anchoredPosition().x, defaultItemBasePosY});
  auto places = PlaceProfiles(params->itemCount, params->continuesArtist, itemColumnCount);
  auto heightAbove = [this](const ProfilePlace& place) {
    return itemInterval.y * place.row + double(artistIntervalY) * place.section;
  };
  for (int32_t i = 0; i < params->itemCount; ++i) {
    auto& place = places[size_t(i)];
    double above = heightAbove(place);
    params->createItemCallback(this, i,
                               Make(itemType, itemBase, std::to_string(i), {itemInterval.x * place.column, -above}));
    if (!place.isFirst) continue;
    auto header = Make(eachArtist->object(), contents, fmt::format("EachArtist{}", i),
                       {eachArtist->object()->anchoredPosition().x, defaultArtistBasePosY - above});
    if (params->createArtistCallback) params->createArtistCallback(this, i, header->get<EachArtist>());
  }
  bool isFull = !places.empty() && places.back().column + 1 == itemColumnCount;  // then a free row follows
  double height = defaultContentsHeight + (places.empty() ? 0 : heightAbove(places.back())) + isFull * itemInterval.y;
  contents->setSizeDelta({contents->sizeDelta().x, height});
}

Ref<Object> SelectCardPopup::Make(const Ref<Object>& type, const Ref<Object>& parent, const std::string& name,
                                  Vec2 at) {
  auto item = type->clone(parent);
  item->name = name;
  item->setLocalScale({1, 1, 1});
  item->setAnchoredPosition(at);
  item->setActive(true);
  return made_.emplace_back(item);
}

void SelectCardPopup::OnClose() {
  Super::OnClose();
  Clear();
}
void SelectCardPopup::Clear() {
  for (auto& item : made_) EngineExtension::Destroy(item);
  made_.clear();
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
