/*
 * Splits a value into decimal digits and gives each to the slot of its place, the ones first. Init
 * finds the slots, remembers where the scene has them and measures the line; the first use of the
 * value runs it if need be. Each drawn value then sets the sprites, hides the slots left over, and
 * moves digits, commas and the sign, in that order, since the sign stands beside the first digit's
 * final place.
 */
#include "widgets/displays/ui_number.h"

#include "foundation/log.h"
#include "widgets/kit/numbered_children.h"
#include "widgets/kit/widget_math.h"

COMPONENT(UINumber)

namespace {

void SetX(const WidgetUICache& handle, double x) {
  if (!handle) return;
  Vec3 place = handle.gameObject->localPosition();
  if (place.x != x) handle.gameObject->setLocalPosition({x, place.y, place.z});
}

std::vector<Vec3> PlacesOf(const std::vector<WidgetUICache>& handles) {
  std::vector<Vec3> places;
  for (auto& handle : handles) places.push_back(handle ? handle.gameObject->localPosition() : Vec3());
  return places;
}

}  // namespace

// --- Set-up.

void UINumber::Init() {
  // Set before the work, because Refresh below ends in ForceSetValue, which would call Init again.
  isInit_ = true;
  for (size_t digit = 0; digit < spriteNames_.size(); ++digit)
    spriteNames_[digit] = NumberSpriteNamePrefix + std::to_string(digit);
  FindSlots();
  for (auto list : {&Commas, &Signs})
    for (auto& handle : *list) handle.Assign(handle.gameObject);
  // Taken once only: at a later Init the digits may already have been moved.
  if (slotOrigins_.empty()) slotOrigins_ = PlacesOf(slots_);
  if (commaOrigins_.empty()) commaOrigins_ = PlacesOf(Commas);
  CalculateBounds();
  Refresh();
}

void UINumber::FindSlots() {
  slots_.clear();
  auto digits = NumberedChildren(*object());
  for (auto& child : digits)
    if (auto slot = CreateNumberObject(child)) slots_.push_back(slot);
  // This second pass only warns about children that look like digits but have no number for a
  // name.
  for (auto& child : object()->children())
    if (std::find(digits.begin(), digits.end(), child) == digits.end() && CreateNumberObject(child))
      DebugX::LogWarning("{0} is no digit: its name must be the number of its place", child->path());
}

WidgetUICache UINumber::CreateNumberObject(Ref<Object> child) {
  WidgetUICache slot(child);
  return slot.sprite ? slot : WidgetUICache();
}

void UINumber::CalculateBounds() {
  Bounds = BoundsNumber = {};
  PaddingWidth = 0;
  if (slots_.empty() || !slots_.front() || !slots_.back()) return;
  Vec3 size = slots_.front().gameObject->localScale();
  Vec3 first = slots_.back().gameObject->localPosition(), ones = slots_.front().gameObject->localPosition();
  BoundsNumber = FromEdges(-size.x / 2, size.y / 2, size.x / 2, -size.y / 2);
  // An end left at the largest float is replaced by the computed one and stays so: later calls
  // find it set.
  auto edge = [](float& manual, double computed) {
    if (manual == std::numeric_limits<float>::max()) manual = float(computed);
    return manual;
  };
  Bounds = FromEdges(edge(ManualPosLeft, first.x - size.x / 2), first.y + size.y / 2,
                     edge(ManualPosRight, ones.x + size.x / 2), first.y - size.y / 2);
  double count = double(slots_.size());
  // Three digits 20 wide on a line of 70 leave 10, so 5 for each of the two gaps.
  if (count >= 2) PaddingWidth = (Bounds.width - size.x * count) / (count - 1);
}

void UINumber::whenFirstFrame() {
  Super::whenFirstFrame();
  if (!isInit_) Init();
}

void UINumber::whenEnabled() {
  Super::whenEnabled();
  // Only the digits in use; the others stay hidden.
  for (int32_t i = 0; i < Length(); ++i) slots_[size_t(i)].Show(true);
}

void UINumber::whenDisabled() {
  for (int32_t i = 0; i < Length(); ++i) slots_[size_t(i)].Show(false);
  Super::whenDisabled();
}

// --- The value.

int32_t UINumber::CalcDigitCount(uint32_t value) {
  // 0 has one digit, too.
  int32_t count = 1;
  while (value /= 10) ++count;
  return count;
}

uint32_t UINumber::Value() {
  if (!isInit_) Init();
  return value_;
}

void UINumber::SetValue(uint32_t value) {
  if (Value() != value) ForceSetValue(value);
}

