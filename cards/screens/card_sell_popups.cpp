#include "cards/screens/card_sell_popups.h"

#include "foundation/format.h"
#include "foundation/string.h"
#include "ui/ports.h"

COMPONENT(CardSellPopup)
COMPONENT(CardSellBundlePopup)

namespace {

const Layouts::For<CardSellPopup> one{"Prefabs/Popup/Custom/Popup_Card_Sell"};
const Layouts::For<CardSellBundlePopup> many{"Prefabs/Popup/Custom/Popup_Card_Sell_Bundle"};

void Write(const std::vector<Ref<Label>>& labels, const std::vector<std::string>& texts) {
  for (size_t i = 0; i < std::min(labels.size(), texts.size()); ++i) labels[i]->text = texts[i];
}

// What a toggle stands for, if it has just been switched on.
std::optional<int32_t> ChosenBy(const Ref<Object>& toggle) {
  if (!toggle->get<Toggle>()->isOn()) return {};
  UIPorts::PlaySound(Popup::SelectSound);
  return StringExtension::TryParse<int32_t>(toggle->name);
}

}  // namespace

void CardSellPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  card->Refresh(params->cardParam);
  card->ShowReflection();
  price->text = Text::Format("+{0:N0}", params->price);
}

void CardSellBundlePopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  gradeSelect->text = params->gradeSelect;
  gradeSub->text = params->gradeSub;
  limitedTheme->text = params->limitedTheme;
  cardLevel->text = params->cardLevel;
  prismCard->text = params->prismCard;
  Write(gradeText, params->grade);
  Write(limitedText, params->limited);
  Write(levelText, params->level);
  Write(prismText, params->prism);
}

void CardSellBundlePopup::OnValueChangedGrade(Ref<Object> toggle) {
  if (auto value = ChosenBy(toggle)) gradeIndex = *value;
}
void CardSellBundlePopup::OnValueChangedLimited(Ref<Object> toggle) {
  if (auto value = ChosenBy(toggle)) limitedIndex = *value;
}
void CardSellBundlePopup::OnValueChangedLevel(Ref<Object> toggle) {
  if (auto value = ChosenBy(toggle)) levelIndex = *value;
}
void CardSellBundlePopup::OnValueChangedPrism(Ref<Object> toggle) {
  if (auto value = ChosenBy(toggle)) isPrism = *value == 1;
}
