#pragma once
#include "widgets/widget_ui_cache.h"

// Shows a number: the score, the combo. Every child with a sprite is a digit, named by its place: "0" are the ones, "1"
// the tens. They are all there from the beginning; a value only chooses their sprites and moves them. What is too long
// shows as 9s. Commas and signs stand below a plain child.
class UINumber : public Component {
 public:
  // Where the digits in use stand. Fixed: where the scene has them. Fixed_LeftAlign: so that the first one is at the
  // left end. The others keep to one line: Left has the ones at its right end, Right the first digit at its left end.
  enum PivotType : int { Left, Center, Right, Fixed, Fixed_LeftAlign };

  std::string NumberSpriteNamePrefix;  // a digit's sprite is called this and the digit
  PivotType Pivot = Left;
  int32_t InitValue = 0;
  int32_t FillZero = 0;  // at least so many digits, with zeros in front
  // The ends of the line; the largest float: where the digits stand in the scene.
  float ManualPosLeft = std::numeric_limits<float>::max(), ManualPosRight = std::numeric_limits<float>::max();

  std::vector<WidgetUICache> Commas;  // from the right; only for fixed places
  int32_t CommaDigitDistance = 3;
  std::vector<WidgetUICache> Signs;  // one of them stands left of the number
  int32_t SelectedSign = -1;         // -1: none
  float SignPadding = 0;

  uint32_t Value();
  void SetValue(uint32_t);       // draws it when it differs
  void ForceSetValue(uint32_t);  // in any case
  void Refresh() { ForceSetValue(uint32_t(InitValue)); }
  int32_t ValueLength() const { return valueLength_; }
  int32_t ZeroLength() const { return zeroLength_; }
  int32_t Length() const { return valueLength_ + zeroLength_; }  // digits in use
  static int32_t CalcDigitCount(uint32_t);

  void Init();  // looks for the digits; done by the first use, too
  bool IsInit() const { return isInit_; }
  const std::vector<WidgetUICache>& NumberSprites() const { return slots_; }  // the ones first
  void CalculateBounds();     // after the digits were moved or their size has changed
  void CleanPivotPosition();  // puts them all back in line
  Rect Bounds, BoundsNumber;  // of the whole number; of a digit around its middle
  double PaddingWidth = 0;    // between two digits

  void whenFirstFrame() override;
  void whenEnabled() override;
  void whenDisabled() override;
  FIELDS(UINumber, Component, NumberSpriteNamePrefix, Pivot, InitValue, FillZero, ManualPosLeft, ManualPosRight, Commas,
         CommaDigitDistance, Signs, SelectedSign, SignPadding)

 protected:
  virtual WidgetUICache CreateNumberObject(Ref<Object> child);  // an empty handle: it is no digit
  virtual void SetSprite(WidgetUICache& slot, int32_t digit);

 private:
  bool isInit_ = false;
  uint32_t value_ = 0;
  int32_t valueLength_ = 0, zeroLength_ = 0;
  std::array<Name, 10> spriteNames_;
  std::vector<WidgetUICache> slots_;
  std::vector<Vec3> slotOrigins_, commaOrigins_;  // where the scene has them

  void FindSlots();
  void Draw(int32_t slot, int32_t digit);
  void UpdatePivotPosition();
  void UpdateCommas();
  void UpdateSigns();
  void PlaceSign(Object& sign, const WidgetUICache& firstDigit);
  void PlaceInLine(int32_t count, double ones);
};
