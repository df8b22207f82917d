#include "app/popups/notices/feature.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/purchase.h"
#include "app/ports/carddata.h"
#include "app/ports/events.h"
#include "app/ports/lobby.h"
#include "app/ports/themes.h"
#include "app/ports/wallet.h"
#include "app/scenes/scene_control.h"
#include "content/preload.h"
#include "net/client.h"

namespace ViewControl {

using AssetControl::DownloadPaths;
using Ports::CardBookGroup;

const CodedNotice OpenCadBookDetailHelpPopup{2003};
const CodedNotice OpenMonthlyAchievementPopup{86};
const CodedNotice OpenGetRecordErrorPopup{89};
const CodedNotice GetUserInfoFailedPopup{2055};
const CodedNotice GetUserCardbookInfoFailedPopup{2056};
const CodedNotice InventoryThemeEquipFailedPopup{2057};
const CodedNotice InventoryAllUnEquipFailedPopup{2058};
const CodedNotice InventoryLockFailedPopup{2059};
const CodedNotice OpenGetMusicBattleInfoFailedPopup{2209, false};
const CodedNotice OpenNotMatchDayPopup{2207, false};
const CodedNotice OpenNotOpenMusicBattlePopup{2206, false};
const CodedNotice OpenNotPlayTimePopup{2205, false};
const CodedNotice OpenMusicBattlePlayCountExceedPopup{2213, false};
const CodedNotice OpenMusicBattleEndSeasonPopup{2204, false};
const CodedNotice OpenMusicBattleRewardInfoPopup{2203, false};

// icon, title, message, OK. The empty ones show what their layout says.
const Notice OpenMusicBattleJoinDenied{
    {0, 185000601, 185001210, 185000903}
};
const Notice OpenNotEnteredArenaTimePopup{};
const Notice OpenNotATimeReceiveFreeMICPopup{};
const Notice OpenAlreadyReceivedFreeDailyMICPopup{};

namespace {

template <class T>
Shared<T> With(const Texts& texts) {
  auto params = std::make_shared<T>();
  texts.Fill(*params);
  return params;
}

Answer Ignoring(Done done) {
  return [done = std::move(done)](bool) {
    if (done) done();
  };
}

// Each group's sub-groups stand before it.
std::vector<CardBookGroup> RisenGroups(const std::vector<CardBookGroup>& groups) {
  std::vector<CardBookGroup> risen;
  for (auto& group : groups) {
    std::ranges::copy_if(group.SubGroupList, std::back_inserter(risen), &CardBookGroup::IsGradeup);
    if (group.IsGradeup) risen.push_back(group);
  }
  return risen;
}

void OpenScene(SCENE_TYPE scene) {
  auto present = SceneControl::SceneInstance();
  if (!present) return;  // between two scenes nobody would take the indicator away
  LoadingIndicator::Active();
  present->SetStateOpenScene(scene);
}

}  // namespace

Ref<Popup> OpenUnAvailableCard(Answer answer) { return OpenDescribed(100, Notice1, TellingIsOk(std::move(answer))); }

void OpenInventoryFullPopup(Done done) {
  Notice{
      {100601001, 100602001, 100603001, 100604001},
      "Custom/Popup_Inventory_Full"
  }([done = std::move(done)] {
    Client::exceedMaxCardInventory = false;
    if (done) done();
  });
}

void OpenSelectCardFullPopup(const Done& done) {
  Notice{
      {100601001, 100602001, 21704023, 100604001},
      Exception1
  }(done);
}

Ref<Popup> OpenLiveThemeLivePhotoLoadFailPopup(Done done) {
  return OpenDescribed(99, "System/Popup_Notice_Blind_1Btn", Telling(std::move(done)),
                       [](auto& params, auto&) { params.foremost = params.useBlind = true; });
}

Ref<Popup> OpenArenaIsNotProgress(const std::string& message, Done done) {
  return OpenLocalePopup(82, message, Ignoring(std::move(done)));
}

Ref<Popup> OpenArenaEnterEndTimePopup(Done done) { return OpenLocalePopup(78, Ignoring(std::move(done))); }

// It has the store's texts, where a reason stands in the message.
Ref<Popup> OpenArenaEndCalculatingPopup(Done done) {
  return OpenBuyFailedByIAPMarketWithMessagePopup("", std::move(done));
}

Ref<Popup> OpenFailedEntryArenaConditionPopup(int32_t, const Done& done) { return Notice{}(done); }
Ref<Popup> OpenFailedEntryArenaConditionPopup(const Done& done) { return Notice{}(done); }
Ref<Popup> OpenSucceedRecieveFreeMicPopup(int32_t, const Done& done) { return Notice{}(done); }

Ref<Popup> OpenPointRewardItemDetail(int32_t text, const Done& done) {
  return Notice{
      {40701001, 181470002, text, 21600000}
  }(done);
}

void StarPassTierBuyReward(const std::string& currentTier, const std::string& boughtCount, Done done) {
  auto params = With<RewardPopupParams>({181450021, 181450022, 0, 181450024});
  params->type = RewardPopupType::StarPass_Tier;
  params->starPassCurrentTier = currentTier;
  params->starPassUpCountTier = Text::Format(LocaleControl::GetString(181450023), boughtCount);
  OpenPopup("Custom/Popup_Reward", params, Telling(std::move(done)));
}

void ConfirmEventSelectCardPopup(int32_t selectCard, Done done) {
  auto card = Ports::EventSelectCardControl_Find(selectCard);
  auto params = With<RewardPopupParams>({0, 181700001, 0, 21600000});
  params->type = RewardPopupType::EventSelectCard;
  params->itemPath = card.productImage;
  params->eventSelectCardDesc = Text::Format(LocaleControl::GetString(181700002), card.Name);
  OpenPopup("Custom/Popup_Reward", params, Telling(std::move(done)));
}

Ref<Popup> OpenDuplicateRewardSupPopup(Done done) {
  auto params = With<DuplicateRewardSubPopupParams>({0, 186001001, 186001004, 186001002});
  params->rewardCountText = Ports::ProvideControl_DuplicateRewardQuantity();
  params->messageList = Ports::ProvideControl_DuplicateRewardString();
  return OpenPopup("Custom/Popup_Reward_Sub", params, Telling(std::move(done)));
}

Ref<Popup> OpenDuplicateRewardNoticePopup(std::span<const DuplicateItem> items,
                                          std::function<void(const PopupResult&)> done) {
  auto params = With<DuplicateRewardNoticePopupParams>({0, 186001001, 186001005, 186001002, 186001003});
  params->itemsTitleText = LocaleControl::GetString(186001006);
  for (auto& item : items) {
    if (item.lobbyBgCode)
      params->messageList.push_back(Ports::LobbyBgDataControl_ItemName(*item.lobbyBgCode));
    else if (item.profileCode)
      params->messageList.push_back(Ports::ProfileControl_Name(*item.profileCode));
  }
  return OpenPopup("Custom/Popup_Reward_Notice", params, TellingResult(std::move(done)));
}

Action OpenCardBook() {
  static const Action open = [] {
    Ports::CardBookControl_ShareMyInfo();
    OpenScene(SCENE_TYPE::CardBook);
  };
  return open;
}

Action OpenLiveThemeBook() {
  static const Action open = [] { OpenScene(SCENE_TYPE::LiveThemeBook); };
  return open;
}

void OpenMyCollectionPopupOrCardBookScene(Done done, Done opened) {
  if (!Ports::LiveThemeControl_IsLiveThemeOpen()) {
    OpenCardBook()();
    if (done) done();
    return;
  }
  auto leadTo = [&](Action book) {
    return [book, opened] {
      book();
      if (opened) opened();
    };
  };
  auto params = With<SelectMyCollectionPopupParams>({31015015, 31015012});
  params->liveThemeBookText = LocaleControl::GetString(31015013);
  params->liveThemeBookNewMark = Ports::LiveThemeControl_IsNew();
  params->liveThemeBookCallback = leadTo(OpenLiveThemeBook());
  params->cardBookText = LocaleControl::GetString(31015005);
  params->cardBookNewMark = Ports::CardBookControl_IsNewMark();
  params->cardBookCallback = leadTo(OpenCardBook());
  OpenPopup("Custom/Popup_MyCollection_Index", params, [done = std::move(done)](auto, const PopupResult& result) {
    if (result.isUserAction && done) done();
  });
}

void OpenCardBookGradeupPopup(Done done, bool showGradeUp) {
  auto risen = std::make_shared<std::vector<CardBookGroup>>(RisenGroups(Ports::CardBookControl_MyGroups()));
  if (risen->empty()) {
    if (done) done();
    return;
  }
  auto finish = [risen, done = std::move(done)] {
    for (auto& group : *risen) group.ForgetGradeup();
    if (done) done();
  };
  DownloadPaths emblems;
  for (auto& group : *risen) AssetControl::AddPathSafe(&emblems, group.EmblemImagePath);
  LoadingIndicator::Active();
  AssetControl::PreloadTexture(emblems, [risen, finish, showGradeUp] {
    LoadingIndicator::Complete();
    if (!showGradeUp) return finish();
    auto params = With<GradeUpPopupParams>({180301001, 180302001, 180303001, 180304001});
    params->itemCount = int32_t(risen->size());
    params->createItemCallback = [risen](Ref<Popup>, int32_t index, Ref<Object> item) {
      auto& group = risen->at(size_t(index));
      Ports::GradeUpView_Set(item, group.EmblemImagePath, group.Grade);
    };
    OpenPopup("Custom/Popup_CardBook_GradeUp", params, Telling(finish));
  });
}

}  // namespace ViewControl
