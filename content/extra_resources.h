#pragma once
#include "content/types.h"
#include "data/records/core.h"

// Content that belongs to no other record, by fixed codes: the films behind the screens, icons, some pictures, and the
// addresses of web pages.
namespace ExtraResourceCodes {

inline constexpr int16_t VIDEO_MAIN = 1;  // films, by the type of the background
inline constexpr int16_t VIDEO_EASY = 2;
inline constexpr int16_t VIDEO_NORMAL = 3;
inline constexpr int16_t VIDEO_HARD = 4;
inline constexpr int16_t VIDEO_STARLEAGUE_LOBBY = 5;
inline constexpr int16_t VIDEO_STARLEAGUE_MUSIC = 6;
inline constexpr int16_t VIDEO_MUSIC_BATTLE = 7;
inline constexpr int16_t VIDEO_ARENALEAGUE_LOBBY = 10;

inline constexpr int16_t VIDEO_AR_VIDEO_DATA_START = 20;
inline constexpr std::array<int16_t, 7> KORRIMO_AR_VIDEO{24, 26, 23, 22, 25, 20, 21};  // by the member's index
// The first of three mini videos for each.
inline constexpr int16_t MemberF = 27, MemberG = 30, MemberD = 33, MemberC = 36, MemberA = 39, MemberE = 42,
                         MemberB = 45;
inline constexpr std::array<int16_t, 7> KORRIMO_AR_VIDEOCALL{48, 49, 50, 51, 52, 53, 54};
inline constexpr int16_t VIDEO_AR_VIDEO_DATA_END = 54;

inline constexpr int16_t EMBLEM_ICON = 101;
inline constexpr int16_t ICON_START = 201, ICON_END = 1000;  // the end is none
inline constexpr int16_t LIMITED_MARK = 901;
inline constexpr int16_t EXIT_BANNER_IMAGE_KR = 908, EXIT_BANNER_IMAGE_US = 909;
inline constexpr int16_t AUTO_SYNC = 1004;
inline constexpr int16_t QUARV_ACCOUNT_EVENT_POPUP = 1005;  // one picture for each language
inline constexpr int16_t QUARV_ACCOUNT_JOIN_COMPLETE = 1006;
inline constexpr int16_t CUSTOMER_WEB_PAGE = 1101, FORGOT_PASSWORD_WEB_PAGE = 1102;

}  // namespace ExtraResourceCodes

// Open while the contents are. What the game needs before it begins is registered for the download while it opens.
class ExtraResourceControl {
 public:
  class Data {
   public:
    explicit Data(Shared<ExtraResourceData> model);

    int16_t Code() const { return model_->code; }
    const std::string& Url() const { return model_->url; }
    bool IsValid() const { return !filePath_.empty(); }
    bool IsIcon() const;
    bool IsKORRIMOContent() const;  // one of the outside studio's AR videos
    const Shared<::DownloadPath>& DownloadPath();
    const Shared<::DownloadPath>& VideoDownloadPath();

   private:
    Shared<ExtraResourceData> model_;
    std::string filePath_;
    Shared<::DownloadPath> downloadPath_, videoDownloadPath_;

    void RegisterPicture(const std::string& url, const std::string& folder, std::string_view suffix = "");
  };

  static void Open();
  static void Close();
  static bool IsOpened();

  // Null for an unknown code, and while closed.
  static Shared<Data> Find(int16_t code);
  static Shared<DownloadPath> FindPath(int16_t code);

  static std::vector<Shared<DownloadPath>> GetKORRIMOAllFiles();
  static bool IsExistKORRIMOAllFiles();  // all are on the device; also while closed
};
