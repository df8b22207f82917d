#pragma once
#include "ui/sprites.h"
#include "ui/ui_cache.h"
#include "ui/view.h"

// A row of elements that stays at one side of its own rectangle, however many of them are in use.
class AlignedBox : public ManagedComponent {
 public:
  enum ALIGN : int { Left, Center, Right, Fixed };  // where the layout's row, which ends at x 0, is moved to

  Ref<SpritesComponent> sprites;
  ALIGN align = Left;
  Ref<Object> alignBase;  // holds the elements; only its x is moved
  std::vector<UICache> elems;
  float spacing = 0;

  Ref<Object> CachedRectTransform() const { return object(); }
  Vec2 SizeArea() const;
  void ShowElems(int count, bool value);  // the first ones

  virtual void UpdateAlignment();
  virtual int Count() const = 0;  // of elements in use
  virtual double GetWidth(int index) const;
  virtual double ActualWidth() const;

  void whenEnabled() override;
  void whenDisabled() override;
  FIELDS(AlignedBox, ManagedComponent, sprites, align, alignBase, elems, spacing)
};

// A number with a sprite for each digit. The first slot is that of the units, and the layout places the others to its
// left. A number that is too long shows as nines.
class NumberBox : public AlignedBox {
 public:
  int fillZero = 0;  // digits at least
  std::vector<UICache> commas;
  float commaSpacingBefore = 0, commaSpacingAfter = 0;
  int commaVisibleTerm = 3;  // digits between two commas
  std::vector<UICache> signs;
  float signPadding = 0;

  uint32_t Value() const { return value_; }
  void ChangeValue(uint32_t);  // draws only another one
  void SetValue(uint32_t);     // draws it in any case
  int ValueCount() const { return valueCount_; }
  int ZeroCount() const { return zeroCount_; }  // of leading zeros
  int Count() const override { return valueCount_ + zeroCount_; }
  static int CalcDigitCount(uint32_t value);

  bool UseComma() const { return !commas.empty(); }
  bool UseSign() const { return SelectedSignObject(); }
  int SelectedSign() const { return selectedSign_; }
  void SetSelectedSign(int index) { selectedSign_ = index; }  // shown by the next SetValue; -1: none
  const UICache* SelectedSignObject() const;

  double NumberWidth() const { return GetWidth(0); }
  double CommaWidth() const;
  double SignWidth() const;
  double ActualWidth() const override;

  virtual void SetSprite(UICache& co, uint32_t number);
  void UpdateEtc();  // commas and sign

  FIELDS(NumberBox, AlignedBox, fillZero, commas, commaSpacingBefore, commaSpacingAfter, commaVisibleTerm, signs,
         signPadding)

 private:
  uint32_t value_ = 0;
  int valueCount_ = 0, zeroCount_ = 0;
  int selectedSign_ = -1;

  void ShowDigit(int slot, uint32_t digit);
};

class NoteCount : public View {
 public:
  Ref<NumberBox> number;

  using View::Refresh;
  void Refresh(int32_t);
  void RefreshNegative(int32_t);  // with its sign; only for a box that has signs
  FIELDS(NoteCount, View, number)
};
