/*
 * Makes the paths of game files from a folder and a numeric code, where the ending tells variants
 * and formats apart.
 */
#include "content/local_paths.h"

namespace AssetControl {

// Code 12 gives "12_4.seq" here, and "12_7.seq", "12_13.seq" and "12_battle.seq" below, all in one
// folder.
std::string MakeSeqEasyFilePath(int32_t code) { return fmt::format("{}{}_4.seq", PATH_FOLDER_SEQ.Text(), code); }
std::string MakeSeqNormalFilePath(int32_t code) { return fmt::format("{}{}_7.seq", PATH_FOLDER_SEQ.Text(), code); }
std::string MakeSeqHardFilePath(int32_t code) { return fmt::format("{}{}_13.seq", PATH_FOLDER_SEQ.Text(), code); }
std::string MakeSeqMusicBattleFilePath(int32_t code) {
  return fmt::format("{}{}_battle.seq", PATH_FOLDER_SEQ.Text(), code);
}
std::string MakeSoundFilePath(int32_t code) { return fmt::format("{}{}.a.bytes", PATH_FOLDER_SOUND.Text(), code); }
// The file name is the same as for MakeSoundFilePath and MakeLiveThemeSoundFilePath; only the
// folder differs.
std::string MakeSoundPreviewFilePath(int32_t code) {
  return fmt::format("{}{}.a.bytes", PATH_FOLDER_SOUND_PREVIEW.Text(), code);
}
std::string MakeLiveThemeSoundFilePath(int32_t code) {
  return fmt::format("{}{}.a.bytes", PATH_FOLDER_LIVETHEME_SOUND.Text(), code);
}
// Both video formats share a folder: code 12 is "12.a.webm" here and "12.a.mp4" below.
std::string MakeVideoFilePath(int32_t code) { return fmt::format("{}{}.a.webm", PATH_FOLDER_VIDEO.Text(), code); }
std::string MakeVideoFilePathForMP4(int32_t code) { return fmt::format("{}{}.a.mp4", PATH_FOLDER_VIDEO.Text(), code); }

// What came with the game then lies in a file named after it.
bool IsAndroidOBBPath() { return Paths::shipped().string().find("vimbrel.obb") != std::string::npos; }

}  // namespace AssetControl
