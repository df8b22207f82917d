#include "tools/demo/ar.h"

#include "data/records/ar.h"
#include "tools/demo/cast.h"
#include "tools/demo/media.h"
#include "tools/demo/painted.h"
#include "tools/demo/portraits.h"
#include "tools/demo/studio.h"
#include "tools/demo/tracking_picture.h"

// Pictures that come alive before the camera, and the questions of their quizzes.
namespace demo {

namespace {

std::string picture(World& world, int code) {
  constexpr int size = 512;
  return world.file(fmt::format("ar/{}.png", code),
                    painted(fmt::format("splinters with a large {}", code), size, size,
                            [code] { return trackingPicture(size, uint32_t(code), std::to_string(code)); }));
}

std::string greeting(World& world, int code) {
  return portraitFilm(world, fmt::format("ar/{}.mp4", code),
                      {.width = 320, .height = 320, .artist = code + 4, .scene = sceneOf(code), .isFramed = false});
}

enum Content { Video, MiniGame, Nothing };

void addPictures(World& world) {
  struct Row {
    Content content;
    std::optional<int32_t> timeLimit{}, answerScore{}, wrongAnswerTime{}, quizGroup{}, rewardScore{};
  };
  const Row rows[] = {
      {Video},
      {MiniGame, 60, 10, 3, 1, 50},
      {Nothing},
      {MiniGame, {}, 10, {}, 2},
      {MiniGame, {}, 10}, // shows nothing: it has no questions
      {Video}, // whose reward everybody has
  };
  int code = 0;
  for (auto& row : rows) {
    auto& seen = world.add<ARData>(++code);
    seen.ARTrackedImage = picture(world, code);
    seen.contensType = row.content;
    if (row.content == Video) seen.ARVideo = greeting(world, code);
    seen.timeLimit = row.timeLimit;
    seen.answerScore = row.answerScore;
    seen.wrongAnswerTime = row.wrongAnswerTime;
    seen.quizGroupCode = row.quizGroup;
    seen.rewardScore = row.rewardScore;
  }
}

void addQuestions(World& world) {
  constexpr struct {
    int group;
    const char *korean, *english;
    bool answer;
  } questions[] = {
      {1, "한 박자는 8분음표 두 개다.",            "Two eighth notes are one beat.",            true },
      {1, "슈퍼 퍼펙트는 미스보다 낮다.",          "A super perfect is less than a miss.",      false},
      {1, "카드 등급은 다섯 가지다.",              "Cards have five grades.",                   true },
      {1, "하드는 이지보다 쉽다.",                 "Hard is easier than easy.",                 false},
      {1, "콤보는 미스로 끊긴다.",                 "A miss ends a combo.",                      true },
      {1, "하루는 30시간이다.",                    "A day has 30 hours.",                       false},
      {2, "헤드폰은 시간이 지나면 다시 채워진다.", "Headphones fill up again by themselves.",   true },
      {2, "리그는 매일 새로 시작된다.",            "A league begins anew every day.",           false},
      {2, "같은 테마의 카드는 함께 더 강하다.",    "Cards of one theme are stronger together.", true },
  };
  for (auto& question : questions) {
    auto& row = world.add<ARQuizData>();
    row.group = question.group;
    row.question = world.text(question.korean, question.english);
    row.answer = question.answer;
  }
}

}  // namespace

void addAR(World& world) {
  addPictures(world);
  addQuestions(world);
  addStudio(world);
}

}  // namespace demo
