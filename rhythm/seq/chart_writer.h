/*
 * Builds the bytes of a chart file from a plan: room for the header, the sections in the order in
 * which the reader takes them, and at last the header with its size and checksum. Counts and
 * places in the data follow from the plan's lists.
 */
#pragma once
#include "rhythm/seq/chart_file.h"
#include "rhythm/seq/seq_const.h"

// What a chart file holds. It is written as it stands: whether it is sound, the reader tells.
struct ChartPlan {
  struct Object {
    int32_t id = 0, property = 0;
    std::string data{};
  };

  int32_t type = 104;
  int32_t ticksPerBeat = 960;
  int32_t tickLength = 0;
  std::vector<ChartFile::Tempo> tempos{
      {0, 4, 120}
  };
  std::vector<Object> objects{};
  std::vector<ChartFile::Channel> channels{};
  std::vector<ChartFile::Event> events{};
};

inline std::string WriteChart(const ChartPlan& plan) {
  std::vector<ChartFile::Object> objects;
  std::string data;
  for (auto& object : plan.objects) {
    // The start is the length so far, so it must be taken before the bytes are added: data of 3
    // and 2 bytes start at 0 and 3.
    objects.push_back({object.id, object.property, uint32_t(data.size()), uint32_t(object.data.size())});
    data += object.data;
  }

  ChartFile::Header header{.magic = {},
                           .format = ChartFile::format,
                           .fileSize = 0,
                           .checksum = 0,
                           .layout = SEQ_DATA_LAYOUT_VER_LAST_SEQUENCIAL,
                           .type = plan.type,
                           .ticksPerBeat = plan.ticksPerBeat,
                           .tickLength = plan.tickLength,
                           .tempoCount = uint32_t(plan.tempos.size()),
                           .objectCount = uint32_t(objects.size()),
                           .channelCount = uint32_t(plan.channels.size()),
                           .eventCount = uint32_t(plan.events.size()),
                           .dataSize = uint32_t(data.size()),
                           .unused = {}};
  // Its eight letters fill the field, without a zero byte behind them.
  ChartFile::magic.copy(header.magic, sizeof(header.magic));

  std::string file(sizeof(header), '\0');
  auto append = [&](const auto& section) {
    file.append(reinterpret_cast<const char*>(section.data()), section.size() * sizeof(section[0]));
  };
  append(plan.tempos);
  append(objects);
  append(plan.channels);
  append(plan.events);
  append(data);

  header.fileSize = uint32_t(file.size());
  // The checksum counts the header from `layout` on, so the header must be in the file before it
  // is reckoned. The field itself lies in front of `layout`, so writing it afterwards doesn't
  // change the sum.
  std::memcpy(file.data(), &header, sizeof(header));
  header.checksum = ChartFile::ChecksumOf(file);
  std::memcpy(file.data(), &header, sizeof(header));
  return file;
}
