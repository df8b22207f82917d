/*
 * Fills the battle's records from received JSON. Each SetData runs a FieldReader over its fields
 * and returns the log, which is empty if all went well; a faulty field keeps its former value
 * while the others are still read. PVPPlayerInfo also reads lists of cards and items, whose
 * entries are checked by their own SetData.
 */
#include "battle/net/records.h"

#include "battle/net/field_reader.h"

namespace {

// A list of records: a bad one is left out, and told.
template <class T>
void ReadList(FieldReader& read, const Json& data, std::string_view key, std::string_view name, std::vector<T>& list,
              std::string& log) {
  // Cleared first, so that a missing list leaves no entries of an earlier reading.
  list.clear();
  Json::Array entries;
  auto fault = FieldReader::Read(data, key, entries);
  if (!fault.empty()) return read.Note(key, fault);
  for (auto& entry : entries) {
    T record;
    // One faulty field drops the entry. If the second of three cards lacks "grade", two cards
    // remain, but the log is no longer empty, so the player's record counts as faulty for
    // ReadPair.
    auto wrong = record.SetData(entry);
    if (wrong.empty())
      list.push_back(std::move(record));
    else
      log += fmt::format("[player] {} info is invalid : \n{}\n", name, wrong);
  }
}

}  // namespace

std::string PVPCardInfo::SetData(const Json& data) {
  FieldReader read(data, "card");
  read("objectID", objectID);
  read("cardID", cardID);
  read("grade", grade);
  read("level", level);
  read("score", score);
  return read.Log();
}

std::string PVPItemInfo::SetData(const Json& data) {
  FieldReader read(data, "item");
  read("index", index);
  read("code", code);
  read("level", level);
  read("gauge", gauge);
  read("status", status);
  return read.Log();
}

std::string PVPPlayerInfo::SetData(const Json& data) {
  FieldReader read(data, "player");
  read("owner", owner);
  read("nickName", nickName);
  read("profileImage", profileImage);
  read("special", special);
  read("win", win);
  read("draw", draw);
  read("lose", lose);
  read("disconnected", disconnected);
  read("rank", rank);
  read("rate", rate);
  // Kept apart from the reader's log so that the faults of entries follow those of the player's
  // own fields.
  std::string lists;
  ReadList(read, data, "cards", "card", cards, lists);
  items.clear();
  // Items may be missing without a fault, while cards may not. If the key is there, its value must
  // be a list.
  if (data.find("items")) ReadList(read, data, "items", "item", items, lists);
  return read.Log() + lists;
}

std::string PVPResultInfo::SetData(const Json& data) {
  FieldReader read(data, "result info");
  read("owner", owner);
  read("miss", miss);
  read("good", good);
  read("perfect", perfect);
  read("sperfect", sperfect);
  read("score", score);
  read("bonusScore", bonusScore);
  read("time", time);
  return read.Log();
}

std::string PVPShortUserInfo::SetData(const Json& data) {
  FieldReader read(data, "short user info");
  read("owner", owner);
  read("nickName", nickName);
  read("profileImage", profileImage);
  read("win", win);
  read("draw", draw);
  read("lose", lose);
  read("rank", rank);
  return read.Log();
}

std::string PVPRewardInfo::SetData(const Json& data) {
  FieldReader read(data, "reward info");
  read("tag", tag);
  // Read as a plain number and converted afterwards; on a fault the 0 is converted.
  int32_t category = 0;
  read("item", category);
  item = PaymentCategory(category);
  read("quantity", quantity);
  Json::Array list;
  read("context", list);
  for (auto& entry : list)
    if (!entry.as<Json::Object>()) entry = nullptr;
  context = std::move(list);
  return read.Log();
}
