/*
 * Checks how structs are filled from JSON and written back through the field lists their Fields()
 * return. Input takes two routes, straight from text with fromText or through a Json tree with
 * fromJson, and the two are compared on a round trip and on errors. Card gathers many kinds of
 * members: numbers, an enum, optionals, lists, fixed arrays, nested structs and a base. The tests
 * use it for exact round trips, lenient input and the wording of errors.
 */
#include "foundation/record.h"

#include "foundation/types.h"
#include "tests/support/test.h"

namespace {

struct Coded {
  int32_t code = -1;
  static const JsonFields& Fields() {
    static const JsonFields list = jsonFields<Coded>({
        {"code", &Coded::code}
    });
    return list;
  }
};

enum class Grade : uint8_t { None, Gold = 3 };

struct Reward {
  virtual ~Reward() = default;  // moves the members away from those of a base without a table
  int64_t amount = 5;
  std::string name;
  static const JsonFields& Fields() {
    static const JsonFields list = jsonFields<Reward>({
        {"amount", &Reward::amount},
        {"name",   &Reward::name  }
    });
    return list;
  }
};

// Coded is the second base and does not start where Card does, so its member pointers must be
// shifted when used on a Card. The members inherited from Reward are in no list of Card and are
// not written.
struct Card : Reward, Coded {
  bool isLocked = false;
  int16_t price = 1;
  uint64_t stamp = 0;
  float rate = 0;
  double exact = 0;
  Grade grade = Grade::None;
  std::optional<int16_t> group;
  std::optional<Reward> bonus;
  // Not empty by default, so that a missing key, which keeps {1}, can be told from null, which
  // empties the list.
  std::vector<int32_t> codes = {1};
  std::vector<bool> flags;
  std::vector<std::optional<std::string>> names;
  // A Card inside a Card: std::vector may be declared with a type that is still incomplete.
  std::vector<Card> parts;
  std::array<int8_t, 2> chance = {};
  // Listed once as icon{}, which stands for icon1 and icon2, while chance gets a line for each
  // index.
  std::array<std::optional<int16_t>, 2> icon;
  Reward reward;
  Json context;
  static const JsonFields& Fields() {
    // Naming Coded puts its fields first: code, locked, price and so on.
    static const JsonFields list = jsonFields<Card, Coded>({
        {"locked", &Card::isLocked},
        {"price", &Card::price, Mark{.kind = 7, .about = "Money"}},
        {"stamp", &Card::stamp},
        {"rate", &Card::rate},
        {"exact", &Card::exact},
        {"grade", &Card::grade},
        {"group", &Card::group},
        {"bonus", &Card::bonus},
        {"codes", &Card::codes},
        {"flags", &Card::flags},
        {"names", &Card::names},
        {"parts", &Card::parts},
        {"C1", &Card::chance, 0},
        {"C2", &Card::chance, 1},
        {"icon{}", &Card::icon},
        {"reward", &Card::reward},
        {"context", &Card::context},
    });
    return list;
  }
};

// Has no Fields() of its own and inherits the one of Coded, which is refused with InvalidOperation
// even for {}.
struct Forgetful : Coded {};

// Reads the text on both routes and gives the message of the direct one. Once parsed, the tree
// gives no byte positions, so its message has to be the beginning of the other.
std::string errorOf(std::string_view text) {
  std::string fromTree;
  try {
    fromJson<std::vector<Card>>(Json::parse(text));
  } catch (const JsonError& error) {
    fromTree = error.what();
  }
  try {
    fromText<std::vector<Card>>(text);
  } catch (const JsonError& error) {
    EXPECT_EQ(std::string(error.what()).substr(0, fromTree.size()), fromTree);
    return error.what();
  }
  return "none";
}

}  // namespace

TEST(Record, thereAndBack) {
  const std::string text =
      R"({"code":9,"locked":true,"price":-3,"stamp":9223372036854775807,"rate":0.1,"exact":1.0,"grade":3,"group":4,)"
      R"("bonus":{"amount":1,"name":"é"},"codes":[1,2],"flags":[true,false],"names":["a",null],)"
      R"("parts":[{"code":-1,"locked":false,"price":1,"stamp":0,"rate":0.0,"exact":0.0,"grade":0,"group":null,)"
      R"("bonus":null,"codes":[],"flags":[],"names":[],"parts":[],"C1":0,"C2":0,"icon1":null,"icon2":null,"reward":{"amount":5,"name":""},)"
      R"("context":null}],"C1":-1,"C2":127,"icon1":null,"icon2":8,"reward":{"amount":6,"name":"b"},"context":{"a":[1,{"b":2}]}})";
  Card card = fromText<Card>(text);
  EXPECT_EQ(card.grade, Grade::Gold);
  EXPECT_EQ(card.chance[1], 127);
  EXPECT_EQ(toText(card), text);
  EXPECT_EQ(toText(fromJson<Card>(Json::parse(text))), text);
  EXPECT_EQ(toText(fromText<Json>(text)), text);
  // Index 2, because code of the base comes before locked and price.
  EXPECT_EQ(Card::Fields().list[2].mark.about, "Money");
}

