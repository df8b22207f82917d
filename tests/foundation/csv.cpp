/*
 * Turns CSV text into JSON by a list of column rules and checks the exact text, its parsed form
 * and the records read from it. Each row becomes an object, with the rules applied in order to the
 * cells left after the skipped rows and columns. The output carries commas before closing
 * brackets, which the JSON parser here accepts.
 */
#include "foundation/csv.h"

#include <fstream>

#include "foundation/record.h"
#include "tests/foundation/error_of.h"
#include "tests/support/test.h"

using namespace TypeUtility;
using Rule = CsvToJsonParseInfo;

namespace {

std::string Compact(std::string_view csv, const std::vector<Rule>& rules, int32_t skipRows = 0,
                    int32_t skipColumns = 0) {
  return *CsvToJson(csv, rules, false, skipRows, skipColumns);
}

}  // namespace

TEST(Csv, everyRule) {
  // The rules that open or close something take no cell, so eight rules use up four cells: 10,
  // img, 7 and 8. In the second row the empty cells vanish together with their names, while the
  // array and the object around 9 are still written.
  std::vector<Rule> rules = {
      {"code"},
      {"image", Rule::String},
      {"sizes", Rule::ArrayOpen},
      {""},
      {"", Rule::ObjectOpen},
      {"width"},
      {"", Rule::ObjectClose},
      {"", Rule::ArrayClose}
  };
  std::string_view csv = "head\nx,10,img,7,8\nx,,,,9";
  auto json = CsvToJson(csv, rules, true, 1, 1);
  EXPECT_EQ(json, R"([
    {
        "code": 10,
        "image": "img",
        "sizes": 
        [
            7,
            
            {
                "width": 8,
            },
        ],
    },
    {
        "sizes": 
        [
            
            {
                "width": 9,
            },
        ],
    },
]
)");
  EXPECT_EQ(Json::parse(*json).text(),
            R"([{"code":10,"image":"img","sizes":[7,{"width":8}]},{"sizes":[{"width":9}]}])");
  EXPECT_EQ(Json::parse(*CsvToJson(csv, rules, false, 1, 1)), Json::parse(*json));
}

TEST(Csv, cells) {
  std::vector<Rule> two = {
      {"a"},
      {"b", Rule::String}
  };
  // Rows may end in any of three ways, and a blank line ends the table. Text between a closing
  // quote and the next comma is dropped, as are cells beyond the rules. An unclosed quote ends
  // with its line, and backslash sequences pass through unchanged.
  struct Case {
    std::string csv, json;
  } cases[] = {
      {"",                          "[]"                                                            },
      {"1,x\r2,y\r\n3,z\n",         R"([{"a": 1,"b": "x",},{"a": 2,"b": "y",},{"a": 3,"b": "z",},])"},
      {"1,x\n\n2,y",                R"([{"a": 1,"b": "x",},])"                                      },
      {"1,\"x, \"\"y\"\"\" z,more", R"([{"a": 1,"b": "x, "y"",},])"                                 },
      {"1,\"open\n2,",              R"([{"a": 1,"b": "open",},{"a": 2,},])"                         },
      {",",                         "[{},]"                                                         },
      {"\"\",\\n\\\"",              R"([{"b": "\n\"",},])"                                          },
  };
  for (auto& c : cases) EXPECT_EQ(Compact(c.csv, two), c.json);

  EXPECT_EQ(CsvToJson(std::nullopt, two, true, 3, 1), std::nullopt);
  EXPECT_EQ(CsvToJson("1,2", {}, true, 0, 0), "[\n]\n");
  // An empty cell is left out quietly, but a missing one is an error: "2," would do where "2"
  // throws. Rows are counted from 1 in the message.
  EXPECT_EQ(ErrorOf([&] { Compact("1,x\n2", two); }), "out of range: row 2 has 1 cells and none for \"b\"");
}

namespace {

// Fields other than code are optional because an empty cell leaves no name in the JSON; they then
// stay unset and are written as null.
struct Config {
  int32_t code = 0;
  std::optional<std::string> stringValue;
  std::optional<int32_t> integerValue;
  std::optional<float> floatValue;
  std::optional<bool> booleanValue;
  static const JsonFields& Fields() {
    static const JsonFields list = jsonFields<Config>({
        {"code",         &Config::code        },
        {"stringValue",  &Config::stringValue },
        {"integerValue", &Config::integerValue},
        {"floatValue",   &Config::floatValue  },
        {"booleanValue", &Config::booleanValue},
    });
    return list;
  }
};

}  // namespace

TEST(Csv, shippedTableIntoRecords) {
  std::ifstream file(Paths::project() / "tests/foundation/data/game_config.csv");
  std::string csv(std::istreambuf_iterator<char>(file), {});
  std::vector<Rule> rules = {
      {"code"},
      {"stringValue", Rule::String},
      {"integerValue"},
      {"floatValue"},
      {"booleanValue"}
  };
  // Indentation must not change the meaning, so both forms have to give the same records. Three
  // rows and one column ahead of the data are skipped.
  for (bool useIndent : {true, false}) {
    auto rows = fromText<std::vector<Config>>(*CsvToJson(csv, rules, useIndent, 3, 1));
    EXPECT_EQ(
        toText(rows),
        R"([{"code":10101,"stringValue":null,"integerValue":200,"floatValue":null,"booleanValue":null},)"
        R"({"code":10102,"stringValue":"Fever, now!\nTap \"fast\"","integerValue":null,"floatValue":null,"booleanValue":null},)"
        R"({"code":10103,"stringValue":null,"integerValue":null,"floatValue":1.25,"booleanValue":true}])");
  }
}
