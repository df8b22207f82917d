#pragma once
#include "battle/net/records.h"
#include "battle/season_control.h"
#include "rhythm/note.h"
#include "stage/result_control.h"

enum class MusicBattleCommonCodes : int16_t;
enum class MusicBattleResultState : int32_t { Win, Draw, Lose };
class ProvideData;
struct DownloadPath;

// The live battle against another player: its season, the player's place in it, and how the last battle went. Opened
// and closed with the player.
class MusicBattleControl {
 public:
  static void Open();
  static void Close();
  static bool IsOpened();
  static inline bool IsEnableMusicBattle = true;  // from the downloaded configuration

  // --- The season.
  static bool IsOpenMusicBattle();                     // one runs; it becomes the current one
  static int16_t CheckCurrentSeasonCode();             // the same question, which changes nothing; -1: none runs
  static int16_t CurrentSeasonCode();                  // -1: none was found yet
  static bool IsAvaliablePlay();                       // battles are fought at this hour
  static bool GetSeasonInfoCompleted(int16_t season);  // the player has seen its introduction
  static void SetSeasonInfoCompleted(int16_t season, bool);

  // --- What the server tells of it.
  struct MusicBattleRanking {
    MusicBattleUserInfo info;
    bool isEmpty = true;  // nobody holds this place
  };
  static constexpr size_t MaxRankCount = 100;
  struct CurrentMusicBattle {
    explicit CurrentMusicBattle(MusicBattleInfo);
    MusicBattleInfo Raw;
    Shared<MusicBattleSeasonControl::Data> SeasonData;  // null: the tables lack it
    std::vector<MusicBattleRanking> Ranking;            // always MaxRankCount rows
    const MusicBattleUserInfo& Me() const { return Raw.myPvPRankInfo; }
    // The faces of the first rows and the covers of the songs.
    void ExtractPreloadImagePath(std::vector<Shared<DownloadPath>>&) const;
  };
  using Answer = std::function<void(int32_t result)>;
  static void GetMusicBattle(Answer);
  static const Shared<CurrentMusicBattle>& MusicBattleCurrentData();  // null: nobody has asked yet
  static DateTime LastRequestTime();

  // --- Battles left today.
  static int16_t PlayAvaliableCount();
  static bool CheckAvaliablePlayCount() { return PlayAvaliableCount() > 0; }
  static void IncreaseMusicBattlePlayCount();  // one more was played, so one less is left

  // --- The search for an opponent.
  static void StartSearch(
      std::function<void(int32_t result, const std::string& token, const std::string& matchServer)>);
  static inline int32_t MusicBattleWaitCount = 0;  // players ahead in the waiting line

  // --- The end of a season. It is asked for once, after the last season in which the player has fought.
  static int16_t CurrentRewardSeasonCode();  // -1: none
  static void SetCurrentRewardSeasonCode(int16_t);
  static bool IsReqeustReward();
  static void GetMyRankAndReward(Answer);
  static const std::optional<MusicBattleResult>& SeasonResult();
  static void ClearSeasonResult();

  // --- How the last battle went.
  static bool IsExistGameInfo();                          // both players and both results are known
  static bool IsRankUp();                                 // the player has overtaken somebody
  static MusicBattleResultState ScoreResultState();       // by the hits alone
  static MusicBattleResultState TotalScoreResultState();  // the server's verdict
  static std::vector<Shared<ProvideData>> ResultRewards();
  static int32_t GetJudgmentSkillScore(ResultControl::NOTE_TYPE, bool isMe);
  static int32_t GetJudgmentTotalSkillScore(bool isMe);

  // --- Sounds. Each gives its play id, and -1 when nothing sounds.
  enum class SOUND_TYPE : int32_t {
    Send_SpeedUp,
    Send_SpeedDown,
    Send_FadeOut,
    Send_Bomb,
    MyShield,
    Receive_SpeedUp,
    Receive_SpeedDown,
    Receive_FadeOut,
    Receive_Bomb,
    EnemyShield,
    GameOver,
    Win,
    Lose,
    Draw,
    ItemLevelUp
  };
  static int32_t PlaySoundFx(MusicBattleCommonCodes);
  static int32_t PlaySoundFx(SOUND_TYPE);                       // in the player's language
  static int32_t PlaySoundFx(Note::ITEM_TYPE, bool myItem);     // somebody uses it
  static int32_t PlaySoundFx_ItemFxOn(Note::ITEM_TYPE);         // it takes effect
  static std::vector<MusicBattleCommonCodes> SoundsOfBattle();  // that a battle needs, in the player's language
};
