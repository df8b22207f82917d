/*
 * Shows numbers as rows of digit sprites and aligns the row within its rectangle. SetValue()
 * splits the number into digits, fills up with zeros, hides unused slots, then realigns the row
 * and updates commas and sign. Count() and the widths derive from the counts it stores, so these
 * have to be set before anything is placed.
 */
#include "ui/widgets/number_box.h"

#include "ui/placement.h"
#include "ui/ui_extension.h"

namespace {

void SetShown(const UICache& element, bool isShown) {
  if (element) element.gameObject->setActive(isShown);
}

}  // namespace

// --- AlignedBox

Vec2 AlignedBox::SizeArea() const { return UIExtension::GetSize(object()); }

void AlignedBox::ShowElems(int count, bool value) {
  for (int i = 0; i < std::min(count, int(elems.size())); ++i) SetShown(elems[size_t(i)], value);
}

void AlignedBox::UpdateAlignment() {
  if (align == Fixed || !alignBase) return;
  // In an area of 200 a row of 120 leaves 80 free: Left moves the base to -80, Center to -40,
  // Right to 0.
  double free = SizeArea().x - ActualWidth();
  EngineExtension::SetAnchoredPositionX(alignBase, align == Left ? -free : align == Center ? -free / 2 : 0);
}

double AlignedBox::GetWidth(int index) const {
  return index >= 0 && index < int(elems.size()) ? UIExtension::GetWidth(elems[size_t(index)].gameObject) : 0;
}

double AlignedBox::ActualWidth() const {
  double width = 0;
  for (int i = 0; i < Count(); ++i) width += GetWidth(i) + (i > 0 ? spacing : 0);
  return width;
}

void AlignedBox::whenEnabled() {
  Super::whenEnabled();
  ShowElems(Count(), true);
}
void AlignedBox::whenDisabled() {
  Super::whenDisabled();
  ShowElems(Count(), false);
}

// --- NumberBox

int NumberBox::CalcDigitCount(uint32_t value) {
  // Zero still takes one digit.
  int digits = 1;
  while (value /= 10) ++digits;
  return digits;
}

const UICache* NumberBox::SelectedSignObject() const {
  return selectedSign_ >= 0 && selectedSign_ < int(signs.size()) ? &signs[size_t(selectedSign_)] : nullptr;
}

double NumberBox::CommaWidth() const { return UseComma() ? UIExtension::GetWidth(commas[0].gameObject) : 0; }
double NumberBox::SignWidth() const { return UseSign() ? UIExtension::GetWidth(SelectedSignObject()->gameObject) : 0; }

double NumberBox::ActualWidth() const {
  int count = Count();
  if (count < 1) return 0;
  double width = NumberWidth() * count + spacing * (count - 1);
  // No comma follows the highest digit, hence count - 1: with a term of 3, six digits have one
  // comma and seven have two.
  if (UseComma() && commaVisibleTerm > 0)
    width += (CommaWidth() + commaSpacingBefore + commaSpacingAfter) * ((count - 1) / commaVisibleTerm);
  if (UseSign()) width += SignWidth() + signPadding;
  return width;
}

void NumberBox::ChangeValue(uint32_t value) {
  if (value != value_) SetValue(value);
}

void NumberBox::SetValue(uint32_t value) {
  int slots = int(elems.size());
  value_ = slots > 0 ? value : 0;
  valueCount_ = slots > 0 ? CalcDigitCount(value) : 0;
  // With three slots 1234 becomes 999, and Value() then returns 999, too.
  if (valueCount_ > slots) {
    valueCount_ = slots;
    value_ = 0;
    for (int i = 0; i < slots; ++i) value_ = value_ * 10 + 9;
  }
  // Zeros can't exceed the free slots: 42 with fillZero 5 and four slots gets two of them and
  // shows as 0042.
  zeroCount_ = std::clamp(fillZero - valueCount_, 0, slots - valueCount_);

  uint32_t rest = value_;
  // Units come first. Once the digits are used up rest is 0, which draws the leading zeros.
  for (int i = 0; i < Count(); ++i, rest /= 10) ShowDigit(i, rest % 10);
  for (int i = Count(); i < slots; ++i) SetShown(elems[size_t(i)], false);
  if (slots > 0) UpdateAlignment();
  UpdateEtc();
}

void NumberBox::ShowDigit(int slot, uint32_t digit) {
  auto& element = elems[size_t(slot)];
  // In an inactive box the slot isn't switched on here; whenEnabled() shows the first Count()
  // slots later.
  if (active() && element.graphic && element.graphic->enabled()) SetShown(element, true);
  SetSprite(element, digit);
}

void NumberBox::SetSprite(UICache& co, uint32_t number) {
  if (co.graphic && sprites) UIExtension::TrySetSprite(co.graphic, sprites->GetSpriteCache(int(number)));
}

void NumberBox::UpdateEtc() {
  // A comma needs a digit beyond it: with a term of 3 the first appears from four digits on, the
  // second from seven.
  for (int i = 0; i < int(commas.size()); ++i) SetShown(commas[size_t(i)], commaVisibleTerm * (i + 1) < Count());
  for (auto& sign : signs) {
    bool isSelected = &sign == SelectedSignObject() && Count() > 0;
    SetShown(sign, isSelected);
    if (!isSelected || !sign) continue;
    double highest = elems[size_t(Count() - 1)].gameObject->anchoredPosition().x;
    // One digit's width and the padding left of the highest digit: from -120, with 5 and 30, to
    // -155.
    EngineExtension::SetAnchoredPositionX(sign.gameObject, highest - signPadding - NumberWidth());
  }
}

// --- NoteCount

void NoteCount::Refresh(int32_t count) { number->ChangeValue(uint32_t(count)); }

void NoteCount::RefreshNegative(int32_t count) {
  if (number->signs.empty()) return;
  number->SetSelectedSign(count < 0 ? 0 : -1);
  // SetValue() rather than ChangeValue(), since 5 after -5 has the same digits but another sign.
  // Subtracting as unsigned also gives the lowest int32_t its proper magnitude, 2147483648.
  number->SetValue(count < 0 ? 0 - uint32_t(count) : uint32_t(count));
}

COMPONENT(AlignedBox)
COMPONENT(NumberBox)
COMPONENT(NoteCount)
