#pragma once
#include "data/storage.h"

// What opens when the camera sees a picture.
struct ARData : IAsset {
  std::string ARTrackedImage;
  int32_t contensType = 0;  // ARControl::ContentType
  std::string ARVideo;
  std::optional<int32_t> contentsLocalePopup;
  std::optional<int32_t> timeLimit;  // seconds
  std::optional<int32_t> answerScore;
  std::optional<int32_t> wrongAnswerTime;  // seconds lost
  std::optional<int32_t> quizGroupCode;    // ARQuizData::group
  std::optional<int32_t> rewardScore;
  static const JsonFields& Fields();
};

struct ARQuizData : IAsset {
  int32_t group = 0;
  int32_t question = 0;
  int32_t answer = 0;  // 0: false
  static const JsonFields& Fields();
};
