/*
 * Shows the member who asks and keeps the list of questions drawn for the game. LoadData fills in
 * places and pictures by the member's number, and enabling the object then puts it below its
 * place, from where tween_Start lifts it. Later calls swap the picture, move it between its two
 * places and animate height or colour. One member at a time is registered as the instance.
 */
#include "ar/korrimo/quiz/member.h"

#include "ar/film_surface.h"
#include "ar/korrimo/quiz/rules.h"
#include "ar/korrimo/quiz/tweens.h"
#include "content/bundles.h"
#include "foundation/format.h"
#include "foundation/system.h"

namespace korrimo {

COMPONENT(quiz_Member)

namespace {

// Indexed by the member's number from 0. Member 0 asks at height 0.366 and reacts at 0.581.
struct Places {  // in the classroom
  Vec2 asks, reacts;
} constexpr places[] = {
    {{0.01, 0.366},   {0.05, 0.581}  },
    {{-0.016, 0.366}, {0.003, 0.581} },
    {{-0.033, 0.388}, {0, 0.6}       },
    {{-0.045, 0.388}, {0.017, 0.614} },
    {{0.02, 0.388},   {-0.034, 0.624}},
    {{0.065, 0.265},  {-0.064, 0.564}},
    {{0.027, 0.388},  {0.041, 0.663} },
};
constexpr double depth = -0.13;

Ref<quiz_Member> current;

Shared<Sprite> Picture(int32_t member, const char* mood) {
  constexpr double height = 9;  // of a member that is shown at a tenth of its size
  return SpriteOf(AssetLoader::LoadTexture(Text::Format("KORRIMO/Members/{0}_{1}", member + 1, mood)), height);
}

// Who reacts stands higher; the picture hangs lower, or its end would show above the desk.
Shared<Sprite> Reaction(int32_t member, const char* mood) {
  auto picture = Picture(member, mood);
  if (picture) picture->pivot.y = 0.69;
  return picture;
}

}  // namespace

void quiz_MemberData::QuizListReset() {
  QuizList.clear();
  questCount = 0;
}

// Leaves questCount alone, so it counts on LoadData having reset it. Numbers are drawn from 0 up
// to the smaller of the table's size and questionsOfMember.
void quiz_MemberData::QuizCreate(int32_t questions) {
  QuizList = DrawQuestions(0, std::min(questions, questionsOfMember), &SystemExtension::RandomRange);
}

Ref<quiz_Member> quiz_Member::Instance() { return current; }

void quiz_Member::LoadData(int32_t member) {
  // A number outside the table takes the nearest entry, so 9 gives the last place and -1 the
  // first; the pictures still go by the number as given.
  auto& [asks, reacts] = places[size_t(std::clamp(member, 0, int32_t(std::size(places)) - 1))];
  data.defaultPos = {asks.x, asks.y, depth};
  data.oxPos = {reacts.x, reacts.y, depth};
  data.startPos = {asks.x, asks.y - 1, depth};
  data.sprite_Normal = Picture(member, "normal");
  data.sprite_O = Reaction(member, "good");
  data.sprite_X = Reaction(member, "bad");
  data.QuizListReset();
}

void quiz_Member::whenEnabled() {
  Super::whenEnabled();
  // Leaves before anything is set, so the member already registered keeps its role.
  if (current && current != this) return object()->destroy();  // another one asks already
  current = this;
  object()->setLocalPosition(data.startPos);
  object()->setLocalScale({0.1, 0.1, 0.1});
  object()->setLocalRotation({});
  SetMotion(Normal);
}

void quiz_Member::whenDestroyed() {
  // A surplus member that destroys itself must not wipe out the registration of the first.
  if (current == this) current = nullptr;
  Super::whenDestroyed();
}

void quiz_Member::SetMotion(int32_t motion) {
  // In the order of Motion. A number outside it leaves the present picture.
  const Shared<Sprite>* pictures[] = {&data.sprite_Normal, &data.sprite_O, &data.sprite_X};
  if (motion >= 0 && motion < std::ssize(pictures)) object()->get<SpriteRenderer>()->sprite = *pictures[motion];
}

void quiz_Member::SetPosition(int32_t place) {
  if (place == 0) object()->setLocalPosition(data.defaultPos);
  if (place == 1) object()->setLocalPosition(data.oxPos);
}

void quiz_Member::SetHeight(double y) {
  auto at = object()->localPosition();
  object()->setLocalPosition({at.x, y, at.z});
}

void quiz_Member::tween_Start(std::function<void()> risen) { startTask(Rise(std::move(risen))); }

Task quiz_Member::Rise(std::function<void()> risen) {
  double from = data.startPos.y, to = data.defaultPos.y;
  // OutBack carries the member a little above its place before it settles there; risen is called
  // only after that.
  co_await Move(1, Ease::OutBack, [=, this](double part) { SetHeight(from + (to - from) * part); });
  if (risen) risen();
}

// Darkens to 0.4 in one second and is bright again half a second later. The second move is delayed
// by the length of the first, or both would set the colour at once. Halfway down the light is 1 -
// 0.6 * 0.5 = 0.7.
void quiz_Member::tween_Sad() {
  auto sprite = object()->get<SpriteRenderer>();
  auto shade = [sprite](double from, double to) {
    return [=](double part) {
      auto light = float(from + (to - from) * part);
      sprite->color = {light, light, light, 1};
    };
  };
  startTask(Move(1, Ease::Linear, shade(1, 0.4)));
  startTask(Move(0.5, Ease::Linear, shade(0.4, 1), 1));
}

void quiz_Member::tween_Question() {
  // Read once for both halves of the hop, so it lands where it began. SetPosition has to come
  // before, or the hop would start from the old height.
  double from = object()->localPosition().y;
  startTask(Move(0.15, Ease::OutSine, [=, this](double part) { SetHeight(from + 0.1 * part); }));
  startTask(Move(0.15, Ease::InSine, [=, this](double part) { SetHeight(from + 0.1 * (1 - part)); }, 0.15));
}

}  // namespace korrimo
