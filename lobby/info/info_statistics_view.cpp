#include "lobby/info/info_statistics_view.h"

#include "content/managed.h"
#include "foundation/log.h"
#include "foundation/string.h"

COMPONENT(InfoStatisticsView)

Shared<InfoStatisticsView::Params> InfoStatisticsView::GetParam() {
  if (!param_) param_ = std::make_shared<Params>();
  *param_ = {};
  return param_;
}

void InfoStatisticsView::Refresh(const Shared<Params>& p) {
  if (!p) return DebugX::LogWarning("INFO_STATISTICS_VIEW:PARAMS IS NULL");
  auto texts = {
      std::pair{cardbookTitle,           &p->cardbookTitle          },
      std::pair{bestCardTitle,           &p->bestCardTitle          },
      std::pair{highScoreTitle,          &p->highScoreTitle         },
      std::pair{highScore,               &p->highScore              },
      std::pair{mostPlayTitle,           &p->mostPlayTitle          },
      std::pair{mostPlayCount,           &p->mostPlayCount          },
      std::pair{monthAllSPerpectTitle,   &p->monthAllSPerpectTitle  },
      std::pair{monthAllSPerpectCount,   &p->monthAllSPerpectCount  },
      std::pair{monthPlayCountTitle,     &p->monthPlayCountTitle    },
      std::pair{monthPlayCount,          &p->monthPlayCount         },
      std::pair{monthMyRecordCountTitle, &p->monthMyRecordCountTitle},
      std::pair{monthMyRecordCount,      &p->monthMyRecordCount     },
      std::pair{monthAttendCountTitle,   &p->monthAttendCountTitle  },
      std::pair{monthAttendCount,        &p->monthAttendCount       },
  };
  for (auto& [label, text] : texts)
    if (label) label->text = *text;
  auto titles = {
      std::pair{cardbookGroupName,  &p->cardbookGroupName },
      std::pair{bestCardArtistName, &p->bestCardArtistName},
      std::pair{bestCardThemeName,  &p->bestCardThemeName },
      std::pair{highScoreGroupName, &p->highScoreGroupName},
      std::pair{highScoreMusicName, &p->highScoreMusicName},
      std::pair{mostPlayGroupName,  &p->mostPlayGroupName },
      std::pair{mostPlayMusicName,  &p->mostPlayMusicName },
  };
  for (auto& [title, text] : titles)
    if (title) title->SetText(*text);
  if (cardbookGroupName && cardbookGroupName->FlowAnimationOn())
    cardbookGroupName->SetText(StringExtension::OneLineNameConvert(p->cardbookGroupName, 2));

  btnCardbook.SetText(p->cardbookBtnText);
  if (cardbookStatus) cardbookStatus->Refresh(p->cardbookParam);
  if (bestCardView) bestCardView->Refresh(p->bestCardViewParams);
  for (auto& [album, path] : {
           std::pair{highScoreAlbum, &p->highScoreAlbumPath},
           std::pair{mostPlayAlbum,  &p->mostPlayAlbumPath }
  }) {
    if (!album) continue;
    album->object()->setActive(*path != nullptr);
    if (*path) WWWManaged::SetCdnTexture(album, *path, albumTexture, {}, false);
  }
}
