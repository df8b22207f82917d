#pragma once
#include "data/records/ar.h"

// The questions of the true-or-false quiz. Open with the master tables; they stay until the next opening.
class ARQuizControl {
 public:
  struct Data {
    Shared<ARQuizData> model;

    int16_t Code() const { return model->code; }
    int32_t GroupCode() const { return model->group; }
    int32_t Question() const { return model->question; }  // the code of its text
    bool Answer() const { return model->answer != 0; }
    std::string Context() const;  // the sentence, in the present language
  };

  static void Open();
  static std::vector<Data> GetARQuizData(int32_t groupCode);  // in the order of the table
};