TEST(Record, whatIsAccepted) {
  // Later keys win: price goes from "70" to 12. The second bonus and reward replace the first
  // whole, so the name "old" is gone, and the null amount leaves the default 5.
  Card card = fromText<Card>(
      R"({"unknown":{"price":[{"price":9}]},"price":"70","price":12.0,"code":"-4","locked":1,"exact":"1.5","stamp":"7.0",)"
      R"("bonus":{"name":"old"},"bonus":{"amount":null},"reward":{"name":"old"},"reward":{},"codes":null,"names":[5,true],})");
  EXPECT_EQ(card.price, 12);
  EXPECT_EQ(card.code, -4);
  EXPECT_TRUE(card.isLocked);
  EXPECT_EQ(card.exact, 1.5);
  EXPECT_EQ(card.stamp, 7u);
  // Read directly, the largest value stays exact; in a Json tree it would be a double.
  EXPECT_EQ(fromText<uint64_t>("18446744073709551615"), UINT64_MAX);
  EXPECT_EQ(card.bonus->amount, 5);
  EXPECT_EQ(card.bonus->name, "");
  EXPECT_EQ(card.reward.name, "");
  EXPECT_TRUE(card.codes.empty());
  EXPECT_EQ(card.names[1], "true");
  EXPECT_EQ(fromText<Card>("{}").codes, std::vector{1});
  EXPECT_EQ(fromText<Card>(R"({"price":null,"group":null})").price, 1);
}

TEST(Record, objectsWithAnyNames) {
  using Prices = std::vector<std::pair<std::string, std::vector<Reward>>>;
  const std::string text = R"({"b":[{"amount":1,"name":"x"}],"a":[]})";
  auto prices = fromText<Prices>(text);
  EXPECT_EQ(prices.at(0).first, "b");
  EXPECT_EQ(toText(prices), text);
  EXPECT_TRUE(fromText<std::optional<Prices>>(R"({})")->empty());
  // A null list still keeps its key, so "a" is entry 1, and {} makes one Reward of defaults.
  EXPECT_EQ(fromText<Prices>(R"({"b":null,"a":[{}]})").at(1).second.size(), 1u);
  EXPECT_THROW(fromText<Prices>(R"({"b":[],"a":5})"), JsonError);
  EXPECT_THROW(fromText<Prices>(R"([])"), JsonError);
}

TEST(Record, errors) {
  // A wrong single value is reported at the byte after it, a wrong list or object at its opening
  // bracket. In [{"price":"x"}] the value ends with byte 12, so 13 is given; in [{"price":[1]}]
  // the bracket is byte 10.
  struct Case {
    std::string text, error;
  } cases[] = {
      {R"([{},{"price":70000}])",        "[1].price: 70000 is out of range (byte 18)"                         },
      {R"([{"price":1.5}])",             "[0].price: 1.5 is no whole number (byte 13)"                        },
      {R"([{"price":"x"}])",             "[0].price: \"x\" is no number (byte 13)"                            },
      {R"([{"price":""}])",              "[0].price: \"\" is no number (byte 12)"                             },
      {R"([{"price":true}])",            "[0].price: true is no number (byte 14)"                             },
      {R"([{"price":[1]}])",             "[0].price: a list is not expected here (byte 10)"                   },
      {R"([{"stamp":-1}])",              "[0].stamp: -1 is out of range (byte 12)"                            },
      {R"([{"stamp":1e30}])",            "[0].stamp: 1e30 is out of range (byte 14)"                          },
      {R"([{"rate":1e39}])",             "[0].rate: 1e39 is out of range (byte 13)"                           },
      {R"([{"exact":"nan"}])",           "[0].exact: \"nan\" is no number (byte 15)"                          },
      {R"([{"locked":"yes"}])",          "[0].locked: \"yes\" is neither true nor false (byte 16)"            },
      {R"([{"grade":256}])",             "[0].grade: 256 is out of range (byte 13)"                           },
      {R"([{"codes":[1,"b"]}])",         "[0].codes[1]: \"b\" is no number (byte 16)"                         },
      {R"([{"codes":5}])",               "[0].codes: 5 stands where an object or a list is expected (byte 11)"},
      {R"([{"parts":[{"reward":[]}]}])", "[0].parts[0].reward: a list is not expected here (byte 21)"         },
      {R"([{"bonus":{"amount":"1 "}}])", "[0].bonus.amount: \"1 \" is no number (byte 24)"                    },
      {R"([{"price":1)",                 "a comma or } is missing (byte 11)"                                  },
      {R"({})",                          "an object is not expected here (byte 0)"                            },
  };
  for (auto& c : cases) EXPECT_EQ(errorOf(c.text), c.error);
  EXPECT_THROW(fromText<Forgetful>("{}"), InvalidOperation);
}
