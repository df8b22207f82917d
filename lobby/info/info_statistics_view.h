#pragma once
#include "app/texts/flow_title.h"
#include "carddata/widgets/card_book_status_view.h"
#include "carddata/widgets/card_view.h"

// The card with what a player has reached. The layout is the fragment "lobby/info_statistics".
class InfoStatisticsView : public View {
 public:
  enum class EVENT : int32_t { CardBook };

  struct Params {
    std::string cardbookTitle, cardbookGroupName;
    CardBookStatusView::Param cardbookParam;
    std::string cardbookBtnText;

    std::string bestCardTitle, bestCardArtistName, bestCardThemeName;
    CardSmallViewParams bestCardViewParams;

    // Of the week.
    std::string highScoreTitle, highScore, highScoreGroupName, highScoreMusicName;
    Shared<DownloadPath> highScoreAlbumPath;
    std::string mostPlayTitle, mostPlayCount, mostPlayGroupName, mostPlayMusicName;
    Shared<DownloadPath> mostPlayAlbumPath;

    // Of the month.
    std::string monthAllSPerpectTitle, monthAllSPerpectCount, monthPlayCountTitle, monthPlayCount;
    std::string monthMyRecordCountTitle, monthMyRecordCount, monthAttendCountTitle, monthAttendCount;
  };

  Shared<Params> GetParam();  // its record with nothing in it, to be filled for the next Refresh
  using View::Refresh;
  void Refresh(const Shared<Params>&);
  void OnCardbook() { DoEvent(EVENT::CardBook); }

  Ref<Label> cardbookTitle;
  Ref<FlowTitle> cardbookGroupName;
  Ref<CardBookStatusView> cardbookStatus;
  ButtonCache btnCardbook;
  Ref<Label> bestCardTitle;
  Ref<FlowTitle> bestCardArtistName, bestCardThemeName;
  Ref<CardSmallView> bestCardView;
  Ref<Label> highScoreTitle, highScore, mostPlayTitle, mostPlayCount;
  Ref<FlowTitle> highScoreGroupName, highScoreMusicName, mostPlayGroupName, mostPlayMusicName;
  Ref<RawImage> highScoreAlbum, mostPlayAlbum;
  Shared<Texture> albumTexture;  // of a song whose cover can't be had
  Ref<Label> monthAllSPerpectTitle, monthAllSPerpectCount, monthPlayCountTitle, monthPlayCount;
  Ref<Label> monthMyRecordCountTitle, monthMyRecordCount, monthAttendCountTitle, monthAttendCount;
  FIELDS(InfoStatisticsView, View, cardbookTitle, cardbookGroupName, cardbookStatus, btnCardbook, bestCardTitle,
         bestCardArtistName, bestCardThemeName, bestCardView, highScoreTitle, highScore, mostPlayTitle, mostPlayCount,
         highScoreGroupName, highScoreMusicName, mostPlayGroupName, mostPlayMusicName, highScoreAlbum, mostPlayAlbum,
         albumTexture, monthAllSPerpectTitle, monthAllSPerpectCount, monthPlayCountTitle, monthPlayCount,
         monthMyRecordCountTitle, monthMyRecordCount, monthAttendCountTitle, monthAttendCount, OnCardbook)

 private:
  Shared<Params> param_;
};
