#pragma once
#include "foundation/record.h"

// The questions of the outside studio's balance game. Not those of the true-or-false quiz, which has a class of the
// same name.
namespace korrimo {

class ARQuizControl {
 public:
  struct Data {
    int32_t Code = 0, GroupCode = 0;
    int32_t MemberCode = 0;  // from 1 on
    int32_t Answer = 0;      // that the member prefers: 1 or 2
    std::string Context;
    std::vector<std::string> AnswerContext;
    static const JsonFields& Fields();
  };

  static void Load();
  static std::vector<Data> GetARQuizData(int32_t membercode);  // in the order of the file
};

}  // namespace korrimo
