#pragma once
#include "content/types.h"
#include "data/records/help.h"

// The game's illustrated manual: topics in groups, each a list of pictures with texts.
class GuideControl {
 public:
  struct Item {
    Shared<DownloadPath> image;
    int32_t description = 0;  // code of its text
  };
  using Items = std::vector<Item>;

  class Data {
   public:
    explicit Data(Shared<HelpData>);  // throws JsonError when its contents are none

    int16_t Code() const { return model_->code; }
    int16_t Group() const { return model_->group; }
    int16_t Index() const { return model_->index; }
    std::string GroupName() const;
    std::string TabTitle() const;
    std::string ContentTitle() const;
    const Items& ContentsList() const;  // in the player's language

   private:
    Shared<HelpData> model_;
    Items korean_, english_;
  };
  using List = std::vector<Shared<Data>>;

  static void Open();
  static void Close();

  static Shared<Data> Find(int16_t code);  // null: there is no such topic
  static const List& All();
  static const std::vector<int16_t>& MenuList();  // the groups
  static List Topics(int16_t group);              // in their order
};
