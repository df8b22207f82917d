/*
 * Feeds ParseMasterTable with files damaged at each layer, from gzip through Base64 and cipher to
 * JSON, and checks the answer, the log and the rows left open. Each case starts from a table with
 * code 9, which shows whether a failure kept the old rows.
 */
#include "data/master_table.h"

#include "data/records/music.h"
#include "tests/data/table_file.h"
#include "tests/support/log_lines.h"
#include "tests/support/test.h"

namespace {

using Songs = Storage<int16_t, MusicData>;

// The codes in the order of the table, each followed by a space.
std::string openedCodes() {
  std::string codes;
  for (auto code : Songs::Keys()) codes += fmt::format("{} ", code);
  return codes;
}

}  // namespace

TEST(MasterTable, layersOfAFile) {
  Headless game;
  std::string good = tableFile(R"([{"code":1}])");
  std::string otherKey = GZipCompressor::Compress(CipherSimple::encrypt("[]", std::string(32, 'k')));
  std::string lines = CipherSimple::encrypt(R"([{"code":1}])");
  // Puts four blank characters after every five of the text, since each step of 9 includes the
  // four just inserted.
  for (size_t i = 4; i < lines.size(); i += 9) lines.insert(i, "\r\n \t");
  struct Case {
    std::string name, file, result, codes;
    size_t warnings = 0;
  } cases[] = {
      {"good", good, "yes", "1 "},
      {"Base64 on lines", GZipCompressor::Compress(lines), "yes", "1 "},
      {"no rows", tableFile("[]"), "yes", ""},
      {"repeated code", tableFile(R"([{"code":1,"album":"a"},{"code":2},{"code":1}])"), "yes", "1 2 ", 3},
      {"not gzip", "[]", "MusicData_DECRYPT_EXCEPT:", "9 "},
      {"cut gzip", good.substr(0, good.size() - 9), "MusicData_DECRYPT_EXCEPT:", "9 "},
      {"no Base64", GZipCompressor::Compress("[]"), "MusicData_DECRYPT_EXCEPT:", "9 "},
      {"other key", otherKey, "no", "9 ", 1},
      {"object", tableFile(R"({"code":1})"), "TYPE:MusicData - ", ""},
      {"cut JSON", tableFile(R"([{"code":1})"), "TYPE:MusicData - ", ""},
      {"wrong type", tableFile(R"([{"code":1},{"cardRotation":"x"}])"), "TYPE:MusicData - [1].cardRotation: ", ""},
      {"too large", tableFile(R"([{"orderIndex":70000}])"), "TYPE:MusicData - [0].orderIndex: ", ""},
  };
  auto& table = *FindRecordTable("MusicData");
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    // A file that can't be unpacked or decrypted leaves this 9. Once the JSON is being read, a
    // failure leaves the table open but empty.
    ParseMasterTable(table, tableFile(R"([{"code":9}])"));
    LogLines log;
    std::string result;
    try {
      result = ParseMasterTable(table, c.file) ? "yes" : "no";
    } catch (const MasterTableError& error) {
      result = error.what();
    }
    // Only the beginning is compared, as the rest of a message is the wording of the underlying
    // error.
    EXPECT_EQ(result.substr(0, c.result.size()), c.result);
    EXPECT_EQ(openedCodes(), c.codes);
    EXPECT_TRUE(Songs::IsOpened());
    EXPECT_EQ(log.lines.size(), c.warnings);
  }
  EXPECT_TRUE(DisposeMap::DisposeAllByTag("Asset"));
  EXPECT_FALSE(Songs::IsOpened());
}
