#pragma once
#include "content/types.h"
#include "data/records/ar.h"
#include "net/records.h"
#include "wallet/rewards/provide_data.h"

// The pictures that come alive before the camera, and what each of them shows. Open with the master tables; the rows
// stay until the next opening.
class ARControl {
 public:
  enum class ContentType : int32_t { VIDEO, MINI_GAME, NONE };
  enum class Type : int32_t { IMAGE, VIDEO };  // of a file

  class Data {
   public:
    explicit Data(Shared<ARData> row) : model(std::move(row)) {}
    const Shared<ARData> model;

    int16_t Code() const { return model->code; }
    ContentType ContensType() const { return ContentType(model->contensType); }
    const std::optional<int32_t>& TimeLimit() const { return model->timeLimit; }
    int32_t AnswerScore() const { return model->answerScore.value_or(0); }
    const std::optional<int32_t>& WronAnswerTime() const { return model->wrongAnswerTime; }
    const std::optional<int32_t>& GroupCode() const { return model->quizGroupCode; }
    const std::optional<int32_t>& RewardScore() const { return model->rewardScore; }

    const Shared<DownloadPath>& ARImagePath();
    const Shared<DownloadPath>& ARVideoPath();  // also of a row without a video
    bool IsHaveVideoPath() const { return !model->ARVideo.empty(); }

   private:
    Shared<DownloadPath> arImagePath_, arVideoPath_;
  };

  struct ResponseData {  // a file of a row
    int16_t code;
    Type type;
    Shared<DownloadPath> downloadPath;
  };

  static void Open();
  static void Reset() {}
  static Shared<Data> GetARData(int16_t code);  // null: there is none

  // --- Their files, in the order of the rows.
  static std::vector<ResponseData> GetAllImageData(), GetAllVideoData();
  static bool ARTrackedImageDownloaded(), ARVideoFileDownloaded();  // all are on the device
  static std::vector<Shared<DownloadPath>> GetNeedDownPath();       // those that aren't
  // Removes what no row has any more, and fetches what is missing, when the player agrees.
  static void CheckDownLoad(std::function<void(bool isOk)>);
  static void RemoveUnusedDownloadFiles(const std::string& dirPath, const std::vector<Shared<DownloadPath>>&,
                                        std::string_view extension);

  // --- Which row a picture belongs to. A picture keeps its first one.
  static void AddTrackedImage(const Shared<Texture>&, int16_t code);
  static int32_t GetTrackedImageCode(const Shared<Texture>&);   // -1: none
  static Shared<Data> GetDataForImage(const Shared<Texture>&);  // null: none, or it was added before the last opening

  // The rewards that the server gave for a content.
  using RewardClosed = std::function<void(bool use, const ProvideList&)>;
  static void OpenRewardPopup(const std::vector<RecentProvide>&, RewardClosed);
};
