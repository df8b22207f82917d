/*
 * Fills a world with the files of the studio demo: pictures, chat bubbles, sounds, two JSON tables
 * and a CSV. The closing function runs five independent steps in turn, and their shared state is
 * the world that each of them adds files to. Texts go in as a description paired with a function
 * that writes the file, while pictures and sounds come from helpers that build such an entry.
 * Members are counted from 0 in the loops but from 1 in file names and tables. The artist records
 * must be in the world beforehand, because captions, signs and profiles take their names from
 * them.
 */
#include "tools/demo/studio.h"

#include <fstream>

#include "ar/korrimo/quiz_text_manager.h"
#include "content/extra_resources.h"
#include "data/records/cards.h"
#include "engine/picture_files.h"
#include "tools/demo/balance_questions.h"
#include "tools/demo/cast.h"
#include "tools/demo/charts.h"
#include "tools/demo/film_words.h"
#include "tools/demo/media.h"
#include "tools/demo/moods.h"
#include "tools/demo/music/effects.h"
#include "tools/demo/painted.h"
#include "tools/demo/portraits.h"
#include "tools/demo/tracking_picture.h"

namespace demo {

namespace {

// They are called as on their cards.
std::string nameOf(const World& world, int member) {
  // Artist numbers start at 1 and serve as positions here, so the records must be in the order of
  // their numbers, without gaps.
  return world.all<ArtistData>()[size_t(artistOf(member) - 1)]->artistName;
}
std::string profileOf(const World& world, int member) {
  // The array is sized by the member count, so more endings than members fail to compile, but too
  // few would leave null pointers for the last members. Add an ending with each new member.
  constexpr const char* endings[members] = {"sings", "live", "sky", "beat", "stage", "dances", "home"};
  auto name = nameOf(world, member);
  // Lowers the first letter and leaves the rest as it is, so a name like "Anna" with the ending
  // "sings" becomes "@anna.sings".
  name[0] = char(std::tolower(name[0]));
  return fmt::format("@{}.{}", name, endings[member]);
}

constexpr Color32 pink{212, 42, 134, 255}, violet{92, 52, 178, 255};

std::string shippedPicture(const std::string& name) { return "shipped/textures/KORRIMO/" + name; }

// The text serves both as the description of the file and as its content. The writer holds its own
// copy, so it stays valid however late it runs, and binary mode keeps line ends the same on each
// platform.
void shipText(World& world, const std::string& name, const std::string& text) {
  world.file("shipped/KORRIMO/" + name,
             {text, [text](const std::filesystem::path& path) { std::ofstream(path, std::ios::binary) << text; }});
}

// --- Cards that are held into the camera: three of each member.

void addTrackingPictures(World& world) {
  constexpr const char* contents[] = {"Video", "Minigame", "VideoCall"};
  constexpr const char* captions[] = {"SHOW", "GAME", "CALL"};
  Json::Array rows;
  for (int content = 0; content < 3; content++)
    for (int member = 0; member < members; member++) {
      auto name = fmt::format("{}_{}", contents[content], member + 1);
      // The seed is different for each card, so no two share their splinters. With seven members,
      // the third member's card of the second content gets 100 + 1 * 7 + 2 = 109, and its Code
      // below is 10.
      int seed = 100 + content * members + member;
      auto caption = fmt::format("{}\n{}", nameOf(world, member), captions[content]);
      constexpr int size = 384;
      world.file(shippedPicture("TrackingImages/" + name + ".png"),
                 painted(fmt::format("splinters {} with {}", seed, caption), size, size,
                         [=] { return trackingPicture(size, uint32_t(seed), caption); }));
      // Code and MemberCode count from 1, but ContentType from 0. ARImagePath is the bare name,
      // without the folder and the ending under which the picture is filed.
      rows.push_back(Json::Object{
          {"Code",        content * members + member + 1                              },
          {"GroupCode",   3                                                           },
          {"MemberCode",  member + 1                                                  },
          {"ContentType", content                                                     },
          {"ARImagePath", name                                                        },
          {"ARVideoPath", ""                                                          },
          {"Context",     Json::Array{nameOf(world, member), profileOf(world, member)}},
      });
    }
  shipText(world, "Data/ardata.json", Json(rows).text());
}

// --- Their pictures

// A message of a chat: its words with room at all sides, on a round bubble that is as large as they need.
constexpr int besideWords = 26, aboveWords = 12;

// The height follows from the line breaks: one break makes two lines, 68 pixels. The width leaves
// the side margins free, so that even words that fill it fit into the bubble once the margins are
// added back.
Picture wordsIn(int width, const std::string& words) {
  constexpr int line = 34;
  auto lines = int(1 + std::ranges::count(words, '\n'));
  return {width - 2 * besideWords, lines * line, {}, words, Figure::None, 0, true};
}

// Draws the words first, measures how wide they came out, then lays a bubble of that size around
// them. The result still has the full width and height, and what the bubble doesn't cover stays
// transparent. The bubble must fit: in 96 rows there is room for two lines (68 + 24 = 92), but a
// third would need 126 and lead to indices before the start of the buffer.
std::vector<Color32> drawBubble(int width, int height, const Picture& words) {
  constexpr float radius = 28;
  auto letters = *engine::readPicture(draw(words));
  // Starts with the bounds crossed, so that the first column with ink sets both. Ink in columns 40
  // to 239 gives a length of 200 + 52 = 252.
  int first = letters.width, last = 0;  // columns with letters
  for (int i = 0; i < int(letters.colors.size()); ++i)
    if (letters.colors[size_t(i)].a)
      first = std::min(first, i % letters.width), last = std::max(last, i % letters.width);
  int length = last - first + 1 + 2 * besideWords, tall = letters.height + 2 * aboveWords;

  std::vector<Color32> pixels(size_t(width * height), Color32{0, 0, 0, 0});
  for (int y = 0; y < tall; ++y)
    for (int x = 0; x < length; ++x) {
      // How far the pixel reaches into the corner zone, per axis; 0 along the straight parts. The
      // distance from the corner's centre then decides the opacity, with half a pixel of
      // softening: a straight edge gets 0.5, the outermost corner pixel 0.
      float outX = std::max(radius - float(std::min(x, length - 1 - x)), 0.f);
      float outY = std::max(radius - float(std::min(y, tall - 1 - y)), 0.f);
      // Shifts the words so that their first column with ink lands right after the left margin.
      // Pixels in the margins may fall outside the drawn words and must not be looked up there.
      int atX = x - besideWords + first, atY = y - aboveWords;
      bool isBeside = atX < 0 || atY < 0 || atX >= letters.width || atY >= letters.height;
      auto ink = isBeside ? Color32{0, 0, 0, 0} : letters.colors[size_t(atY * letters.width + atX)];
      // Blends from the bubble's colour to the ink by the ink's opacity: 0 keeps the bubble, 255
      // gives the pure ink. The ink doesn't affect the opacity of the result, which comes from the
      // rounded shape alone.
      auto mix = [&](int face, int part) { return uint8_t(face + (part - face) * ink.a / 255); };
      // The bubble takes the last rows of the buffer and starts at its first column. A bubble 58
      // high in 96 rows begins at row 38.
      pixels[size_t((height - tall + y) * width + x)] = {
          mix(88, ink.r), mix(72, ink.g), mix(196, ink.b),
          uint8_t(255 * std::clamp(radius - std::hypot(outX, outY) + 0.5f, 0.f, 1.f))};
    }
  return pixels;
}

// Portraits and film words are made per member, while the chat bubbles are one set without a
// member in their names.
void addPictures(World& world) {
  for (int member = 0; member < members; member++) {
    auto number = std::to_string(member + 1);
    // The last argument is optional, as just the calls shift their view by it.
    auto add = [&](const char* folder, int width, int height, decltype(Portrait::look) look, float above = 0) {
      portrait(world, shippedPicture(fmt::format("{}/{}", folder, number)),
               {.width = width,
                .height = height,
                .artist = artistOf(member),
                .look = look,
                .scene = sceneOf(ExtraResourceCodes::KORRIMO_AR_VIDEOCALL[size_t(member)]),  // as in the film
                .isFramed = false,
                .above = above});
    };
    add("Calls", 270, 480, Portrait::Painted, aboveCaller);
    add("Faces", 136, 136, Portrait::Round);
    add("Emoticons", 160, 132, Portrait::CutOut);
    constexpr const char* words[] = {"Hi!",    "Love\nyou", "Thank\nyou", "See you\nsoon", "Sing\nwith me",
                                     "Smile!", "For you",   "Always",     "Good\nluck",    "Dream\non"};
    // Colours alternate, beginning with violet for the file that ends in _1.
    for (int i = 0; i < int(std::size(words)); i++)
      world.file(shippedPicture(fmt::format("Writing/{}_{}.png", number, i + 1)),
                 filmWords(240, 144, words[i], i % 2 ? pink : violet));
  }
  struct Chat {
    const char *name, *text;
  } constexpr chats[] = {
      {"before_1_1", "The rehearsal is over,\nand I thought of you."},
      {"before_1_2", "Have you eaten?"                              },
      {"before_2_1", "I found a song\nthat you will like."          },
      {"before_2_2", "Shall I sing it?"                             },
      {"before_3_1", "It snows here!"                               },
      {"before_3_2", "Are you warm?"                                },
      {"call_1",     "That was much too short!\nCall me tomorrow."  },
      {"call_2",     "Your voice made my day."                      },
      {"call_3",     "Good night. Sleep well!"                      },
      {"call_4",     "Until next time."                             },
      {"reject_1",   "You are busy?\nThen later!"                   },
      {"reject_2",   "I will try again soon."                       },
      {"reject_3",   "No time? I can wait."                         },
      {"reject_4",   "Write to me!"                                 },
  };
  for (auto& [name, text] : chats) {
    constexpr int width = 392, height = 96;
    auto words = wordsIn(width, text);
    // The description contains that of the words, so bubbles with different texts are told apart.
    // The words are copied into the function because the loop variable is gone after each round.
    world.file(shippedPicture(fmt::format("Chats/{}.png", name)),
               painted("round chat bubble " + words.description(), width, height,
                       [words] { return drawBubble(width, height, words); }));
  }
}

// --- Their sounds are those of the game, with other meanings.

void addSounds(World& world) {
  // Pairs the clip's new name with the effect it is taken from. An effect may serve twice, as
  // heart_on does.
  constexpr std::pair<const char*, const char*> clips[] = {
      {"Ringtone",   "rainbow_star"},
      {"Message",    "cardselect"  },
      {"Sparkle",    "heart_on"    },
      {"GameStart",  "start"       },
      {"Bubble",     "easy"        },
      {"Heart",      "heart_on"    },
      {"VideoHeart", "cardreceive" },
      {"Rain",       "cancel"      },
      {"Curtain",    "change_theme"},
      {"DoorOpen",   "opennormal"  },
      {"Wind",       "recivewind"  },
      {"DoorBell",   "bonus"       },
      {"Spawn",      "star_t"      },
  };
  auto& sounds = effects().sounds;
  for (auto& [clip, effect] : clips) {
    auto score = sounds.find(fmt::format("{}.a.bytes", effect));
    // A misspelt or removed effect stops the building here, with its name, instead of leaving a
    // clip out.
    if (score == sounds.end()) throw WrongWorld(fmt::format("there is no effect {}", effect));
    world.file(fmt::format("shipped/KORRIMO/Sounds/{}.a.bytes", clip), soundFile(score->second));
  }
  world.file("shipped/KORRIMO/Sounds/BGM.a.bytes", soundFile(scoreOf("screen_minigame")));
}

// --- The balance game

void addQuestions(World& world) {
  namespace quiz_TextManager = korrimo::quiz_TextManager;
  // One table feeds both files, the CSV as it stands and the JSON converted from it, so the two
  // can't disagree.
  std::string table = "Code,GroupCode,MemberCode,Answer,Context,AnswerContext1,AnswerContext2\n";
  for (int member = 0; member < members; member++)
    for (int i = 0; i < int(std::size(balanceQuestions)); i++) {
      auto& [question, first, second] = balanceQuestions[i];
      // Codes run on from member to member. The preferred answer is 1 or 2, scattered but the same
      // at each run: for the third question and the second member, (10 + 3) % 7 = 6 is even and
      // gives 1.
      int code = member * int(std::size(balanceQuestions)) + i + 1, preferred = (i * 5 + member * 3) % 7 % 2 + 1;
      table += fmt::format("{},3,{},{},", code, member + 1, preferred);
      // The first member's rows carry the texts, and the others leave these three columns empty
      // but keep their commas, so each row has seven columns. Quotes allow commas within a
      // question.
      table += member == 0 ? fmt::format("\"{}\",\"{}\",\"{}\"\n", question, first, second) : ",,\n";
    }
  shipText(world, "QuizData/balance.csv", table);
  auto questions = quiz_TextManager::CSVtoJSON(korrimo::CSVReader::Parse(table));
  // The saving function gets the folder and not the path, so it chooses the file name itself,
  // which has to match the one given here. A failed save is raised as an error when the file is
  // written.
  world.file("shipped/KORRIMO/Data/arquizdata.json", {questions, [questions](const std::filesystem::path& path) {
                                                        if (!quiz_TextManager::DataSave(questions, path.parent_path()))
                                                          throw WrongWorld("the balance game has no questions");
                                                      }});
}

void addClassroom(World& world) {
  constexpr const char* words[] = {"So close!", "Once more?", "I had fun!", "You know me",
                                   "a little",  "better now", "My heart",   "is yours!"};
  for (int i = 0; i < int(std::size(words)); i++)
    world.file(shippedPicture(fmt::format("Words/{}.png", i + 1)), filmWords(560, 140, words[i], pink));
  for (int member = 0; member < members; member++) {
    world.file(shippedPicture(fmt::format("Signs/{}.png", member + 1)),
               filmWords(480, 200, fmt::format("with love,\n{}", nameOf(world, member)), violet));
    // The first pair spells out its type so that the braced ones after it can follow.
    for (auto& [name, mood] : {
             std::pair("normal", Mood::Plain), {"good", Mood::Happy},
               {"bad",  Mood::Sad  }
    })
      world.file(shippedPicture(fmt::format("Members/{}_{}.png", member + 1, name)), moodFile(artistOf(member), mood));
    // The ending picks the scene as an offset from MemberF, so each member is shown in the same
    // three scenes.
    for (int ending = 1; ending <= 3; ending++)
      portrait(world, shippedPicture(fmt::format("Stills/{}_{}", member + 1, ending)),
               {.width = 270,
                .height = 480,
                .artist = artistOf(member),
                .scene = sceneOf(ExtraResourceCodes::MemberF + ending),
                .isFramed = false});
  }
}

}  // namespace

// Call it once the world has its artists. The steps don't read each other's files, so their order
// is free.
void addStudio(World& world) {
  addTrackingPictures(world);
  addPictures(world);
  addSounds(world);
  addQuestions(world);
  addClassroom(world);
}

}  // namespace demo
