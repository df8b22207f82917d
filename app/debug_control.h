#pragma once
#include "engine/engine.h"

// Writes every warning and error into a file of this run, with what the game was doing: "zv_error.2024.1.5.13.7.9.txt"
// in the cache folder. 200 of them at most, however often the game starts all over.
class DebugControl {
 public:
  static void Open();
  static void Close();
  static bool IsOpened();

  static void OpenOnetime();  // a new file, with a new budget; by the first Open
  static const std::string& ErrorLogFilePath();
  static std::string GetErrorComment(const std::string& message, const std::string& stackTrace, LogLevel);
  static void CaptureWWWFileRamUsage();  // logs what the memory cache of downloads holds
};
