#include "rhythm/fever_table.h"

#include "data/ports.h"

namespace {

auto& levels = FeverTableData::FeverLevelEnter;
auto& scores = FeverTableData::FeverLevelScore;
const ConfiguredSetting settings[] = {
    {"IngameView.FeverLevelEnterCount", &FeverTableData::FeverLevelEnterCount},
    {"IngameView.FeverLevel_1_Enter",   &levels[0]                           },
    {"IngameView.FeverLevel_2_Enter",   &levels[1]                           },
    {"IngameView.FeverLevel_3_Enter",   &levels[2]                           },
    {"IngameView.FeverLevel_4_Enter",   &levels[3]                           },
    {"IngameView.FeverLevel_5_Enter",   &levels[4]                           },
    {"IngameView.FeverLevel_1_Score",   &scores[0]                           },
    {"IngameView.FeverLevel_2_Score",   &scores[1]                           },
    {"IngameView.FeverLevel_3_Score",   &scores[2]                           },
    {"IngameView.FeverLevel_4_Score",   &scores[3]                           },
};

}  // namespace

FeverTableData::FeverTableData(int32_t noteCount) {
  float scale = float(noteCount) / float(BaseFeverNoteCount);
  FeverCount = int32_t(std::ceil(scale * float(FeverLevelEnterCount)));
  for (size_t i = 0; i < FeverLevelEnter.size(); ++i) FeverLevelPoint[i + 1] = double(FeverLevelEnter[i] * scale);
  for (size_t i = 0; i < FeverLevelScore.size(); ++i) FeverLevelBonus[i + 2] = FeverLevelScore[i];
}
