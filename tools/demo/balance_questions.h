#pragma once

// What members ask in the balance game, with two answers that are equally good.
namespace demo {

struct BalanceQuestion {
  const char *question, *first, *second;
};
constexpr BalanceQuestion balanceQuestions[] = {
    {"What do you drink first in the morning?", "Cold coffee",                 "Warm tea"                      },
    {"The evening is free. What now?",          "Films under one big blanket", "A long walk through the lights"},
    {"Where do we go on holiday?",              "To the sea",                  "Into the mountains"            },
    {"A day off: when do you get up?",          "With the sun",                "At noon"                       },
    {"What shall I sing for you?",              "A slow ballad",               "A loud dance song"             },
    {"Which season is ours?",                   "Summer",                      "Winter"                        },
    {"You may have one of them.",               "To fly",                      "To be invisible"               },
    {"How do you tell good news?",              "With a call",                 "With ten messages"             },
    {"What is for dinner?",                     "Noodles",                     "Rice"                          },
    {"Which seat do you want at the concert?",  "First row",                   "Where you see everything"      },
    {"It rains, and there is one umbrella.",    "Share it",                    "Run and laugh"                 },
    {"What do you give a friend?",              "Something made by hand",      "Something long wished for"     },
    {"Which pet comes home with us?",           "A cat",                       "A dog"                         },
    {"What do you wear on stage?",              "Glitter",                     "All in black"                  },
    {"The lift is broken.",                     "Take the stairs",             "Sit down and wait"             },
    {"Which snack is for the cinema?",          "Sweet popcorn",               "Salty popcorn"                 },
    {"You find an old photo of me.",            "Show it to everybody",        "Keep it secret"                },
    {"How do we practise?",                     "Every day a little",          "One long night"                },
    {"Which message do you like more?",         "A heart",                     "A long letter"                 },
    {"Where do we eat?",                        "A small place nobody knows",  "A table high above the city"   },
    {"What helps when you are sad?",            "Being alone",                 "Being hugged"                  },
    {"A new song is out.",                      "Read the words first",        "Dance first"                   },
    {"How do you travel?",                      "With a plan",                 "Just go"                       },
    {"Which time would you visit?",             "The past",                    "The future"                    },
    {"What do you do on a train?",              "Look outside",                "Sleep"                         },
    {"Which ice cream?",                        "Chocolate",                   "Strawberry"                    },
    {"The game is lost.",                       "Once more!",                  "Enough for today"              },
    {"What is your place in a team?",           "The one who leads",           "The one who helps"             },
    {"What do we paint on the wall?",           "Stars",                       "Flowers"                       },
    {"How do you like your music?",             "In headphones",               "In the whole room"             },
    {"What do you forget more often?",          "Names",                       "Birthdays"                     },
    {"You win a prize.",                        "Save it",                     "Share it"                      },
    {"What wakes you up?",                      "My voice",                    "A loud bell"                   },
    {"Which show is better?",                   "In a small club",             "In a huge hall"                },
    {"What do you cook for me?",                "Breakfast",                   "A midnight snack"              },
    {"What do you collect?",                    "Tickets",                     "Cards"                         },
    {"How do you say sorry?",                   "At once",                     "With a cake"                   },
    {"What do we do at the sea?",               "Swim",                        "Look for shells"               },
    {"Which night is nicer?",                   "Full of stars",               "Full of snow"                  },
    {"You have one wish today.",                "More time",                   "More sleep"                    },
    {"What do you notice first?",               "Eyes",                        "Voice"                         },
    {"How do we celebrate?",                    "Just the two of us",          "With everybody"                },
    {"When will we meet again?",                "Tomorrow",                    "At the next song"              },
};

}  // namespace demo
