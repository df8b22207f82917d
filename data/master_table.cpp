/*
 * Turns a downloaded file into an open table in two stages. Unpacking and decrypting come first
 * and don't touch the table; reading the JSON and opening come second.
 */
#include "data/master_table.h"

#include "foundation/gzip.h"
#include "net/cipher_simple.h"

bool ParseMasterTable(const RecordTable& table, std::string_view dataBytes) {
  std::optional<std::string> json;
  try {
    std::string text;
    GZipCompressor::Decompress(dataBytes, text);
    // Removes line breaks and blanks around or inside the Base64 text.
    std::erase_if(text, [](char c) { return std::string_view(" \t\r\n").find(c) != std::string_view::npos; });
    json = CipherSimple::decrypt(text);
  } catch (const std::exception& error) {
    std::throw_with_nested(MasterTableError(fmt::format("{}_DECRYPT_EXCEPT:{}", table.name, error.what())));
  }
  if (!json) return false;

  try {
    table.Open(table.Read(*json));
  } catch (const std::exception& error) {
    // Drops the former records before the error is passed on.
    table.Open({});
    std::throw_with_nested(MasterTableError(fmt::format("TYPE:{} - {}", table.name, error.what())));
  }
  return true;
}
