#include <numbers>

#include "content/local_paths.h"
#include "tools/demo/charts.h"

// The sounds that ship with the game, and the voices of artists. All are played by a few plain instruments.
namespace demo {

namespace {

using namespace AssetControl;

double wave(double hertz, double seconds) { return std::sin(2 * std::numbers::pi * hertz * seconds); }
double chance(int number) {
  return double(uint32_t(number) * 2654435761u >> 8) / (1 << 24);
}  // 0..1, the same anywhere

// Each plays a note that began `since` seconds ago.
double bell(double hertz, double since) {
  return 0.6 * wave(hertz, since) + 0.3 * wave(hertz * 2.76, since) * std::exp(-since * 20);
}
double pluck(double hertz, double since) {
  double sum = 0;
  for (int part = 1; part <= 6; part++) sum += wave(hertz * part, since) * std::exp(-since * part * 4) / part;
  return sum * 0.5;
}
double horn(double hertz, double since) {
  return 0.5 * wave(hertz / 2, since) + 0.3 * wave(hertz * 1.5, since) + 0.15 * wave(hertz * 2.5, since);
}
double wind(double hertz, double since) {  // many tones that know nothing of each other
  double sum = 0;
  for (int i = 0; i < 30; i++) sum += wave(hertz * (1 + 6 * chance(i)), since + i);
  return sum * 0.12;
}
double crowd(double hertz, double since) {
  double sum = 0;
  for (int i = 0; i < 24; i++) {
    double shout = std::max(0.0, wave(0.4 + 0.5 * chance(i), since + 7 * chance(i + 50)));
    sum += shout * wave(hertz * (1 + 2 * chance(i + 100)), since + 0.004 * wave(5 + chance(i), since));
  }
  return sum * 0.12 + wind(hertz * 4, since) * 0.3;
}

struct Effect {
  const char* name;
  double (*instrument)(double hertz, double since);
  double spacing;  // seconds from note to note
  double fade;     // the larger, the shorter
  std::vector<int> steps;
};

const Effect effects[] = {
    {"exp_loop.a.bytes", bell, 0.06, 30, {10, 11, 12, 13, 14}},
    {"fever.a.bytes", pluck, 0.06, 5, {10, 13, 15, 18}},
    {"nomiss.a.bytes", bell, 0.09, 5, {12, 15, 17}},
    {"perfectstage.a.bytes", bell, 0.09, 3, {10, 12, 15, 17, 19, 20}},
    {"select_fail.a.bytes", horn, 0.1, 12, {6, 4}},
    {"star_t.a.bytes", bell, 0.1, 10, {19}},
    {SOUND_SELECT, bell, 0.05, 25, {12, 15}},
    {SOUND_CANCEL, bell, 0.06, 25, {12, 9}},
    {SOUND_DECIDE, bell, 0.07, 14, {10, 12, 15}},
    {SOUND_CARDSELECT, pluck, 0.1, 16, {12}},
    {SOUND_RESUMEBEEP, bell, 0.1, 18, {15}},
    {SOUND_RAVE1, pluck, 0.05, 10, {5, 8, 10, 13}},
    {SOUND_RAVE4, pluck, 0.05, 5, {5, 7, 10, 12, 15, 17, 20}},
    {SOUND_RAVEFAIL, horn, 0.12, 9, {9, 7, 4}},
    {SOUND_GAMEOVER, horn, 0.35, 3, {10, 8, 6, 3}},
    {SOUND_START, pluck, 0.12, 5, {5, 10, 15}},
    {SOUND_LOADINGCHEER, crowd, 1, 0.8, {8}},
    {SOUND_RESULTCHEER, crowd, 0.6, 0.7, {7, 9}},
    {SOUND_RESULTSCORE1S, bell, 0.05, 40, std::vector<int>(20, 14)},
    {SOUND_RESULTSCORE2S, bell, 0.05, 40, std::vector<int>(40, 14)},
    {SOUND_EXCELLENT, bell, 0.08, 5, {10, 12, 14, 15, 17}},
    {SOUND_MISSIONFAILED, horn, 0.25, 5, {7, 4}},
    {SOUND_BOUNS, bell, 0.07, 6, {12, 14, 17, 19}},
    {SOUND_EQUIP, pluck, 0.07, 10, {8, 13}},
    {SOUND_SLIDEGROUPLIST, pluck, 0.1, 30, {9}},
    {SOUND_OPENNORMAL, pluck, 0.12, 4, {5, 8, 10, 12}},
    {SOUND_OPENPREMIUM, bell, 0.1, 2.5, {5, 8, 10, 12, 15, 17, 20}},
    {SOUND_RECIVEWIND, wind, 0.25, 4, {5, 10, 15}},
    {SOUND_CARDRECIEVE, bell, 0.08, 8, {14, 19}},
    {SOUND_POWERUPSUCCESS, bell, 0.09, 4, {10, 13, 15, 18}},
    {SOUND_POWERUPFAIL, horn, 0.15, 6, {8, 5}},
    {SOUND_STAR_PRISM, bell, 0.05, 4, {10, 12, 14, 16, 18, 20, 22, 24}},
    {SOUND_COLLECT_BOX_NORMAL, pluck, 0.1, 5, {8, 10, 13}},
    {SOUND_COLLECT_BOX_PREMIUM, bell, 0.1, 3, {8, 10, 13, 15, 18}},
    {SOUND_TITLE, bell, 0.15, 2, {5, 10, 12, 15}},
    {SOUND_CHANGE_THEME, wind, 0.1, 6, {12}},
    {SOUND_WEEKLY_LEAGUE_TOP, pluck, 0.15, 3, {10, 10, 12, 15}},
    {SOUND_BLUETOOTH_SYNC, bell, 0.1, 30, {15}},
    {SOUND_HEART_ON, pluck, 0.12, 12, {10, 15}},
    {SOUND_AR_MINIGAME_GAME_START, pluck, 0.2, 5, {10, 10, 15}},
    {SOUND_AR_MINIGAME_QUIZ_APPEAR, pluck, 0.06, 10, {10, 13}},
    {SOUND_AR_MINIGAME_QUIZ_CORRECT, bell, 0.12, 6, {12, 17}},
    {SOUND_AR_MINIGAME_QUIZ_INCORRECT, horn, 0.15, 6, {6, 6}},
    {SOUND_AR_MINIGAME_RESULT_POPUP_APPEAR, pluck, 0.08, 6, {7, 10, 12}},
    {SOUND_AR_MINIGAME_TIME_LIMIT, bell, 0.2, 20, {15, 15, 15}},
    {SOUND_AR_MINIGAME_QUIZ_BTN, bell, 0.1, 25, {13}},
    {SOUND_AR_MINIGAME_RESULT_SUCCESS, bell, 0.1, 3, {10, 12, 15, 17, 20}},
    {SOUND_AR_MINIGAME_RESULT_FAILED, horn, 0.25, 4, {9, 7, 5}},
};

File fileOf(const Effect& effect) {
  double seconds = effect.spacing * double(effect.steps.size() - 1) + 4.5 / effect.fade;
  return soundFile(fmt::format("effect {}", effect.name), seconds, [&effect](double now) {
    double sum = 0;
    for (size_t i = 0; i < effect.steps.size(); i++) {
      double since = now - double(i) * effect.spacing;
      if (since < 0 || since > 7 / effect.fade) continue;
      double swell = std::min(since * 300, 1.0);
      sum += effect.instrument(frequencyOf(effect.steps[i]), since) * swell * std::exp(-since * effect.fade);
    }
    auto value = float(std::tanh(sum * 0.8));
    return std::array{value, value};
  });
}

// Fifteen bars: then it goes on with its beginning as if nothing were.
struct Music {
  const char* name;
  int number;
  double beatsPerMinute;
};
const Music musics[] = {
    {BGM_MAIN,              31, 120},
    {BGM_RESULT,            32, 100},
    {BGM_SHOP,              33, 150},
    {BGM_INVENTORY,         34, 96 },
    {BGM_LIVETHEME,         35, 80 },
    {SOUND_AR_MINIGAME_BGM, 36, 150},
};

// A vowel of a voice: how strong a tone of that frequency is in it.
double strengthIn(int vowel, double hertz) {
  constexpr double formants[][3] = {
      {800, 1300, 2700},
      {450, 2000, 2800},
      {320, 2500, 3200},
      {500, 900,  2600},
      {350, 750,  2500}
  };
  double strength = 0;
  for (double formant : formants[vowel]) strength += 1 / (1 + std::pow((hertz - formant) / 120, 2));
  return strength;
}

}  // namespace

std::string speech(World& world, const std::string& name, int speaker, int line) {
  constexpr double syllable = 0.18;
  constexpr int parts = 14;
  struct Syllable {
    double pitch;
    std::array<double, parts> strengths;
  };
  std::vector<Syllable> syllables(size_t(3 + line % 4));
  for (int at = 0; auto& each : syllables) {
    each.pitch = (230 + 35 * speaker) * (1 + 0.25 * chance(line * 8 + at) - 0.02 * at);
    int vowel = int(5 * chance(speaker + line * 8 + at++));
    for (int part = 0; part < parts; part++)
      each.strengths[size_t(part)] = strengthIn(vowel, each.pitch * (part + 1)) / std::sqrt(part + 1);
  }
  auto sample = [=](double now) {
    auto at = size_t(now / syllable);
    if (at >= syllables.size()) return std::array{0.f, 0.f};
    double sum = 0;
    for (int part = 0; part < parts; part++)
      sum += wave(syllables[at].pitch * (part + 1), now) * syllables[at].strengths[size_t(part)];
    auto value = float(0.35 * sum * std::sqrt(std::sin(std::numbers::pi * (now / syllable - double(at)))));
    return std::array{value, value};
  };
  return world.file(name + ".ogg", soundFile(fmt::format("speech {} {}", speaker, line),
                                             syllable * double(syllables.size()) + 0.1, sample));
}

void addShippedSounds(World& world) {
  for (auto& effect : effects) world.file(fmt::format("shipped/soundfx/{}", effect.name), fileOf(effect));
  for (auto& music : musics) {
    Tune tune{.number = music.number, .beatsPerMinute = music.beatsPerMinute};
    tune.seconds = secondOf(tune, 15 * 4);
    world.file(fmt::format("shipped/bgm/{}", music.name), songFile(tune));
    if (music.name == SOUND_AR_MINIGAME_BGM) world.file(fmt::format("shipped/soundfx/{}", music.name), songFile(tune));
  }
  world.file("shipped/sync/sync.a.bytes", songFile(syncTune));
  world.file("shipped/tutorial/tutorial.a.bytes", songFile(lessonTune));
  chart(world, "shipped/sync/sync", syncChart(), "sync.a.bytes");
  chart(world, "shipped/tutorial/tutorial", lessonChart(), "tutorial.a.bytes");
}

}  // namespace demo
