#pragma once
#include "settings/guide_control.h"
#include "tools/tours/gallery_popups.h"

// A guide of so many topics, five in each of its groups, without the tables of the game.
inline void OpenGuideTopics(int count) {
  std::vector<Shared<HelpData>> topics;
  for (int16_t code = 0; code < count; ++code) {
    auto topic = topics.emplace_back(std::make_shared<HelpData>());
    topic->code = topic->index = code;
    topic->group = int16_t(code / 5 % 5 + 1);
    topic->groupName = topic->tabTitle = topic->contentTitle = 31015009;
    topic->contentsKR = topic->contentsUS =
        fmt::format(R"([{{"image":"{}","description":40404104}}])", PopupGallery::Picture("help/0_1_enUS.jpg")->Url());
  }
  Storage<int16_t, HelpData>::Open(topics, [](auto& topic) { return topic.code; });
  GuideControl::Open();
}
