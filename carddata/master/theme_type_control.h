#pragma once
#include "content/types.h"
#include "data/records/cards.h"
#include "foundation/collections/ordered_map.h"

// What the cards of a theme look like: frames, background, and where things stand on the large card.
class ThemeTypeControl {
 public:
  enum class TYPE : int32_t { Large, Small, Collection, Zoom };  // sizes of a card

  class Data {
   public:
    explicit Data(Shared<ThemeTypeData> row);
    Shared<ThemeTypeData> model;
    Vec2 EmblemPosition, NamePosition, ThemePosition;

    int16_t Code() const { return model->code; }
    Shared<DownloadPath> GetGradeImagePath(CardGrade, TYPE) const;  // the frame; null for what is no grade or size
    const Shared<DownloadPath>& BackgroundImagePath() const;        // null: there is none
    const std::vector<Shared<DownloadPath>>& BackgroundAnimImagePath() const;  // pictures of a moving one; or none
    int16_t AnimationCount() const { return model->animationCount.value_or(0); }
    double AnimationTime() const { return model->animationTime.value_or(0); }  // seconds for all of them

   private:
    mutable std::array<std::array<Shared<DownloadPath>, 4>, 5> frames_;
    mutable Shared<DownloadPath> background_;
    std::vector<Shared<DownloadPath>> backgroundAnim_;
  };

  static void Open();
  static void Close();
  static Shared<Data> Find(int16_t code);  // null: there is no such type
  static const OrderedMap<int16_t, Shared<Data>>& Map();
};
