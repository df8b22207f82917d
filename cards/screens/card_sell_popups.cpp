/*
 * Fills two popups: one shows a single card with its price, the other offers choices for selling
 * many. In the second, a toggle's name is a number, and switching the toggle on stores what that
 * number means in the field of its row, where it can be read later. NewParams collects the texts,
 * and OnBuild puts them on the labels.
 */
#include "cards/screens/card_sell_popups.h"

#include "app/texts/locale.h"
#include "foundation/format.h"
#include "foundation/string.h"
#include "ui/ports.h"

COMPONENT(CardSellPopup)
COMPONENT(CardSellBundlePopup)

namespace {

const Layouts::For<CardSellPopup> one{"Prefabs/Popup/Custom/Popup_Card_Sell"};
const Layouts::For<CardSellBundlePopup> many{"Prefabs/Popup/Custom/Popup_Card_Sell_Bundle"};

// Goes by the shorter of the two: with three labels and two texts, the third label keeps what it
// had.
void Write(const std::vector<Ref<Label>>& labels, const std::vector<std::string>& texts) {
  for (size_t i = 0; i < std::min(labels.size(), texts.size()); ++i) labels[i]->text = texts[i];
}

// What a toggle stands for, if it has just been switched on.
std::optional<int32_t> ChosenBy(const Ref<Object>& toggle) {
  // A toggle that goes off must not overwrite the choice of the one that went on.
  if (!toggle->get<Toggle>()->isOn()) return {};
  UIPorts::PlaySound(Popup::SelectSound);
  // A name that is no number gives no value, so the choice stays as it was.
  return StringExtension::TryParse<int32_t>(toggle->name);
}

std::vector<std::string> Texts(std::initializer_list<int32_t> codes) {
  std::vector<std::string> texts;
  for (int32_t code : codes) texts.push_back(LocaleControl::GetString(code));
  return texts;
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
  // A number other than 1 means no prism cards.
  if (auto value = ChosenBy(toggle)) isPrism = *value == 1;
}

Shared<CardSellBundlePopup::Params> CardSellBundlePopup::NewParams() {
  constexpr int32_t itsTexts = 57;
  auto texts = LocalePopupControl::Find(itsTexts);
  // Without the popup's texts there are no params at all, so callers have to check for null.
  if (!texts) return nullptr;
  auto params = std::make_shared<Params>();
  params->icon = texts->Icon();
  params->title = texts->Title();
  params->btnOkText = texts->GetButton(1);
  params->btnCancelText = texts->GetButton(0);
  params->gradeSelect = LocaleControl::GetString(50603003);
  params->gradeSub = LocaleControl::GetString(50603004);
  params->limitedTheme = LocaleControl::GetString(50603005);
  params->cardLevel = LocaleControl::GetString(50603006);
  params->prismCard = LocaleControl::GetString(50603020);
  // Write pairs these with the labels by position, so their order must follow that of the labels.
  params->grade = Texts({50603007, 50603008, 50603009});
  params->level = Texts({50603012, 50603013});
  // Both rows offer the same two answers.
  params->limited = params->prism = Texts({50603010, 50603011});
  return params;
}
