#pragma once
#include "foundation/record_kinds.h"

// Records: plain structs that are read from JSON and written to it through one list of their fields.
//
//   struct GroupData : IAsset32 {
//     std::optional<int16_t> majorGroupCode;
//     std::vector<RecentProvide> reward;
//     static const JsonFields& Fields() {
//       static const JsonFields list = jsonFields<GroupData, IAsset32>({
//           {"integrateCode", &GroupData::majorGroupCode, CodeOf("MajorGroupData")},
//           {"reward",        &GroupData::reward}});
//       return list;
//     }
//   };
//
// A member is a number, yes/no, a text, an enumeration, a record, a Json, or an optional or vector of these; a vector
// of pairs of a text and one of them is an object whose names nobody knows beforehand. An array is one field for each
// element: {"icon{}", &MyRecordData::icon} are "icon1", "icon2", ... A single element takes its index:
// {"C1", &CardIntensifyData::chance, 0}.
// - An absent key leaves the member's default, and so does null; but null empties an optional or a list.
// - Unknown keys are skipped; the last of repeated keys counts.
// - A text that holds a number is a number, and 12.0 is 12. What doesn't fit is an error, never cut to fit.

template <class T>
T fromText(std::string_view json) {  // straight into the members, without a tree between; throws JsonError
  T value{};
  RecordReader reader({&jsonKindOf<T>(), &value});
  tellText(json, reader);
  return value;
}

template <class T>
T fromJson(const Json& json) {
  T value{};
  RecordReader reader({&jsonKindOf<T>(), &value});
  tellJson(json, reader);
  return value;
}

template <class T>
std::string toText(const T& value) {  // without white space, members in the order of the list
  std::string text;
  jsonKindOf<T>().tell(&value, *jsonWriter(text));
  return text;
}

// The fields of a record, those of its bases first. The entries may also come as a vector, for a list made in a loop.
template <class Record, class... Bases>
JsonFields jsonFields(const std::vector<JsonEntry<Record>>& entries) {
  JsonFields fields{&typeid(Record), {}};
  auto inherit = [&]<class Base>(std::type_identity<Base>) {
    for (JsonField field : Base::Fields().list) {
      field.offset = JsonEntry<Record>::template offsetIn<Base>(field.offset);
      fields.list.push_back(std::move(field));
    }
  };
  (inherit(std::type_identity<Bases>()), ...);
  for (auto& entry : entries) entry.addTo(fields.list);
  return fields;
}
template <class Record, class... Bases>
JsonFields jsonFields(std::initializer_list<JsonEntry<Record>> entries) {
  return jsonFields<Record, Bases...>(std::vector<JsonEntry<Record>>(entries));
}
