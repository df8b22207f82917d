/*
 * Lets two threads parse all the record tables while the main thread keeps reading one setting,
 * which must never be missing, even while its own table is replaced.
 */
#include "data/config.h"
#include "data/dispose_map.h"
#include "data/master_table.h"
#include "tests/data/table_file.h"
#include "tests/support/test.h"

// As at the title: two workers open the tables while the game goes on reading its configuration.
TEST(MasterTable, allOnTwoThreads) {
  auto& config = *FindRecordTable("GameConfigData");
  std::string file = tableFile(R"([{"code":33,"floatValue":5}])");
  // Opened beforehand, so the first reads already find the 5.
  ParseMasterTable(config, file);

  std::atomic<size_t> next = 0;
  std::atomic<int> parsed = 0;
  auto work = [&] {
    // The atomic counter hands each table to just one worker.
    for (size_t i; (i = next++) < RecordTables().size();) parsed += ParseMasterTable(RecordTables()[i], file);
  };
  std::thread workers[] = {std::thread(work), std::thread(work)};
  int lost = 0;
  while (parsed < int(RecordTables().size())) lost += ConfigControl::GetSafe(0.f, GameConfig::TOAST_SHOW_TIME) != 5;
  for (auto& worker : workers) worker.join();

  EXPECT_EQ(lost, 0);
  EXPECT_EQ(RecordTables().size(), 87u);
  DisposeMap::DisposeAllByTag("Asset");
}
