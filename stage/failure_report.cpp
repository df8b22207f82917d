/*
 * Turns a failed play into a JSON report and posts it in the background to the statistics server.
 * The play's own numbers come from the caller, while song, difficulty and bonus are read from the
 * game's current selection. The call must therefore come before that selection changes.
 */
#include "stage/failure_report.h"

#include "foundation/json.h"
#include "foundation/task_manager.h"
#include "net/key_vault.h"
#include "net/version.h"
#include "stage/game_control.h"
#include "ui/json_request.h"
#include "wallet/user_control.h"

namespace {

std::string ServerName() {
  auto name = KeyVault::ServerSettingInfo().GetName(VersionControl::ServerType());
  // toupper is undefined for negative values, which a plain char may hold; hence the unsigned
  // parameter.
  std::ranges::transform(name, name.begin(), [](unsigned char c) { return char(std::toupper(c)); });
  return name;
}

std::string ReportOf(const FailedPlay& play) {
  // Whole division: 29 seconds give part 0, and 95 give part 3.
  constexpr int32_t part = 30;  // the seconds of a song are counted in such parts
  auto music = GameControl::SelectedMusic();
  // The bonus is a percentage, cut to a whole number: 5 on a score of 1010 is 50.5, so 50 is
  // added.
  auto bonus = int32_t(GameControl::AnniversaryBonusValue * 0.01 * play.score);
  return Json(Json::Object{
                  {"owner",     UserControl::ObjectID()                  },
                  {"name",      KeyVault::ETCInfo().shortProjectName     },
                  {"musicID",   music ? music->Code() : -1               },
                  {"difficult", int32_t(GameControl::SelectedDifficult())},
                  {"deadTime",  play.seconds / part                      },
                  {"combo",     play.combo                               },
                  {"good",      play.good                                },
                  {"miss",      play.miss                                },
                  {"perfect",   play.perfect                             },
                  {"sPerfect",  play.superPerfect                        },
                  {"score",     play.score + bonus                       },
                  {"surrender", int32_t(play.isSurrendered)              },
                  {"env",       ServerName()                             }
  })
      .text();
}

}  // namespace

void SendFailureReport(const FailedPlay& play) {
  auto server = setting("statistics.server");
  if (server.empty()) return;
  constexpr int timeOut = 10;
  auto passOver = [](const EngineExtension::ResponseData&) {};
  // The report's text is built now, before the task is queued, so it doesn't depend on the
  // caller's play afterwards.
  CoroutineTaskManager::AddTask(EngineExtension::WebRequestFromJson(
      {server + "/add", ReportOf(play), passOver, timeOut}, EngineExtension::HeaderType::Normal));
}
