/*
 * Adds a second layer of paths to the roots and folders of content/paths.h: cache twins of the
 * data and image folders, single files asked for by name, folders of earlier layouts and the names
 * of shipped sounds. Folders end with "/", so a full path is a folder with a name put straight
 * behind it. A sound has two possible folders, the shipped one and the one for copies, and the
 * same name serves both. The names brought in by `using` are the same constants as in
 * AssetPathControl, so a change there moves what is built on them here.
 */
#pragma once
#include "content/paths.h"

// Places and names that code asks for by a number or a name of its own: songs, videos, built-in sounds.
namespace AssetControl {

// --- Files of songs and videos.
std::string MakeSeqEasyFilePath(int32_t code);  // the charts of a song
std::string MakeSeqNormalFilePath(int32_t code);
std::string MakeSeqHardFilePath(int32_t code);
std::string MakeSeqMusicBattleFilePath(int32_t code);
std::string MakeSoundFilePath(int32_t code);
std::string MakeSoundPreviewFilePath(int32_t code);
std::string MakeLiveThemeSoundFilePath(int32_t code);
std::string MakeVideoFilePath(int32_t code);
std::string MakeVideoFilePathForMP4(int32_t code);

// Whether the game runs from an expansion file. Then what came with it is played from copies
// (PATH_BUILTIN_OBBPATH_...).
bool IsAndroidOBBPath();

// --- Folders.
using AssetPathControl::PATH_FOLDER_BUILTIN;
using AssetPathControl::PATH_FOLDER_DATA;
using AssetPathControl::PATH_FOLDER_DOCUMENT;
using AssetPathControl::PATH_FOLDER_IMAGE;
using AssetPathControl::PATH_FOLDER_IMAGE_EMBLEM;
using AssetPathControl::PATH_FOLDER_IMAGE_STORE;
using AssetPathControl::PATH_FOLDER_LIVETHEME_BACKGROUND_VIDEO;
using AssetPathControl::PATH_FOLDER_LIVETHEME_VIDEO;
using AssetPathControl::PATH_FOLDER_SOUND;
using AssetPathControl::PATH_FOLDER_TEMP;
using AssetPathControl::PATH_FOLDER_VIDEO;
using AssetPathControl::PATH_FOLDER_VIDEO_CARD;
using AssetPathControl::PATH_FOLDER_VIDEO_MUSICCONTENT;

// Mirrors PATH_FOLDER_DATA below the cache root: both end in asiudgasg/sdisgkdc/, and only the
// root tells them apart. Renaming one alone breaks the match.
inline constexpr LocalPath PATH_FOLDER_TEMP_DATA = PATH_FOLDER_TEMP + "sdisgkdc/";
// The cache twin of PATH_FOLDER_IMAGE, under the same folder name.
inline constexpr LocalPath PATH_FOLDER_TEMP_IMAGE = PATH_FOLDER_TEMP + "asodhsg/";
inline constexpr LocalPath PATH_FILE_ASSETCONTEXT = PATH_FOLDER_DATA + "a.json";  // the server's list of assets
// Shares its last name with PATH_FOLDER_IMAGE_STORE, but the parents differ, so the two never mix.
inline constexpr LocalPath PATH_FOLDER_DATA_STORE = PATH_FOLDER_DATA + "wehgswoi/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_INTENSIFY = PATH_FOLDER_IMAGE + "waeoihfskljc/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_LOCALE = PATH_FOLDER_IMAGE + "sdhsodcmxkdlsa/";
// Ends as ToImagePath ends its files, so that call with this folder and the name "title" leads to
// the same file.
inline constexpr LocalPath PATH_FILE_EMBLEM_TITLE = PATH_FOLDER_IMAGE_EMBLEM + "title.i.bytes";
inline constexpr LocalPath PATH_FILE_EMBLEM_LOADING = PATH_FOLDER_IMAGE_EMBLEM + "loading.csv";
inline constexpr LocalPath PATH_FOLDER_GEM = PATH_FOLDER_IMAGE + "gem/";
// The full name of the file: it has no ending, and ToPath's helpers, which add one, don't produce
// it.
inline constexpr LocalPath PATH_FILE_GEM_JSON = PATH_FOLDER_GEM + "gd";

// Lies directly below the document root, beside images and sounds, so clearing those leaves the
// charts alone.
inline constexpr LocalPath PATH_FOLDER_SEQ = PATH_FOLDER_DOCUMENT + "aweid/";  // charts
inline constexpr LocalPath PATH_FOLDER_SOUND_PREVIEW = PATH_FOLDER_SOUND + "asdlkasdqoweirypqwier/";
// A second name for the same folder, not a copy: clearing one clears the other.
inline constexpr LocalPath PATH_FOLDER_VOICE = AssetPathControl::PATH_FOLDER_SOUND_VOICE;
// The folder name is that of PATH_FOLDER_LIVETHEME_VIDEO, here below sounds.
inline constexpr LocalPath PATH_FOLDER_LIVETHEME_SOUND = PATH_FOLDER_SOUND + "uhvyxz/";

// Where older versions of the game kept their files.
inline constexpr LocalPath PATH_FOLDER_LIVETHEME_SOUND_OLD = PATH_FOLDER_SOUND + "zxczvxcvewg/";
// The old sound and video folders share one name below different parents. PATH_FOLDER_IMAGE has a
// folder of that name, too, and it is still in use for PATH_FOLDER_IMAGE_LIVETHEME_CARD.
inline constexpr LocalPath PATH_FOLDER_LIVETHEME_VIDEO_OLD = PATH_FOLDER_VIDEO + "zxczvxcvewg/";
// Only the inner folder is old. Its parent also holds awegawe/, the present
// PATH_FOLDER_IMAGE_LIVETHEME_CARD, so clearing must stop at wadceg/ and not take the parent.
inline constexpr LocalPath PATH_FOLDER_IMAGE_LIVETHEME_CARD_PREV_REMOVE = PATH_FOLDER_IMAGE + "zxczvxcvewg/wadceg/";

// --- What came with the game.
inline constexpr LocalPath PATH_BUILTIN_SOUNDFX = PATH_FOLDER_BUILTIN + "soundfx/";
// For the names that begin with BGM_: with BGM_MAIN this gives bgm/bgm_main.a.bytes, as
// STREAMING_ASSET_RESOURCE lists it.
inline constexpr LocalPath PATH_BUILTIN_BGM = PATH_FOLDER_BUILTIN + "bgm/";
// This folder and the next lie directly below the persistent root, outside PATH_FOLDER_DOCUMENT,
// so emptying the document folder doesn't remove the copied sounds.
inline constexpr LocalPath PATH_BUILTIN_OBBPATH_SOUNDFX = LocalPath(LocalPath::Persistent) + "/aweoihsg/";
inline constexpr LocalPath PATH_BUILTIN_OBBPATH_BGM = LocalPath(LocalPath::Persistent) + "/yhiujhtghuhyth/";
// One and the same file as PATH_FILE_EMBLEM_LOADING: whatever is written to either path replaces
// what the other one reads.
inline constexpr LocalPath PATH_BUILTIN_OBBPATH_EMBLEM_CSV = PATH_FILE_EMBLEM_LOADING;

// Files in PATH_BUILTIN_SOUNDFX and PATH_BUILTIN_BGM. Several sounds share one.
inline constexpr auto SOUND_SELECT = "easy.a.bytes";
inline constexpr auto SOUND_CLOSE = "cancel.a.bytes";
inline constexpr auto SOUND_DECIDE = "decide.a.bytes";
inline constexpr auto SOUND_CANCEL = "cancel.a.bytes";
// The same file as for SOUND_MISSION and SOUND_CARDSELECT.
inline constexpr auto SOUND_PAUSE = "cardselect.a.bytes";
inline constexpr auto SOUND_RESUMEBEEP = "resumebeep.a.bytes";
// Five levels use two files: 1 to 3 play rave1, 4 and 5 play rave4.
inline constexpr auto SOUND_RAVE1 = "rave1.a.bytes";
inline constexpr auto SOUND_RAVE2 = "rave1.a.bytes";
inline constexpr auto SOUND_RAVE3 = "rave1.a.bytes";
inline constexpr auto SOUND_RAVE4 = "rave4.a.bytes";
inline constexpr auto SOUND_RAVE5 = "rave4.a.bytes";
inline constexpr auto SOUND_RAVEFAIL = "ravefail.a.bytes";
inline constexpr auto SOUND_GAMEOVER = "gameover.a.bytes";
inline constexpr auto SOUND_START = "start.a.bytes";
inline constexpr auto SOUND_EASY = "easy.a.bytes";
inline constexpr auto SOUND_NORMAL = "easy.a.bytes";
inline constexpr auto SOUND_HARD = "easy.a.bytes";
inline constexpr auto SOUND_MISSION = "cardselect.a.bytes";
inline constexpr auto SOUND_LOADINGCHEER = "loadingcheer.a.bytes";
inline constexpr auto SOUND_RESULTCHEER = "resultcheer.a.bytes";
inline constexpr auto SOUND_RESULTSCORE1S = "resultscore1s.a.bytes";
inline constexpr auto SOUND_RESULTSCORE2S = "resultscore2s.a.bytes";
inline constexpr auto SOUND_EXCELLENT = "excellent.a.bytes";
inline constexpr auto SOUND_MISSIONFAILED = "missionfailed.a.bytes";
inline constexpr auto SOUND_NEWRECORD = "bonus.a.bytes";
inline constexpr auto SOUND_EQUIP = "equip.a.bytes";
inline constexpr auto SOUND_UNEQUIP = "cancel.a.bytes";
inline constexpr auto SOUND_CARDSELECT = "cardselect.a.bytes";
inline constexpr auto SOUND_SLIDEGROUPLIST = "slidegrouplist.a.bytes";
inline constexpr auto SOUND_OPENNORMAL = "opennormal.a.bytes";
inline constexpr auto SOUND_OPENPREMIUM = "openpremium.a.bytes";
inline constexpr auto SOUND_RECIVEWIND = "recivewind.a.bytes";
// Also the file of SOUND_STAR, while SOUND_STAR_PRISM has its own.
inline constexpr auto SOUND_CARDRECIEVE = "cardreceive.a.bytes";
inline constexpr auto SOUND_POWERUP = "easy.a.bytes";
inline constexpr auto SOUND_POWERUPSUCCESS = "powerupsuccess.a.bytes";
inline constexpr auto SOUND_POWERUPFAIL = "powerupfail.a.bytes";
inline constexpr auto SOUND_STAR = "cardreceive.a.bytes";
inline constexpr auto SOUND_STAR_PRISM = "rainbow_star.a.bytes";
inline constexpr auto SOUND_BOUNS = "bonus.a.bytes";
inline constexpr auto SOUND_COLLECT_BOX_NORMAL = "normal_box.a.bytes";
inline constexpr auto SOUND_COLLECT_BOX_PREMIUM = "premium_box.a.bytes";
inline constexpr auto SOUND_TITLE = "title.a.bytes";
inline constexpr auto BGM_MAIN = "bgm_main.a.bytes";
inline constexpr auto BGM_RESULT = "bgm_result.a.bytes";
inline constexpr auto BGM_SHOP = "bgm_shop.a.bytes";
inline constexpr auto BGM_INVENTORY = "bgm_cardlist.a.bytes";
inline constexpr auto BGM_LIVETHEME = "bgm_livetheme.a.bytes";
// From here on the files lie in the soundfx folder again, not in bgm.
inline constexpr auto SOUND_CHANGE_THEME = "change_theme.a.bytes";
inline constexpr auto SOUND_WEEKLY_LEAGUE_TOP = "weekly_league_top.a.bytes";
inline constexpr auto SOUND_BLUETOOTH_SYNC = "bluetooth_sync.a.bytes";
inline constexpr auto SOUND_HEART_ON = "heart_on.a.bytes";

// These names carry their subfolders and follow PATH_BUILTIN_SOUNDFX, giving
// soundfx/AR/MiniGame/game_start.a.bytes. Keep upper and lower case as they are, since Android
// tells them apart.
inline constexpr auto SOUND_AR_MINIGAME_GAME_START = "AR/MiniGame/game_start.a.bytes";
inline constexpr auto SOUND_AR_MINIGAME_QUIZ_APPEAR = "AR/MiniGame/quiz_appear.a.bytes";
inline constexpr auto SOUND_AR_MINIGAME_QUIZ_CORRECT = "AR/MiniGame/quiz_correct.a.bytes";
inline constexpr auto SOUND_AR_MINIGAME_QUIZ_INCORRECT = "AR/MiniGame/quiz_incorrect.a.bytes";
inline constexpr auto SOUND_AR_MINIGAME_RESULT_POPUP_APPEAR = "AR/MiniGame/result_popup_appear.a.bytes";
inline constexpr auto SOUND_AR_MINIGAME_TIME_LIMIT = "AR/MiniGame/time_limit.a.bytes";
inline constexpr auto SOUND_AR_MINIGAME_QUIZ_BTN = "AR/MiniGame/quiz_btn.a.bytes";
// Music, but it lies below soundfx like the other sounds of the minigame: put PATH_BUILTIN_SOUNDFX
// before it, not PATH_BUILTIN_BGM.
inline constexpr auto SOUND_AR_MINIGAME_BGM = "AR/MiniGame/main_bgm.a.bytes";
inline constexpr auto SOUND_AR_MINIGAME_RESULT_SUCCESS = "AR/MiniGame/result_success.a.bytes";
inline constexpr auto SOUND_AR_MINIGAME_RESULT_FAILED = "AR/MiniGame/result_failed.a.bytes";

}  // namespace AssetControl
