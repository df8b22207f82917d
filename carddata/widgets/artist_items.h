#pragma once
#include "carddata/widgets/each_artist.h"

// The choices of a popup below the names of their artists: copies of one item, each named with its place.
class ArtistItems {
 public:
  struct Look {  // as the popup's layout says
    Ref<Object> base, itemType;
    Ref<Object> contents;  // what scrolls; holds the names
    Ref<EachArtist> eachArtist;
    int32_t columns = 0;
    Vec2 interval;             // from one item to the next
    float artistInterval = 0;  // from one artist to the next
    float firstItem = 0, firstArtist = 0;
  };
  struct Contents {
    int32_t count = 0;
    std::function<bool(int32_t index)> continuesArtist;  // whether it shows the same artist as the one before
    std::function<void(int32_t index, Ref<Object> item)> made;
    std::function<void(int32_t index, Ref<EachArtist>)> named;  // may be empty
  };

  void Fill(const Look&, const Contents&);  // in place of the former
  void Clear();
  double MoreHeight() const { return moreHeight_; }  // that all below the first row takes
  bool IsLastRowFull() const { return isLastRowFull_; }
  const std::vector<Ref<Object>>& Items() const { return items_; }

 private:
  std::vector<Ref<Object>> items_, names_;
  double moreHeight_ = 0;
  bool isLastRowFull_ = false;
};
