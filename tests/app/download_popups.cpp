#include "app/popups/screens/download_popups.h"

#include "tests/app/popup_stage.h"

TEST(GaugePopup, fillsAndCompletes) {
  PopupStage stage;
  std::vector<float> reported{-0.2f, 0.5f, 1.7f};
  size_t asked = 0;
  auto params = std::make_shared<GaugePopup::Params>();
  params->message = "50 %";
  params->btnOkText = "OK";
  params->btnCancelText = "Cancel";
  params->progressCallback = [&](GaugePopup&) { return reported[asked++]; };
  auto popup = stage.open(params, "System/Popup_Gauge").as<GaugePopup>();
  EXPECT_EQ(popup->gauge->fillAmount, 0);
  EXPECT_TRUE(popup->btnCancel.gameObject->activeSelf() && !popup->btnOk.gameObject->activeSelf());
  stage.game.step();
  EXPECT_EQ(popup->gauge->fillAmount, 0.5f);
  params->message = "Done";
  stage.game.step();
  EXPECT_EQ(popup->gauge->fillAmount, 1);
  EXPECT_EQ(popup->GetMessageString(), "Done");
  EXPECT_TRUE(!popup->btnCancel.gameObject->activeSelf() && popup->btnOk.gameObject->activeSelf());
  stage.game.run(0.1);
  EXPECT_EQ(asked, 3u);

  asked = 0;
  popup->Build();
  stage.game.tap("Popup_Gauge/btnCancel");
  stage.game.run(0.1);
  EXPECT_EQ(stage.heard(), "none+ ");
  EXPECT_LE(asked, 1u);  // nobody asks after the end

  params->progressCallback = nullptr;
  EXPECT_FALSE(stage.open(params, "System/Popup_Gauge").as<GaugePopup>()->GaugeVisible());
}

TEST(GaugePopup, closedByItsProgress) {
  for (bool recycle : {true, false}) {
    PopupStage stage;
    auto params = std::make_shared<GaugePopup::Params>();
    params->recycle = recycle;
    params->progressCallback = [](GaugePopup& popup) {
      popup.Close();
      return 1.f;
    };
    stage.open(params, "System/Popup_Gauge");
    stage.game.run(0.5);
    EXPECT_EQ(stage.heard(), "none ");
    EXPECT_EQ(Popup::OpenCount(), 0);
  }
}

TEST(DownloadConfirmPopup, songOrPack) {
  PopupStage stage;
  auto params = std::make_shared<DownloadConfirmPopup::Params>();
  params->type = DownloadConfirmPopup::TYPE::ArtistPack;
  params->isOnVoice = true;
  auto popup = stage.open(params, "Custom/Popup_Download_Confirm").as<DownloadConfirmPopup>();
  auto isSeen = [](const Ref<Object>& part) { return part->activeInHierarchy(); };
  EXPECT_TRUE(isSeen(popup->artistPackInfo) && isSeen(popup->voiceIcon));
  EXPECT_FALSE(isSeen(popup->signIcon) || isSeen(popup->musicInfo) || isSeen(popup->tip->object()));

  params->type = DownloadConfirmPopup::TYPE::Music;
  params->musicName = "Song";
  popup->Build();
  EXPECT_TRUE(isSeen(popup->musicInfo) && !isSeen(popup->artistPackInfo));
  EXPECT_EQ(popup->musicName->text, "Song");
}