void UINumber::ForceSetValue(uint32_t value) {
  if (!isInit_) Init();
  auto count = int32_t(slots_.size());
  valueLength_ = CalcDigitCount(value);
  // With four slots 12345 becomes 9999, and Value() gives that back.
  if (valueLength_ > count) {
    value = 0;
    for (int32_t i = 0; i < count; ++i) value = value * 10 + 9;
    valueLength_ = count;
  }
  value_ = value;
  // FillZero 5, value 42 and six slots give three zeros. There are never more than the free slots.
  zeroLength_ = std::clamp(FillZero - valueLength_, 0, count - valueLength_);

  // After the value's own digits only 0 is left of it, which draws the zeros in front.
  for (int32_t i = 0; i < Length(); ++i, value /= 10) Draw(i, int32_t(value % 10));
  for (int32_t i = Length(); i < count; ++i) slots_[size_t(i)].Show(false);
  UpdatePivotPosition();
  UpdateCommas();
  UpdateSigns();
}

void UINumber::Draw(int32_t index, int32_t digit) {
  auto& slot = slots_[size_t(index)];
  if (!slot) return;
  SetSprite(slot, digit);
  if (active() && slot.widget->enabled()) slot.Show(true);  // else when the number is switched on
}

void UINumber::SetSprite(WidgetUICache& slot, int32_t digit) {
  slot.sprite->SetSpriteName(spriteNames_[size_t(digit)]);
}

// --- Places.

void UINumber::PlaceInLine(int32_t count, double ones) {
  for (int32_t i = 0; i < count; ++i) SetX(slots_[size_t(i)], ones - (BoundsNumber.width + PaddingWidth) * i);
}

void UINumber::UpdatePivotPosition() {
  double step = BoundsNumber.width + PaddingWidth, ones = Bounds.xMax() - BoundsNumber.width / 2;
  auto count = int32_t(slots_.size()), unused = count - Length();
  switch (Pivot) {
    case Fixed:
      return;
    case Fixed_LeftAlign: {
      // Counts from the scene's places, so repeated calls don't add up. With places 80, 60, 40, 20
      // and two digits the shift is 40, and the first digit goes from 60 to 20.
      double shift = unused > 0 ? slotOrigins_[size_t(Length())].x : 0;
      for (size_t i = 0; i < slots_.size(); ++i) SetX(slots_[i], slotOrigins_[i].x - shift);
      for (size_t i = 0; i < Commas.size(); ++i) SetX(Commas[i], commaOrigins_[i].x - shift);
      return;
    }
    case Left:
      return PlaceInLine(Length(), ones);
    case Center:
      // The free places are split between both ends: two of four unused with a step of 25 move the
      // ones 25 to the left.
      return PlaceInLine(Length(), ones - step * unused / 2);
    case Right:
      return PlaceInLine(Length(), ones - step * unused);
  }
}

void UINumber::CleanPivotPosition() {
  if (Pivot != Fixed && Pivot != Fixed_LeftAlign)
    PlaceInLine(int32_t(slots_.size()), Bounds.xMax() - BoundsNumber.width / 2);
}

void UINumber::UpdateCommas() {
  if (Pivot != Fixed && Pivot != Fixed_LeftAlign) return;
  int32_t digitsBefore = CommaDigitDistance;
  for (auto& comma : Commas) {
    // With a distance of 3 the first comma needs four digits and the second seven.
    comma.Show(digitsBefore < Length());
    digitsBefore += CommaDigitDistance;
  }
}

void UINumber::UpdateSigns() {
  // An index past the end leaves all signs as they are, while -1 goes on and hides them.
  if (SelectedSign >= int32_t(Signs.size())) return;
  auto first = Length() > 0 ? slots_[size_t(Length() - 1)] : WidgetUICache();
  for (int32_t i = 0; i < int32_t(Signs.size()); ++i) {
    auto& sign = Signs[size_t(i)];
    bool isShown = i == SelectedSign && first;
    sign.Show(isShown);
    if (isShown && sign) PlaceSign(*sign.gameObject, first);
  }
}

void UINumber::PlaceSign(Object& sign, const WidgetUICache& firstDigit) {
  Vec3 own = sign.localPosition();
  // The sign may have another parent than the digit, so it goes there in world space; then only
  // its local x is kept, with its own y and z.
  sign.setPosition(firstDigit.gameObject->position());
  // The pivot's column is 0, 1 or 2 from the left, so the left edge is no, half or a whole width
  // away.
  double toLeftEdge = firstDigit.gameObject->localScale().x * (firstDigit.widget->pivot % 3) / 2;
  sign.setLocalPosition({sign.localPosition().x - toLeftEdge - SignPadding, own.y, own.z});
}
