/*
 * Logs an unreadable table as two warnings: the error, then the record's name with its formatted
 * JSON.
 */
#include "data/open_storage.h"

#include "foundation/string.h"

void LogUnreadableTable(std::string_view record, std::string_view jsonText, const std::exception& error) {
  DebugX::LogWarning(error.what());
  DebugX::LogWarning(fmt::format("TYPE:{}, DECRIPT IN:\n{}", record, StringExtension::FormatJson(jsonText)));
}
