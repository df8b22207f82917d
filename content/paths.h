/*
 * Defines the layout of the game's files as compile-time constants and the callable objects that
 * pair a server address with a place in it. Three roots carry everything: folders are built on the
 * roots, deeper folders and single files on those, so each constant must stand after its parent. A
 * caller picks the object for its kind of media and hands it an address, a folder and a name; the
 * object adds type and ending and leaves the rest to ToPath. Changing a folder's text moves all
 * that is built on it, and files already on a device stay under the old name.
 */
#pragma once
#include "content/local_path.h"
#include "content/types.h"

// Where each downloaded file lies on the device, and the descriptions by which it is loaded. Folders have names without
// meaning there (folder_names.h has the readable ones); each ends with "/".
//
//   auto icon = AssetPathControl::ToImagePath(url, AssetPathControl::PATH_FOLDER_IMAGE_ICON, "12");
namespace AssetPathControl {

// Sets a flag that IsOpened reads and Close clears. The constants below don't depend on it.
void Open();
void Close();
bool IsOpened();

// --- Descriptions. The version is the query of the address. Without a file name the file isn't kept on the device.
Shared<DownloadPath> ToPath(WWWFile::TYPE, const std::string& url, const std::string& folder, std::string_view filename,
                            std::string_view suffix, std::string_view ext);

// Constants of this type are called like functions. They exist so that type and ending are chosen
// together: a caller can't save a sound under a picture's ending by mistake.
struct ToMediaPath {  // the same for one kind of media
  WWWFile::TYPE type;
  // Put behind the name as it stands, with no dot added, so the dot has to be part of it. It is
  // only a view: the text must live as long as the object, as a literal does.
  std::string_view ext;
  // The suffix goes between name and ending: "12" and "_s" become 12_s.i.bytes for an image. An
  // empty name drops folder and suffix as well.
  Shared<DownloadPath> operator()(const std::string& url, const std::string& folder, std::string_view filename,
                                  std::string_view suffix = "") const {
    return ToPath(type, url, folder, filename, suffix, ext);
  }
};
inline constexpr ToMediaPath ToImagePath{WWWFile::TYPE::Texture, ".i.bytes"};
// Same ending as ToImagePath, so the same folder and name mean the same file. Only the type tells
// how it is to be read; PictureType in managed.cpp relies on it.
inline constexpr ToMediaPath ToImageReversePath{WWWFile::TYPE::ReverseTexture, ".i.bytes"};
// The ending runs straight into the name: "12" is kept as 12v.mp4.
inline constexpr ToMediaPath ToVideoPath{WWWFile::TYPE::Bytes, "v.mp4"};
inline constexpr ToMediaPath ToVideoReversePath{WWWFile::TYPE::ReverseVideo, ".v.bytes"};
// The shipped sounds end in the same way.
inline constexpr ToMediaPath ToSoundPath{WWWFile::TYPE::Bytes, ".a.bytes"};
inline constexpr ToMediaPath ToBinaryPath{WWWFile::TYPE::Bytes, ".b.bytes"};
inline constexpr ToMediaPath ToSeqPath{WWWFile::TYPE::Bytes, ".seq"};
// The other endings in .bytes end with this one, too, so code that tells kinds apart by name must
// test the longer ones first.
inline constexpr ToMediaPath ToBundlePath{WWWFile::TYPE::Bytes, ".bytes"};

// The picture in one language: ".../a.png?v=3" is ".../a_enUS.png?v=3" there.
Shared<DownloadPath> ToLocaleImagePath(const std::string& url, std::string_view localeCode, const std::string& folder,
                                       std::string_view filename, std::string_view suffix = "");
// `suffix` comes without its underscore, which is added here. An address without "png?v=" comes
// back unchanged, so its picture is the same in every language.
std::string ConvertImageURL(std::string_view imageURL, std::string_view suffix);

// --- Roots.
inline constexpr LocalPath PATH_FOLDER_DOCUMENT = LocalPath(LocalPath::Persistent) + "/asiudgasg/";
// The same folder name as PATH_FOLDER_DOCUMENT, so only the root separates temporary files from
// kept ones.
inline constexpr LocalPath PATH_FOLDER_TEMP = LocalPath(LocalPath::Cache) + "/asiudgasg/";
// Adds nothing but the slash, so names of shipped files are appended without one in front.
inline constexpr LocalPath PATH_FOLDER_BUILTIN = LocalPath(LocalPath::Shipped) + "/";

// --- Folders.
inline constexpr LocalPath PATH_FOLDER_DATA = PATH_FOLDER_DOCUMENT + "sdisgkdc/";
// Parent of nearly all picture folders, the store's included: clearing it with its subfolders
// clears those, too.
inline constexpr LocalPath PATH_FOLDER_IMAGE = PATH_FOLDER_DOCUMENT + "asodhsg/";
// Its name is written out again in VIDEO_BUILTIN_OBB and VIDEO_BUILTIN_TITLE_OBB, which must
// follow a change here.
inline constexpr LocalPath PATH_FOLDER_VIDEO = PATH_FOLDER_DOCUMENT + "soidhskd/";
inline constexpr LocalPath PATH_FOLDER_SOUND = PATH_FOLDER_DOCUMENT + "dslkjfsdalhh/";
// Stands beside the image, video and sound folders, not inside one of them.
inline constexpr LocalPath PATH_FOLDER_MUSICBATTLE = PATH_FOLDER_DOCUMENT + "fe288060/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_ARTIST_NAME = PATH_FOLDER_IMAGE + "vhydigygvd/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_ARTIST_PROFILE = PATH_FOLDER_IMAGE + "xcvzbnsdosi/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_ARTIST_EMPTY = PATH_FOLDER_IMAGE + "sdhgauwehdnu/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_PROFILE = PATH_FOLDER_IMAGE + "halwuiefjs/";
// The name wadceg/ comes back below the store's pictures and below the videos. Only the whole path
// tells which cards are meant, so never look for a folder by its last name alone.
inline constexpr LocalPath PATH_FOLDER_IMAGE_CARD = PATH_FOLDER_IMAGE + "wadceg/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_ICON = PATH_FOLDER_IMAGE + "bhfbfhbf/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_EMBLEM = PATH_FOLDER_IMAGE + "aweoijs/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_HIDDEN = PATH_FOLDER_IMAGE + "zxhbxzbh/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_EXTRA_NEWS = PATH_FOLDER_IMAGE + "hjhewydsuhds/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_NEWS = PATH_FOLDER_IMAGE + "jcbcbxufa/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_LEAGUE_TIP = PATH_FOLDER_IMAGE + "pithhdusf/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_HELP = PATH_FOLDER_IMAGE + "peacheeih/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_HELP_FULL = PATH_FOLDER_IMAGE + "rtrttyyuuio/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_UPDATE_NOTICE = PATH_FOLDER_IMAGE + "pzoxicubyb/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_EXTRA_RESOURCE = PATH_FOLDER_IMAGE + "qywuqhquh/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_GUIDE = PATH_FOLDER_IMAGE + "lkjoiulkj/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_TITLE = PATH_FOLDER_IMAGE + "kswoks/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_MEMBER = PATH_FOLDER_IMAGE + "ygfrhugf/";
inline constexpr LocalPath PATH_FOLDER_SOUND_PREVOICE = PATH_FOLDER_SOUND + "hidhhz/";
inline constexpr LocalPath PATH_FOLDER_SOUND_VOICE = PATH_FOLDER_SOUND + "uhtngvh/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_SIGNATURE = PATH_FOLDER_IMAGE + "holkjb/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_PRODUCT = PATH_FOLDER_IMAGE + "yhntgb/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_DESC = PATH_FOLDER_IMAGE + "iuygbcoq/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_SELECT_EVENTCARD = PATH_FOLDER_IMAGE + "dlqpsxmplqaplqdkqpk/";
// This name is also the end of the one before it, so a search for the bare text finds both.
// Compare from the parent's slash on.
inline constexpr LocalPath PATH_FOLDER_IMAGE_SELECT_CARD = PATH_FOLDER_IMAGE + "plqaplqdkqpk/";
// A second level: the store's folders hang on this one and not on PATH_FOLDER_IMAGE directly.
inline constexpr LocalPath PATH_FOLDER_IMAGE_STORE = PATH_FOLDER_IMAGE + "wehgswoi/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_STORE_SPECIAL = PATH_FOLDER_IMAGE_STORE + "trfvgytrf/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_STORE_RECOMMNEND = PATH_FOLDER_IMAGE_STORE + "tyhjnvftyg/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_STORE_DIAMOND = PATH_FOLDER_IMAGE_STORE + "zjhxcvasd/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_STORE_FREE_DIAMOND = PATH_FOLDER_IMAGE_STORE + "apoapaoap/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_STORE_RHYTHM_POINT = PATH_FOLDER_IMAGE_STORE + "ewsxvccewfd/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_STORE_HEADPHONE = PATH_FOLDER_IMAGE_STORE + "hnu/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_STORE_CARD = PATH_FOLDER_IMAGE_STORE + "wadceg/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_STORE_CARD_PACK = PATH_FOLDER_IMAGE_STORE + "ygfehccv/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_STORE_CARD_INVEN_EXPAND = PATH_FOLDER_IMAGE_STORE + "mnmcnxmnmnjfh/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_STORE_QUARV_COIN = PATH_FOLDER_IMAGE_STORE + "uybhjsdhsvb/";
// The country is the last step, so both countries' banners share the parent hufevcz/, and removing
// that removes both. The menus below are split in the same way.
inline constexpr LocalPath PATH_FOLDER_IMAGE_STORE_BANNER_KR = PATH_FOLDER_IMAGE_STORE + "hufevcz/kr/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_STORE_BANNER_US = PATH_FOLDER_IMAGE_STORE + "hufevcz/us/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_STORE_MENU_US = PATH_FOLDER_IMAGE_STORE + "oihweg/us/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_STORE_MENU_KR = PATH_FOLDER_IMAGE_STORE + "oihweg/kr/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_STORE_CARDSTORE = PATH_FOLDER_IMAGE_STORE + "jklfds/";
// Belongs to the store's tree although its name doesn't say so, while
// PATH_FOLDER_IMAGE_CASH_PURCHASE_EVENT lies directly below the images.
inline constexpr LocalPath PATH_FOLDER_IMAGE_PURCHASE_EVENT = PATH_FOLDER_IMAGE_STORE + "uhtguhg/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_THEME_NAME = PATH_FOLDER_IMAGE + "agewfcbxhaa/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_MESSAGE = PATH_FOLDER_IMAGE + "sdoshdijxzb/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_ALBUM = PATH_FOLDER_IMAGE + "woeiurty/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_MUSIC = PATH_FOLDER_IMAGE + "hcxjx/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_CASH_PURCHASE_EVENT = PATH_FOLDER_IMAGE + "iuhfdsxckjcxn/";
// The parent aoeiwhslc/ is shared by grade, background and animation, and by
// PATH_FOLDER_IMAGE_SPECIAL_THEME_TYPE_GRADE further down. Clear the inner folders one at a time.
inline constexpr LocalPath PATH_FOLDER_IMAGE_THEME_TYPE_GRADE = PATH_FOLDER_IMAGE + "aoeiwhslc/uhex/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_THEME_TYPE_BG = PATH_FOLDER_IMAGE + "aoeiwhslc/ygcyxha/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_THEME_TYPE_BG_ANIM = PATH_FOLDER_IMAGE + "aoeiwhslc/shdisd/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_COLLECT_EVENT_ITEM = PATH_FOLDER_IMAGE + "ehhxhxhxhaha/dhxaz/";
// The inner name is that of PATH_FOLDER_IMAGE_THEME_TYPE_BG, kept apart by the parent
// ehhxhxhxhaha/.
inline constexpr LocalPath PATH_FOLDER_IMAGE_COLLECT_EVENT_BG = PATH_FOLDER_IMAGE + "ehhxhxhxhaha/ygcyxha/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_EVENT_MISSION = PATH_FOLDER_IMAGE + "tgnbf/";
// Has no "/" at its end, unlike a folder. Given to ToImagePath as the folder with the name "5", it
// leads to tgnbf/yhgr5.i.bytes. It can't be created or listed as a directory, and clearing
// PATH_FOLDER_IMAGE_EVENT_MISSION takes these files along.
inline constexpr LocalPath PATH_FOLDER_IMAGE_EVENT_MISSION_DETAIL =
    PATH_FOLDER_IMAGE + "tgnbf/yhgr";  // how files of the folder above begin
// Shares its parent with PATH_FOLDER_IMAGE_LIVETHEME_CARD_PREV_REMOVE of local_paths.h, the older
// place.
inline constexpr LocalPath PATH_FOLDER_IMAGE_LIVETHEME_CARD = PATH_FOLDER_IMAGE + "zxczvxcvewg/awegawe/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_LOBBY_BG_STORE = PATH_FOLDER_IMAGE + "weoihxd/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_BESTCARD_BG = PATH_FOLDER_IMAGE + "foewghkc/";
// Another folder of the store's tree without STORE as a word of its own in the name.
inline constexpr LocalPath PATH_FOLDER_IMAGE_MYSTORE_ITEM_BG = PATH_FOLDER_IMAGE_STORE + "nvbcn/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_PRISM = PATH_FOLDER_IMAGE + "uhg/";
inline constexpr LocalPath PATH_FOLDER_LIVETHEME_VIDEO = PATH_FOLDER_VIDEO + "uhvyxz/";
inline constexpr LocalPath PATH_FOLDER_LIVETHEME_BACKGROUND_VIDEO = PATH_FOLDER_VIDEO + "piouypioiu/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_STARPASS_IMAGE = PATH_FOLDER_IMAGE + "wehnshdk/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_PREMIUMPASS_REWARD_IMAGE = PATH_FOLDER_IMAGE + "eoijsl/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_SPECIAL_THEME_TYPE_SPACE = PATH_FOLDER_IMAGE + "nyumy/jmjmjg/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_SPECIAL_THEME_TYPE_GRADE = PATH_FOLDER_IMAGE + "aoeiwhslc/hhhjn/";
inline constexpr LocalPath PATH_FOLDER_IMAGE_MUSICCONTENT = PATH_FOLDER_IMAGE + "6d738d1350/";
// The same last name as for the pictures of music content, here below the videos.
inline constexpr LocalPath PATH_FOLDER_VIDEO_MUSICCONTENT = PATH_FOLDER_VIDEO + "6d738d1350/";
inline constexpr LocalPath PATH_FOLDER_AR_IMAGE = PATH_FOLDER_IMAGE + "ccnnmn/";
// Lies below the pictures, although it is for videos: work that goes through PATH_FOLDER_VIDEO
// doesn't reach it, and clearing PATH_FOLDER_IMAGE does.
inline constexpr LocalPath PATH_FOLDER_AR_VIDEO = PATH_FOLDER_IMAGE + "ccssmn/";
inline constexpr LocalPath PATH_FOLDER_VIDEO_CARD = PATH_FOLDER_VIDEO + "wadceg/";

inline constexpr LocalPath PATH_FOLDER_IMAGE_SYNC = PATH_FOLDER_IMAGE + "ehdhxnm/";
// Append nothing to it. ToImagePath with PATH_FOLDER_IMAGE_SYNC and the name "auto_sync" leads to
// the same file.
inline constexpr LocalPath PATH_FOLDER_AUTO_SYNC = PATH_FOLDER_IMAGE_SYNC + "auto_sync.i.bytes";  // a file

// --- Master tables lie in PATH_FOLDER_DATA, each under its RecordTable's file name. Some are asked for by themselves.
inline constexpr LocalPath PATH_FILE_ASSET_GROUP = PATH_FOLDER_DATA + "grd.bin";
inline constexpr LocalPath PATH_FILE_ASSET_EXTRA_RESOURCE = PATH_FOLDER_DATA + "erd.bin";
// Shares the folder and ending of the tables, so code that goes through the .bin files there must
// leave it out.
inline constexpr LocalPath PATH_FILE_ASSET_URL_V2 = PATH_FOLDER_DATA + "url2.bin";  // no table: the sizes of all files

// --- Videos behind the screens.
inline constexpr LocalPath VIDEO_MAIN = PATH_FOLDER_VIDEO + "main.webm";
// Full names with their own ending. ToVideoPath would add v.mp4, so these files are asked for by
// the constant.
inline constexpr LocalPath VIDEO_EASY = PATH_FOLDER_VIDEO + "easy.webm";
inline constexpr LocalPath VIDEO_NORMAL = PATH_FOLDER_VIDEO + "normal.webm";
inline constexpr LocalPath VIDEO_HARD = PATH_FOLDER_VIDEO + "hard.webm";
inline constexpr LocalPath VIDEO_STAR_LOBBY = PATH_FOLDER_VIDEO + "star_league_lobby.webm";
inline constexpr LocalPath VIDEO_STAR_MUSIC = PATH_FOLDER_VIDEO + "star_league_music.webm";
inline constexpr LocalPath VIDEO_MUSIC_BATTLE = PATH_FOLDER_VIDEO + "music_battle.webm";
inline constexpr LocalPath VIDEO_ARENA_LOBBY = PATH_FOLDER_VIDEO + "arena_league_lobby.webm";
// The type is the index, so the order is fixed and a new film goes at the number of its type.
// Types 0, 8 and 9 have no film and give an empty LocalPath, which callers must expect; 4 gives
// VIDEO_HARD and 10 VIDEO_ARENA_LOBBY. Valid indexes are 0 to 10, and operator[] doesn't check
// them.
inline constexpr std::array<LocalPath, 11> VIDEO_PATHS{
    // by the background's type
    LocalPath(),      VIDEO_MAIN,         VIDEO_EASY,  VIDEO_NORMAL, VIDEO_HARD,       VIDEO_STAR_LOBBY,
    VIDEO_STAR_MUSIC, VIDEO_MUSIC_BATTLE, LocalPath(), LocalPath(),  VIDEO_ARENA_LOBBY};

// --- What came with the game. The second ones are copies on the device, for when it runs from an expansion file.
inline constexpr LocalPath VIDEO_BUILTIN = PATH_FOLDER_BUILTIN + "video/main_24.webm";
// The same place as PATH_FOLDER_VIDEO, so the copy lies among the downloaded films and goes when
// that folder is emptied.
inline constexpr LocalPath VIDEO_BUILTIN_OBB = PATH_FOLDER_DOCUMENT + "soidhskd/main_24.webm";
inline constexpr LocalPath VIDEO_BUILTIN_TITLE = PATH_FOLDER_BUILTIN + "video/title_24.webm";
inline constexpr LocalPath VIDEO_BUILTIN_TITLE_OBB = PATH_FOLDER_DOCUMENT + "soidhskd/title_24.webm";

// The size is written out and must grow with the list. One name too many doesn't compile, but one
// too few leaves an empty entry at the end, which would stand for the folder itself. No entry
// begins with "/", as PATH_FOLDER_BUILTIN brings it.
inline constexpr std::array<std::string_view, 60> STREAMING_ASSET_RESOURCE{
    // below PATH_FOLDER_BUILTIN
    "bgm/bgm_cardlist.a.bytes",
    "bgm/bgm_main.a.bytes",
    "bgm/bgm_result.a.bytes",
    "bgm/bgm_shop.a.bytes",
    "bgm/bgm_livetheme.a.bytes",
    "soundfx/bluetooth_sync.a.bytes",
    "soundfx/bonus.a.bytes",
    "soundfx/cancel.a.bytes",
    "soundfx/cardreceive.a.bytes",
    "soundfx/cardselect.a.bytes",
    "soundfx/change_theme.a.bytes",
    "soundfx/decide.a.bytes",
    "soundfx/easy.a.bytes",
    "soundfx/equip.a.bytes",
    "soundfx/excellent.a.bytes",
    "soundfx/exp_loop.a.bytes",
    "soundfx/fever.a.bytes",
    "soundfx/gameover.a.bytes",
    "soundfx/heart_on.a.bytes",
    "soundfx/loadingcheer.a.bytes",
    "soundfx/missionfailed.a.bytes",
    "soundfx/nomiss.a.bytes",
    "soundfx/normal_box.a.bytes",
    "soundfx/opennormal.a.bytes",
    "soundfx/openpremium.a.bytes",
    "soundfx/perfectstage.a.bytes",
    "soundfx/powerupfail.a.bytes",
    "soundfx/powerupsuccess.a.bytes",
    "soundfx/premium_box.a.bytes",
    "soundfx/rave1.a.bytes",
    "soundfx/rave4.a.bytes",
    "soundfx/ravefail.a.bytes",
    "soundfx/recivewind.a.bytes",
    "soundfx/resultcheer.a.bytes",
    "soundfx/resultscore1s.a.bytes",
    "soundfx/resultscore2s.a.bytes",
    "soundfx/resumebeep.a.bytes",
    "soundfx/select_fail.a.bytes",
    "soundfx/slidegrouplist.a.bytes",
    "soundfx/star_t.a.bytes",
    "soundfx/start.a.bytes",
    "soundfx/weekly_league_top.a.bytes",
    "soundfx/rainbow_star.a.bytes",
    "soundfx/AR/MiniGame/game_start.a.bytes",
    "soundfx/AR/MiniGame/quiz_appear.a.bytes",
    "soundfx/AR/MiniGame/quiz_correct.a.bytes",
    "soundfx/AR/MiniGame/quiz_incorrect.a.bytes",
    "soundfx/AR/MiniGame/result_popup_appear.a.bytes",
    "soundfx/AR/MiniGame/time_limit.a.bytes",
    "soundfx/AR/MiniGame/quiz_btn.a.bytes",
    "soundfx/AR/MiniGame/main_bgm.a.bytes",
    "soundfx/AR/MiniGame/result_success.a.bytes",
    "soundfx/AR/MiniGame/result_failed.a.bytes",
    "sync/sync.a.bytes",
    "sync/sync.seq",
    "tutorial/tutorial.a.bytes",
    "tutorial/tutorial.seq",
    "video/main_24.webm",
    "video/title_24.webm",
    "zv/image/emblem/loading.csv",
};

}  // namespace AssetPathControl
