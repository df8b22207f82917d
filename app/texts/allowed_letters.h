#pragma once
#include "foundation/types.h"

// Which characters players may type, by the table "InputCharRangeData". Open while the contents are.
class InputControl {
 public:
  static void Open();  // throws std::invalid_argument for a row that is no range
  static void Close();
  static bool IsOpened();

  static bool IsVaild(int32_t charNum);  // a UTF-16 unit. Nothing is while it isn't open
  // Without what may not be typed. Each half of a surrogate pair is tested alone.
  static std::string Filtering(const std::string&);
};

// Words that others shall not read, by the table "WordFilterData". Open while the contents are.
class WordFilterControl {
 public:
  static void Open();
  static void Close();
  static bool IsOpened();

  static const std::vector<std::string>& Keywords();  // in the table's order
  static std::string Masking(std::string text);       // "*" in place of each of their letters
};
