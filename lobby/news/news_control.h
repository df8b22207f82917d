#pragma once
#include "content/types.h"
#include "data/records/lobby.h"

// The banners that the operators show: pages of the lobby's carousel, and the board of events and notices.
class NewsControl {
 public:
  enum class NEWS_TYPE : int16_t { EVENTPOPUP, LOBBY };     // the board, the carousel
  enum class BANNER_AREA_TYPE : int16_t { NOTICE, EVENT };  // of the board

  class Data {
   public:
    explicit Data(News model);

    News model;
    std::string ExtraUri;  // taken instead of Uri; empty: none

    int64_t ObjectID() const { return model.ObjectID; }
    int16_t Index() const { return model.index; }
    bool External() const { return model.external > 0; }
    const std::string& Uri() const { return model.uri; }
    const std::string& LinkToOpen() const { return ExtraUri.empty() ? Uri() : ExtraUri; }
    bool IsOpenPopupBannerURI() const;  // it leads to the board itself
    ::Language TargetLanguage() const;  // Korean, or English for all others
    const Term& DisplayTerm() const { return displayTerm_; }
    bool IsDisplayed(DateTime now) const { return displayTerm_.Contains(now); }

    NEWS_TYPE BannerLocate() const { return NEWS_TYPE(model.bannerLocate); }
    BANNER_AREA_TYPE BannerPosition() const { return BANNER_AREA_TYPE(model.bannerPosition); }
    bool IsMusicBanner() const { return BannerLocate() == NEWS_TYPE::LOBBY && !UseTextColor(); }
    bool IsBannerPopup() const { return BannerLocate() == NEWS_TYPE::LOBBY && IsOpenPopupBannerURI(); }

    bool StartAtuse() const { return model.startAtuse; }
    bool EndAtuse() const { return model.endAtuse; }
    bool NewIconUse() const { return model.newIconUse; }
    bool PopularIconUse() const { return model.popularIconUse && !model.newIconUse; }
    bool DeadlineIconUse() const { return model.deadlineIconUse; }
    bool UseTextColor() const { return !model.textColor.empty(); }
    Color TextColor() const;  // transparent without one

    const Shared<DownloadPath>& ImagePath() const { return imagePath_; }
    void ShowPicture(Shared<DownloadPath> path) { imagePath_ = std::move(path); }

   private:
    Term displayTerm_;
    Shared<DownloadPath> imagePath_;
  };
  using List = std::vector<Shared<Data>>;

  static void Open();
  static void Close();
  static bool IsOpened();  // from the first answer on

  static void GetNewsData(std::function<void(int32_t result)>);  // asks the server at most once a minute
  static bool IsUpdate();                                        // that minute is over
  static inline DateTime LastTime = DateNone;  // of the last answer; who moves it back lets the next call ask

  static void UpdateDisplayList();   // for the player's language and the present time
  static const List& DisplayList();  // of both kinds
  static const List& LobbyDisplayList();
  static const List& BannerDisplayList();
  static void Clear();                         // these three
  static Shared<Data> Find(int64_t objectID);  // null: unknown

  static inline int32_t RefreshTime = 300;   // seconds that a page of the carousel stands
  static inline bool LobbyEventIcon = true;  // the lobby offers the board
};
