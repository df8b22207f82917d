/*
 * Binds the JSON of the camera pictures and their quiz questions to ARData and ARQuizData; the
 * code comes through IAsset.
 */
#include "data/records/ar.h"

#include "data/marks.h"

// "contensType" is spelled this way in the JSON too, so the string must stay even if the member is
// renamed.
const JsonFields& ARData::Fields() {
  static const JsonFields list = jsonFields<ARData, IAsset>({
      {"ARTrackedImage", &ARData::ARTrackedImage, Url(Media::Image)},
      {"contensType", &ARData::contensType},
      {"ARVideo", &ARData::ARVideo, Url(Media::Video)},
      {"contentsLocalePopup", &ARData::contentsLocalePopup, CodeOf("LocalePopupData")},
      {"timeLimit", &ARData::timeLimit},
      {"answerScore", &ARData::answerScore},
      {"wrongAnswerTime", &ARData::wrongAnswerTime},
      {"quizGroupCode", &ARData::quizGroupCode},
      {"rewardScore", &ARData::rewardScore}
  });
  return list;
}

const JsonFields& ARQuizData::Fields() {
  static const JsonFields list = jsonFields<ARQuizData, IAsset>({
      {"group", &ARQuizData::group},
      {"question", &ARQuizData::question, TextCode()},
      {"answer", &ARQuizData::answer}
  });
  return list;
}
